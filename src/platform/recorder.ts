import { setAudioMode } from '#/platform/audio';
import { lazy } from '#/platform/device';
import { Spoken } from '#/platform/errors';
import { removePicked } from '#/platform/files';
import {
  LEVEL_MS,
  levelOf,
  once,
  type Recorded,
  type Recording,
  type RecordingOptions,
  SILENCE,
} from '#/platform/recorder.types';

export type { Recorded, Recording, RecordingOptions } from '#/platform/recorder.types';

const audio = lazy('ExpoAudio', () => require('expo-audio') as typeof import('expo-audio'));

/** Asks for the microphone when that is still open. */
export async function micPermission(): Promise<boolean> {
  try {
    return (await audio()?.requestRecordingPermissionsAsync())?.granted ?? false;
  } catch {
    return false;
  }
}

/** Starts at once; rejects when the microphone can't start. */
export async function startRecording(options: RecordingOptions = {}): Promise<Recording> {
  const loaded = audio();
  if (!loaded) throw new Spoken('This phone can not record.');
  const { onLevel, maxMs, onLimit, speech = false } = options;
  await setAudioMode({ recording: true, earpiece: false });
  const recorder = new loaded.AudioModule.AudioRecorder({
    extension: '.m4a',
    sampleRate: speech ? 16_000 : 44_100,
    numberOfChannels: speech ? 1 : 2,
    bitRate: speech ? 32_000 : 128_000,
    isMeteringEnabled: Boolean(onLevel),
    ...{ outputFormat: 'mpeg4', audioEncoder: 'aac' },
  });
  try {
    await recorder.prepareToRecordAsync();
    recorder.record();
  } catch (error) {
    recorder.release();
    await setAudioMode({ recording: false });
    throw error;
  }

  let ms = 0;
  const measure = () => {
    try {
      const state = recorder.getStatus();
      ms = Math.max(ms, state.durationMillis);
      if (!state.isRecording) return;
      const decibels = state.metering ?? SILENCE;
      onLevel?.(levelOf(decibels), decibels);
    } catch {
      // Between two states the recorder has none to tell.
    }
  };
  const stop = once(async (): Promise<Recorded | null> => {
    clearInterval(timer);
    measure();
    try {
      // Its type is silent about the answer. One that had only just begun has left a file without sound, and no address.
      const { url } = (await recorder.stop()) as unknown as { url?: string };
      return url ? { uri: url, mime: 'audio/mp4', ms, extension: 'm4a' } : null;
    } catch {
      return null;
    } finally {
      recorder.release();
      await setAudioMode({ recording: false });
    }
  });
  const timer = setInterval(() => {
    measure();
    if (maxMs && ms >= maxMs) stop().then(onLimit);
  }, LEVEL_MS);

  return {
    stop,
    elapsed: () => ms,
    async cancel() {
      const recorded = await stop();
      if (recorded) removePicked(recorded.uri);
    },
  };
}
