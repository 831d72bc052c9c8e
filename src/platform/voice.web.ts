import { MIC_PIECE, MIC_RATE, PLAY_RATE, type VoiceLine, type VoiceOptions } from '#/platform/voice.types';
import { inTime } from '#/platform/waiting';

export type { VoiceLine } from '#/platform/voice.types';

/** Browsers take their own sound out of what they hear. */
export const hearsThrough: boolean = true;

export const canTalkLive = (): boolean => typeof AudioContext !== 'undefined' && 'mediaDevices' in navigator;

// Runs on the browser's own sound thread and gathers pieces of one length.
const GATHER = `registerProcessor('gather', class extends AudioWorkletProcessor {
  constructor() { super(); this.piece = new Float32Array(${MIC_PIECE}); this.at = 0; }
  process(inputs) {
    for (const sample of inputs[0][0] ?? []) {
      this.piece[this.at++] = sample;
      if (this.at < ${MIC_PIECE}) continue;
      this.port.postMessage(this.piece.slice());
      this.at = 0;
    }
    return true;
  }
});`;

/** Opened in the tap that begins a call: by the time the member has allowed the microphone, Safari keeps it silent. */
let speaker: AudioContext | null = null;
const openSpeaker = () => speaker ?? new AudioContext({ sampleRate: PLAY_RATE });

export const askForVoice = async (): Promise<boolean> => {
  speaker = openSpeaker();
  speaker.resume().catch(() => {});
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
    for (const track of stream.getTracks()) track.stop();
    return true;
  } catch {
    void speaker?.close();
    speaker = null;
    return false;
  }
};

/** A computer without a loudspeaker never says that it has none. */
const PATIENCE = 4000;

export async function openVoice({ onSilence }: VoiceOptions): Promise<VoiceLine> {
  const output = openSpeaker();
  speaker = null;
  await inTime(output.resume(), PATIENCE);
  if (output.state !== 'running') {
    void output.close();
    throw new Error('Nothing can be heard');
  }
  const playing = new Set<AudioBufferSourceNode>();
  let next = 0;
  let end = () => {};
  let closed = false;
  return {
    play(samples, rate) {
      const buffer = output.createBuffer(1, samples.length, rate);
      buffer.copyToChannel(samples, 0);
      const source = output.createBufferSource();
      source.buffer = buffer;
      source.connect(output.destination);
      source.onended = () => {
        if (playing.delete(source) && playing.size === 0) onSilence();
      };
      next = Math.max(next, output.currentTime);
      source.start(next);
      next += buffer.duration;
      playing.add(source);
    },
    hush() {
      const gone = [...playing];
      playing.clear();
      next = 0;
      for (const source of gone) source.stop();
    },
    async listen(heard) {
      const stream = await navigator.mediaDevices.getUserMedia({
        audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true },
      });
      // Whoever hung up while the browser asked must not be heard.
      if (closed) {
        for (const track of stream.getTracks()) track.stop();
        return;
      }
      const input = new AudioContext({ sampleRate: MIC_RATE });
      end = () => {
        for (const track of stream.getTracks()) track.stop();
        // Whoever hangs up while it starts has closed it before it fails.
        input.close().catch(() => {});
      };
      try {
        const script = URL.createObjectURL(new Blob([GATHER], { type: 'text/javascript' }));
        await input.audioWorklet.addModule(script).finally(() => URL.revokeObjectURL(script));
        const gather = new AudioWorkletNode(input, 'gather', { numberOfOutputs: 0 });
        gather.port.onmessage = ({ data }) => heard(data as Float32Array, MIC_RATE);
        input.createMediaStreamSource(stream).connect(gather);
      } catch (error) {
        end();
        throw error;
      }
    },
    close() {
      closed = true;
      end();
      playing.clear();
      void output.close();
    },
  };
}
