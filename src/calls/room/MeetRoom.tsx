import { useEffect } from 'react';
import { Animated, View } from 'react-native';
import { Entering } from '#/calls/Connecting';
import { callStyles } from '#/calls/callStyles';
import { DEPTH } from '#/calls/look';
import type { MeetingSession } from '#/calls/meetings';
import { Room } from '#/calls/room/Room';
import { useRoom } from '#/calls/useRoom';
import { useBusy } from '#/core/busy';
import { report } from '#/core/crash';
import { Layer, LEVELS, takeSecondTap } from '#/core/Layer';
import { ease, useTrack } from '#/core/motion';
import { Theme } from '#/core/theme';
import { useKeepAwake } from '#/platform/awake';
import { useFocusInside } from '#/platform/focus';
import { useTurned } from '#/platform/orientation';
import { LightBar } from '#/platform/statusBar';

interface Props {
  session: MeetingSession;
  startMic: boolean;
  startCam: boolean;
  /** The member has left, or was put out: with what there is to say about it. */
  onLeave(text: string | null): void;
}

const ENDS = {
  deleted: 'The host ended the meeting.',
  removed: 'The host removed you from the meeting.',
  other: 'You were disconnected. Check your internet and join again.',
};

/**
 * A meeting over the whole window, and over the notices, whose "Join" would lie on its buttons. Only these lead out: the
 * back button would hang up by accident.
 */
export function MeetRoom(props: Props) {
  return (
    <Layer level={LEVELS.meeting} onClose={() => {}}>
      <Theme name="night">
        <Cover {...props} />
      </Theme>
    </Layer>
  );
}

function Cover({ session, startMic, startCam, onLeave }: Props) {
  useBusy('meeting');
  useKeepAwake(true, 'meeting');
  const inside = useFocusInside<View>(session.meeting.title);
  const shown = useTrack(1, 280, ease.cubicOut, 0);
  useEffect(() => takeSecondTap, []);
  useTurned('portrait');
  const { room, missing } = useRoom({
    session,
    sound: 'meeting',
    mic: startMic,
    cam: startCam,
    lines: 720,
    onEnd: (reason) => onLeave(ENDS[reason]),
    onError(detail) {
      report(new Error(`meeting: ${detail}`), 'call');
      onLeave('The meeting could not connect. Check your internet and try again.');
    },
  });
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [60, 0] });
  return (
    <Animated.View style={[callStyles.fill, { opacity: shown, transform: [{ translateY: rise }] }]}>
      <LightBar />
      <View
        ref={inside}
        role="dialog"
        aria-modal
        aria-label={session.meeting.title}
        style={[callStyles.fill, { backgroundColor: DEPTH }]}
      >
        {room ? (
          <Room room={room} missing={missing} session={session} onLeave={onLeave} />
        ) : (
          <Entering onLeave={() => onLeave(null)} />
        )}
      </View>
    </Animated.View>
  );
}
