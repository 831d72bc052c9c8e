import { any } from '#/church/board/page/painting';

/** All sounds are made up here. They start with the first touch; a phone that refuses them stays silent. */
export function makeSounds() {
  let audio: AudioContext | undefined;
  let breeze: GainNode | undefined;
  let hushed = false;

  const wake = (): AudioContext | undefined => {
    if (hushed) return;
    try {
      audio ??= new AudioContext();
      if (audio.state === 'suspended') audio.resume().catch(() => {});
    } catch {
      // A phone that refuses sound stays silent.
    }
    return audio;
  };
  // The breeze would go on while the app is away.
  const rest = () => {
    (document.hidden || hushed ? audio?.suspend() : audio?.resume())?.catch(() => {});
  };
  document.addEventListener('visibilitychange', rest);
  const sounding = (play: (on: AudioContext, now: number) => void) => () => {
    const on = wake();
    if (on) play(on, on.currentTime);
  };

  const noise = (
    on: AudioContext,
    seconds: number,
    sample: (left: number) => number,
  ): AudioBufferSourceNode => {
    const length = Math.round(on.sampleRate * seconds);
    const buffer = on.createBuffer(1, length, on.sampleRate);
    const data = buffer.getChannelData(0);
    for (let i = 0; i < length; i++) data[i] = sample(1 - i / length);
    const source = on.createBufferSource();
    source.buffer = buffer;
    return source;
  };
  const filter = (on: AudioContext, type: BiquadFilterType, frequency: number, q = 1): BiquadFilterNode => {
    const made = on.createBiquadFilter();
    made.type = type;
    made.frequency.value = frequency;
    made.Q.value = q;
    return made;
  };
  const gain = (on: AudioContext, value: number): GainNode => {
    const made = on.createGain();
    made.gain.value = value;
    return made;
  };
  /** A tone that swells to `loud` and dies away. */
  const tone = (
    on: AudioContext,
    start: number,
    type: OscillatorType,
    [loud, swell, still, end]: number[],
  ) => {
    const source = on.createOscillator();
    source.type = type;
    const volume = gain(on, 0);
    volume.gain.setValueAtTime(0, start);
    volume.gain.linearRampToValueAtTime(loud!, start + swell!);
    volume.gain.exponentialRampToValueAtTime(still!, start + end!);
    source.start(start);
    return { source, volume };
  };

  const rustle = sounding((on) => {
    const paper = noise(on, 0.25, (left) => any(-1, 1) * 0.5 * left ** 2);
    paper
      .connect(filter(on, 'highpass', 1800))
      .connect(gain(on, 0.35))
      .connect(on.destination);
    paper.start();
  });
  const startBreeze = (on: AudioContext) => {
    let last = 0;
    const wind = noise(on, 4, () => {
      last = 0.98 * last + 0.02 * any(-1, 1);
      return last * 3;
    });
    wind.loop = true;
    breeze = gain(on, 0);
    wind
      .connect(filter(on, 'lowpass', 700))
      .connect(breeze)
      .connect(on.destination);
    wind.start();
  };

  return {
    wake,
    hush(on: boolean) {
      hushed = on;
      rest();
    },
    rustle,
    thock: sounding((on, now) => {
      const volume = gain(on, 0.5);
      const source = on.createOscillator();
      source.frequency.setValueAtTime(220, now);
      source.frequency.exponentialRampToValueAtTime(70, now + 0.12);
      volume.gain.setValueAtTime(0.5, now);
      volume.gain.exponentialRampToValueAtTime(0.001, now + 0.22);
      source.connect(volume).connect(on.destination);
      source.start(now);
      source.stop(now + 0.25);
      rustle();
    }),
    creak: sounding((on, now) => {
      const { source, volume } = tone(on, now, 'sawtooth', [0.06, 0.05, 0.001, 0.5]);
      source.frequency.setValueAtTime(140, now);
      source.frequency.linearRampToValueAtTime(95, now + 0.45);
      source
        .connect(filter(on, 'bandpass', 600, 6))
        .connect(volume)
        .connect(on.destination);
      source.stop(now + 0.55);
      if (!breeze) startBreeze(on);
    }),
    chime: sounding((on, now) => {
      for (const [i, frequency] of [880, 1320, 1760].entries()) {
        const start = now + i * 0.07;
        const { source, volume } = tone(on, start, 'sine', [0.12, 0.02, 0.001, 1.2]);
        source.frequency.value = frequency;
        source.connect(volume).connect(on.destination);
        source.stop(start + 1.3);
      }
    }),
    birdSong: sounding((on, now) => {
      const base = any(2400, 4200);
      const pause = any(0.08, 0.14);
      const chirps = Math.floor(any(2, 6));
      for (let i = 0; i < chirps; i++) {
        const start = now + i * pause;
        const { source, volume } = tone(on, start, 'sine', [0.035, 0.015, 0.0005, 0.11]);
        source.frequency.setValueAtTime(base * any(0.9, 1.1), start);
        source.frequency.linearRampToValueAtTime(base * any(1.2, 1.6), start + 0.06);
        source.frequency.linearRampToValueAtTime(base * any(0.8, 1), start + 0.1);
        source.connect(volume).connect(on.destination);
        source.stop(start + 0.13);
      }
    }),
    blow(strength: number) {
      if (breeze) breeze.gain.value = strength;
    },
  };
}
export type Sounds = ReturnType<typeof makeSounds>;
