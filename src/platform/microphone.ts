import { setAudioMode } from '#/platform/audio';
import { lazy } from '#/platform/device';
import { Spoken } from '#/platform/errors';
import { type Microphone, type Opening, type Recorded, SILENCE } from '#/platform/recorder.types';

const audio = lazy('ExpoAudio', () => require('expo-audio') as typeof import('expo-audio'));

/** Asks for the microphone when that is still open. */
export async function micPermission(): Promise<boolean> {
  try {
    return (await audio()?.requestRecordingPermissionsAsync())?.granted ?? false;
  } catch {
    return false;
  }
}

/** Records at once; rejects when the microphone can't start. */
export async function openMicrophone({ speech, levels }: Opening): Promise<Microphone> {
  const loaded = audio();
  if (!loaded) throw new Spoken('This phone can not record.');
  await setAudioMode({ recording: true, earpiece: false });
  const recorder = new loaded.AudioModule.AudioRecorder({
    extension: '.m4a',
    sampleRate: speech ? 16_000 : 44_100,
    numberOfChannels: speech ? 1 : 2,
    bitRate: speech ? 32_000 : 128_000,
    isMeteringEnabled: levels,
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
  const level = () => {
    try {
      const state = recorder.getStatus();
      ms = Math.max(ms, state.durationMillis);
      return state.isRecording ? (state.metering ?? SILENCE) : null;
    } catch {
      // Between two states the recorder has none to tell.
      return null;
    }
  };
  return {
    level,
    elapsed: () => ms,
    async stop(): Promise<Recorded | null> {
      level();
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
    },
  };
}
