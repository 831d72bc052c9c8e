import { useEffect, useRef, useState } from 'react';
import { useCallState } from '#/calls/calls';
import { notStarted } from '#/calls/useRoom';
import type { Participant, RoomClient } from '#/platform/room';

const MUTED = 'The host muted your microphone. Tap the microphone to speak again.';
const DARK = 'The host turned off your camera.';

/** The member's own side of a meeting or live; says so when somebody else has switched off their microphone or camera. */
export function useOwnMedia(room: RoomClient, me: Participant | undefined, notify = (_text: string) => {}) {
  const [front, setFront] = useState(true);
  const seen = useRef({ mic: false, cam: false });
  const own = useRef({ mic: false, cam: false });
  const mic = me?.mic ?? false;
  const cam = me?.cam ?? false;

  useEffect(() => {
    if (seen.current.mic && !mic && !own.current.mic) notify(MUTED);
    if (seen.current.cam && !cam && !own.current.cam) notify(DARK);
    seen.current = { mic, cam };
    own.current = { mic: false, cam: false };
  }, [mic, cam]);

  const toggle = (source: 'mic' | 'cam', on: boolean) => {
    own.current[source] = true;
    room.turn(source, !on).catch(() => {
      own.current[source] = false;
      notify(notStarted(source));
    });
  };

  const inCall = Boolean(useCallState()?.session);
  // Whoever takes a call meanwhile hears and speaks to one member only, also where a device starts after it.
  useEffect(() => room.listen(!inCall), [inCall]);
  useEffect(() => {
    if (inCall && mic) toggle('mic', mic);
    if (inCall && cam) toggle('cam', cam);
  }, [inCall, mic, cam]);

  return {
    mic,
    cam,
    front,
    toggleMic: () => toggle('mic', mic),
    toggleCam: () => toggle('cam', cam),
    flip: () =>
      room.face(front ? 'environment' : 'user').then(
        (turned) => (turned ? setFront(!front) : notify('Turn your camera on first.')),
        () => notify('The camera could not switch.'),
      ),
  };
}
