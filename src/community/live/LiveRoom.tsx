import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useRoom } from '#/calls/useRoom';
import { Round } from '#/community/live/Round';
import { type LiveRoomProps, Stage } from '#/community/live/Stage';
import { useBusy } from '#/core/busy';
import { report } from '#/core/crash';
import { useInsets } from '#/core/layout';
import { SlidePage } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { useKeepAwake } from '#/platform/awake';
import { useTurned } from '#/platform/orientation';
import { LightBar } from '#/platform/statusBar';

const LOST = 'The live disconnected. Check your internet.';

function Room({ session, onLeave }: LiveRoomProps) {
  const isHost = session.role === 'host';
  const { top } = useInsets();
  const ended = isHost ? 'The live has ended.' : 'The live has ended. Thank you for watching!';
  const { room, missing } = useRoom({
    session,
    sound: 'meeting',
    mic: isHost,
    cam: isHost,
    lines: 720,
    onEnd: (reason) => onLeave(reason === 'deleted' ? ended : LOST),
    onError(detail) {
      report(new Error(`live: ${detail}`), 'call');
      onLeave('The live could not connect. Check your internet and try again.');
    },
  });
  if (room) return <Stage room={room} missing={missing} session={session} onLeave={onLeave} />;
  return (
    <View style={styles.wait}>
      <ActivityIndicator size="large" color={GOLD} aria-label="Loading" />
      <View style={[styles.close, { top: top + 8 }]}>
        <Round icon="close" label="Leave" onPress={() => onLeave(null)} />
      </View>
    </View>
  );
}

/** A live over the whole window. The back button leaves it, also for the host: only the end card ends it. */
export const LiveRoom = atNight((props: LiveRoomProps) => {
  useBusy('live');
  useKeepAwake(true, 'live');
  useTurned('portrait');
  return (
    <SlidePage label={props.session.meeting.title} onClose={() => props.onLeave(null)} style={styles.page}>
      {() => (
        <>
          <LightBar />
          <Room {...props} />
        </>
      )}
    </SlidePage>
  );
});

const styles = StyleSheet.create({
  page: { backgroundColor: '#000000' },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  close: { position: 'absolute', right: 10 },
});
