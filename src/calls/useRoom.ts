import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import type { CallSession } from '#/calls/call';
import { quietly } from '#/core/async';
import { callFunction } from '#/core/functions';
import { untilHeard } from '#/core/untilHeard';
import { talk } from '#/platform/hush';
import { joinRoom, type RoomClient, type RoomEnd, type RoomState } from '#/platform/room';
import { type Sound, startSound, stopSound } from '#/platform/roomDevice';

export interface RoomWishes {
  session: CallSession;
  sound: Sound;
  mic: boolean;
  cam: boolean;
  lines: 540 | 720;
  /** Not told of an end that this phone made itself. */
  onEnd(reason: Exclude<RoomEnd, 'own'>, detail: string): void;
  onError(detail: string): void;
}

export interface Stay {
  /** Null while the phone's sound is being set up. */
  room: RoomClient | null;
  /** What the others miss, as the member's device could not start. */
  missing: 'mic' | 'cam' | null;
}

export const notStarted = (source: 'mic' | 'cam'): string =>
  `The ${source === 'mic' ? 'microphone' : 'camera'} could not start. Check the app is allowed to use it.`;

/** A stay in a room for as long as the component is mounted. */
export function useRoom(wishes: RoomWishes): Stay {
  const [room, setRoom] = useState<RoomClient | null>(null);
  const [missing, setMissing] = useState<Stay['missing']>(null);
  const newest = useRef(wishes);
  newest.current = wishes;
  useEffect(talk, []);
  useEffect(() => {
    let isGone = false;
    let joined: RoomClient | null = null;
    const { session, sound, mic, cam, lines } = newest.current;
    // A call without the right loudspeaker is still a call.
    const sounding = startSound(sound).catch(() => {});
    const enter = async () => {
      await sounding;
      if (isGone) return;
      const client = await joinRoom({
        ...session,
        mic,
        cam,
        lines,
        onEnd: (reason, detail) => {
          if (!isGone && reason !== 'own') newest.current.onEnd(reason, detail);
        },
        onError: (detail) => {
          if (!isGone) newest.current.onError(detail);
        },
        // When both devices fail, the voice is missed more.
        onSilent: (source) => setMissing((now) => (now === 'mic' || source === 'mic' ? 'mic' : 'cam')),
      });
      if (isGone) return client.leave();
      joined = client;
      setRoom(client);
    };
    enter().catch((error) => {
      if (!isGone) newest.current.onError(String(error));
    });
    return () => {
      isGone = true;
      joined?.leave();
      // Whoever hangs up while the phone still asks would leave its sound in the state of a call.
      quietly(() => sounding.then(() => stopSound(sound)));
    };
  }, []);
  return { room, missing };
}

/** Tells the member what the others miss: nothing else on the screen would. */
export function useMissing(missing: Stay['missing'], say: (text: string) => void): void {
  useEffect(() => {
    if (missing) say(notStarted(missing));
  }, [missing]);
}

/**
 * A meeting or live that this member has started begins once they are in it: the others, who are told then, would find
 * nobody there if its host went elsewhere meanwhile.
 */
export function useBeginning(
  { id, started_at }: { id: string; started_at: string | null },
  isIn: boolean,
): void {
  useEffect(() => {
    if (!isIn || started_at) return;
    let hasLeft = false;
    untilHeard(async () => (hasLeft ? {} : callFunction('meeting', { action: 'open', meeting_id: id })));
    return () => {
      hasLeft = true;
    };
  }, [isIn]);
}

export const useRoomState = (room: RoomClient): RoomState =>
  useSyncExternalStore(room.subscribe, room.get, room.get);
