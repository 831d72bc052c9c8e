import { hasTurbo, lazy } from '#/platform/device';
import { MIC_PIECE, MIC_RATE, PLAY_RATE, type VoiceLine, type VoiceOptions } from '#/platform/voice.types';

export type { VoiceLine } from '#/platform/voice.types';

const MODULE = 'AudioAPIModule';
const engine = lazy(
  MODULE,
  () => require('react-native-audio-api') as typeof import('react-native-audio-api'),
  hasTurbo,
);

/**
 * Whether the member is heard while sound plays. This engine takes in the phone's own loudspeaker: Veyla would hear
 * herself, and break off at each word.
 */
export const hearsThrough: boolean = false;
/** Milliseconds for which a sound rings on in the room. */
const RINGING = 400;

/** Whether this build can play and record sound sample by sample. */
export const canTalkLive = (): boolean => hasTurbo(MODULE);

export const askForVoice = async (): Promise<boolean> =>
  (await engine()?.AudioManager.requestRecordingPermissions()) === 'Granted';

/** Opens the phone's sound as for a call; rejects where the build has no engine for it. */
export async function openVoice({ onSilence }: VoiceOptions): Promise<VoiceLine> {
  const loaded = engine();
  if (!loaded) throw new Error('This build can not talk live');
  const { AudioContext, AudioManager, AudioRecorder } = loaded;
  AudioManager.setAudioSessionOptions({
    iosCategory: 'playAndRecord',
    iosMode: 'voiceChat',
    iosOptions: ['defaultToSpeaker', 'allowBluetoothHFP'],
  });
  await AudioManager.setAudioSessionActivity(true).catch(() => {});
  const context = new AudioContext({ sampleRate: PLAY_RATE });
  const queue = context.createBufferQueueSource();
  const waiting = new Set<string>();
  queue.onBufferEnded = ({ bufferId }) => {
    if (waiting.delete(bufferId) && waiting.size === 0) onSilence();
  };
  queue.connect(context.destination);
  queue.start();
  let recorder: InstanceType<typeof AudioRecorder> | null = null;
  let closed = false;
  let playsUntil = 0;
  /** A part that fails to close must not keep the others open. */
  const quietly = (run: () => unknown) => {
    try {
      const result = run();
      if (result instanceof Promise) result.catch(() => {});
    } catch {
      // A part that is closed already may throw.
    }
  };
  return {
    play(samples, rate) {
      const buffer = context.createBuffer(1, samples.length, rate);
      buffer.copyToChannel(samples, 0);
      waiting.add(queue.enqueueBuffer(buffer));
      playsUntil = Math.max(playsUntil, Date.now()) + (1000 * samples.length) / rate;
    },
    hush() {
      waiting.clear();
      playsUntil = Date.now();
      quietly(() => queue.clearBuffers());
    },
    async listen(heard) {
      const made = new AudioRecorder();
      recorder = made;
      const ready = made.onAudioReady(
        { sampleRate: MIC_RATE, bufferLength: MIC_PIECE, channelCount: 1 },
        ({ buffer }) => {
          const samples = buffer.getChannelData(0);
          if (Date.now() < playsUntil + RINGING) samples.fill(0);
          heard(samples, buffer.sampleRate);
        },
      );
      const started = ready.status === 'error' ? ready : await made.start();
      if (started.status === 'error') throw new Error(started.message);
      // Whoever hung up while it started must not be heard.
      if (closed) quietly(() => made.stop());
    },
    close() {
      closed = true;
      quietly(() => recorder?.clearOnAudioReady());
      quietly(() => recorder?.stop());
      quietly(() => queue.stop());
      quietly(() => context.close());
      quietly(() => AudioManager.setAudioSessionActivity(false));
    },
  };
}
