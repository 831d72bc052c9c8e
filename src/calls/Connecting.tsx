import { StyleSheet, Text, View } from 'react-native';
import { Backdrop } from '#/calls/Backdrop';
import type { CallState } from '#/calls/call';
import { callStyles } from '#/calls/callStyles';
import { endCall } from '#/calls/calls';
import { Portrait } from '#/calls/Portrait';
import { Round } from '#/calls/Round';
import { useInsets } from '#/core/layout';

/** Whom the call is with, and the way out, until its room stands. */
export function Connecting({ state: { partner } }: { state: CallState }) {
  const { bottom } = useInsets();
  return (
    <Backdrop>
      <View style={styles.centre}>
        <Portrait partner={partner} pulse>
          <Text style={callStyles.line}>Connecting…</Text>
        </Portrait>
      </View>
      <View style={[styles.foot, { paddingBottom: bottom + 44 }]}>
        <Round icon="call" label="End" tone="red" size={70} onPress={() => endCall()} />
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  centre: { flex: 1, justifyContent: 'center' },
  foot: { alignItems: 'center' },
});
