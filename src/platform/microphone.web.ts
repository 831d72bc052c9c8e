import { type Microphone, type Opening, type Recorded, SILENCE } from '#/platform/recorder.types';

// Best first; every browser that records knows one of them.
const FORMS = [
  { mime: 'audio/mp4;codecs=mp4a.40.2', extension: 'm4a' },
  { mime: 'audio/webm;codecs=opus', extension: 'webm' },
  { mime: 'audio/ogg;codecs=opus', extension: 'ogg' },
];

const microphone = (): Promise<MediaStream> => navigator.mediaDevices.getUserMedia({ audio: true });

function release(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

export async function micPermission(): Promise<boolean> {
  try {
    release(await microphone());
    return true;
  } catch {
    return false;
  }
}

/** Reads how loud a microphone is, in decibels below full. */
function meter(stream: MediaStream): { read: () => number; end: () => void } {
  const context = new AudioContext();
  const analyser = context.createAnalyser();
  context.createMediaStreamSource(stream).connect(analyser);
  const samples = new Float32Array(analyser.fftSize);
  return {
    read() {
      analyser.getFloatTimeDomainData(samples);
      const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
      return loudest > 0 ? Math.max(SILENCE, 20 * Math.log10(loudest)) : SILENCE;
    },
    end: () => void context.close(),
  };
}

export async function openMicrophone({ speech, levels }: Opening): Promise<Microphone> {
  const form = FORMS.find(({ mime }) => MediaRecorder.isTypeSupported(mime));
  const stream = await microphone();
  const parts: Blob[] = [];
  let recorder: MediaRecorder;
  try {
    recorder = new MediaRecorder(stream, {
      mimeType: form?.mime,
      audioBitsPerSecond: speech ? 32_000 : 128_000,
    });
    recorder.ondataavailable = ({ data }) => parts.push(data);
    recorder.start();
  } catch (error) {
    release(stream);
    throw error;
  }
  const loudness = levels ? meter(stream) : null;
  const began = performance.now();
  let ended = 0;
  const elapsed = () => Math.round((ended || performance.now()) - began);

  return {
    level: () => loudness?.read() ?? null,
    elapsed,
    async stop(): Promise<Recorded | null> {
      ended = performance.now();
      if (recorder.state !== 'inactive') {
        await new Promise((resolve) => {
          recorder.onstop = resolve;
          recorder.stop();
        });
      }
      loudness?.end();
      release(stream);
      const mime = recorder.mimeType.split(';')[0] || 'audio/webm';
      const file = new Blob(parts, { type: mime });
      if (file.size === 0) return null;
      return { uri: URL.createObjectURL(file), mime, ms: elapsed(), extension: form?.extension ?? 'webm' };
    },
  };
}
