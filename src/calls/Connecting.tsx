import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Backdrop } from '#/calls/Backdrop';
import type { CallState } from '#/calls/call';
import { callStyles } from '#/calls/callStyles';
import { endCall } from '#/calls/calls';
import { Portrait } from '#/calls/Portrait';
import { Round } from '#/calls/Round';
import { useInsets } from '#/core/layout';
import { GOLD } from '#/core/theme';

/** Until a room stands, which takes its time on a slow network: with the way out. */
function Waiting({ end, onEnd, children }: { end: string; onEnd(): void; children: ReactNode }) {
  const { bottom } = useInsets();
  return (
    <Backdrop>
      <View style={styles.centre}>{children}</View>
      <View style={[styles.foot, { paddingBottom: bottom + 44 }]}>
        <Round icon="call" label={end} tone="red" size={70} onPress={onEnd} />
      </View>
    </Backdrop>
  );
}

export const Connecting = ({ state: { partner } }: { state: CallState }) => (
  <Waiting end="End" onEnd={() => endCall()}>
    <Portrait partner={partner} pulse>
      <Text style={callStyles.line}>Connecting…</Text>
    </Portrait>
  </Waiting>
);

export const Entering = ({ onLeave }: { onLeave(): void }) => (
  <Waiting end="Leave" onEnd={onLeave}>
    <ActivityIndicator size="large" color={GOLD} aria-label="Connecting" />
  </Waiting>
);

const styles = StyleSheet.create({
  centre: { flex: 1, justifyContent: 'center' },
  foot: { alignItems: 'center' },
});
