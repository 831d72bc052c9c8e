import { useCallback, useEffect, useRef, useState } from 'react';
import { useBusy } from '#/core/busy';
import { useKeepAwake } from '#/platform/awake';
import { micPermission, type Recorded, type Recording, startRecording } from '#/platform/recorder';

export interface RecordingNeeds {
  say(text: string): void;
  onRecorded(recorded: Recorded, ms: number): void;
  /** The screen was left with a recording under way, or a call began: what was said until then. */
  onLeft(recorded: Recorded, ms: number): void;
  /** The length at which a recording ends by itself. */
  maxMs?: number;
  /** What is said when the microphone is not allowed, doesn't start, or has recorded nothing. */
  refused: string;
  dead: string;
  lost: string;
}

/** Records the member's voice. `elapsed` is null while nothing is being recorded. */
export function useRecording(world: RecordingNeeds) {
  const newest = useRef(world);
  newest.current = world;
  const [elapsed, setElapsed] = useState<number | null>(null);
  const now = useRef<{ recording: Recording | null; starting: boolean; left: boolean }>({
    recording: null,
    starting: false,
    left: false,
  }).current;

  /** Takes the recording that runs, so that the limit and a tap at the same moment end it only once. */
  const take = () => {
    const { recording } = now;
    now.recording = null;
    setElapsed(null);
    return recording;
  };

  const finish = useCallback(async () => {
    const recording = take();
    if (!recording) return;
    const ms = recording.elapsed();
    const recorded = await recording.stop().catch(() => null);
    if (recorded) newest.current.onRecorded(recorded, ms);
    else newest.current.say(newest.current.lost);
  }, []);

  const leave = useCallback(() => {
    const recording = take();
    const ms = recording?.elapsed() ?? 0;
    recording?.stop().then(
      (recorded) =>
        recorded ? newest.current.onLeft(recorded, ms) : newest.current.say(newest.current.lost),
      () => {},
    );
  }, []);

  const discard = useCallback(async () => {
    await take()
      ?.cancel()
      .catch(() => {});
  }, []);

  const start = useCallback(async () => {
    if (now.starting || now.recording) return;
    now.starting = true;
    newest.current.say('');
    try {
      if (!(await micPermission())) {
        newest.current.say(newest.current.refused);
        return;
      }
      const recording = await startRecording({
        maxMs: newest.current.maxMs,
        onLimit: finish,
        onTaken: leave,
      });
      if (now.left) {
        await recording.cancel();
        return;
      }
      now.recording = recording;
      setElapsed(0);
    } catch {
      newest.current.say(newest.current.dead);
    } finally {
      now.starting = false;
    }
  }, []);

  const on = elapsed !== null;
  useEffect(() => {
    if (!on) return;
    const timer = setInterval(() => now.recording && setElapsed(now.recording.elapsed()), 250);
    return () => clearInterval(timer);
  }, [on]);
  useEffect(() => {
    now.left = false;
    return () => {
      now.left = true;
      leave();
    };
  }, []);
  useKeepAwake(on, 'voice-note');
  useBusy('voice-note', on);

  return { elapsed, start, finish, discard };
}
