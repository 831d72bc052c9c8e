import { useCallback, useEffect, useRef, useState } from 'react';
import { useBusy } from '#/core/busy';
import { useKeepAwake } from '#/platform/awake';
import { micPermission, type Recording, startRecording } from '#/platform/recorder';
import { type Draft, voiceDraft } from '#/social/composer/draft';
import { MAX_SECONDS } from '#/social/message';

const REFUSED = 'Allow the microphone for Halvo Orvane in your phone settings to send voice notes.';
const DEAD = 'The microphone could not start. Try again.';
const LOST = 'The recording failed, so it was not sent. Record it again.';

interface Needs {
  say(text: string): void;
  onRecorded(draft: Draft): void;
  /** The conversation was left with a recording under way. */
  onLeft(draft: Draft): void;
}

/** Records a voice note. `elapsed` is null while none is being recorded. */
export function useVoiceNote(world: Needs) {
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
    if (recorded) newest.current.onRecorded(voiceDraft(recorded, ms));
    else newest.current.say(LOST);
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
        newest.current.say(REFUSED);
        return;
      }
      const recording = await startRecording({ maxMs: MAX_SECONDS * 1000, onLimit: finish });
      if (now.left) {
        await recording.cancel();
        return;
      }
      now.recording = recording;
      setElapsed(0);
    } catch {
      newest.current.say(DEAD);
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
      const { recording } = now;
      now.recording = null;
      const ms = recording?.elapsed() ?? 0;
      recording?.stop().then(
        (recorded) => recorded && newest.current.onLeft(voiceDraft(recorded, ms)),
        () => {},
      );
    };
  }, []);
  useKeepAwake(on, 'voice-note');
  useBusy('voice-note', on);

  return { elapsed, start, finish, discard };
}
