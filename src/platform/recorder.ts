import { removePicked } from '#/platform/files';
import { hush, isTalking, onTalk } from '#/platform/hush';
import { openMicrophone } from '#/platform/microphone';
import {
  LEVEL_MS,
  levelOf,
  type Recorded,
  type Recording,
  type RecordingOptions,
} from '#/platform/recorder.types';

export { micPermission } from '#/platform/microphone';
export type { Recorded, Recording, RecordingOptions } from '#/platform/recorder.types';

/** Starts at once, and silences what plays; rejects when the microphone can't start. */
export async function startRecording(options: RecordingOptions = {}): Promise<Recording> {
  const { onLevel, maxMs, onLimit, onTaken, speech = false } = options;
  const heard = hush();
  const microphone = await openMicrophone({ speech, levels: Boolean(onLevel) }).catch((error) => {
    heard();
    throw error;
  });

  let stopping: Promise<Recorded | null> | undefined;
  const stop = () => {
    stopping ??= microphone.stop().finally(heard);
    clearInterval(timer);
    off();
    return stopping;
  };
  const timer = setInterval(() => {
    const decibels = microphone.level();
    if (decibels !== null) onLevel?.(levelOf(decibels), decibels);
    if (maxMs && microphone.elapsed() >= maxMs) stop().then(onLimit);
  }, LEVEL_MS);
  const take = () => void stop().then(onTaken);
  const off = onTalk(take);
  // Answered while the phone was still asking for the microphone.
  if (isTalking()) take();

  return {
    stop,
    elapsed: microphone.elapsed,
    async cancel() {
      const recorded = await stop();
      if (recorded) removePicked(recorded.uri);
    },
  };
}
