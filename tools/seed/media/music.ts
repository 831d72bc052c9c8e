// A little synthesiser for the demonstration church: plucked strings and a humming voice.

export const RATE = 24_000;

/** Pitch as a name and an octave, length in beats. A blank between two notes of a text parts them. */
export interface Note {
  pitch: number;
  beats: number;
}

const steps: Record<string, number> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** `G4:2 B4:.5 -:1` */
export const notes = (text: string): Note[] =>
  text
    .trim()
    .split(/\s+/)
    .map((word) => {
      const [name = '', beats = '1'] = word.split(':');
      const key = 12 * (Number(name.at(-1)) + 1) + (steps[name[0] ?? ''] ?? 0) + (name[1] === '#' ? 1 : 0);
      return { pitch: name === '-' ? 0 : 440 * 2 ** ((key - 69) / 12), beats: Number(beats) };
    });

const seconds = (tune: Note[], beat: number) => tune.reduce((sum, note) => sum + note.beats * beat, 0);

const silence = (length: number) => new Float32Array(Math.ceil(length * RATE));

/** Strings go on sounding after their note, so the last one gets time to fade. */
export function plucked(tune: Note[], beat: number): Float32Array {
  const sound = silence(seconds(tune, beat) + 1);
  let start = 0;
  for (const { pitch, beats } of tune) {
    const from = Math.round(start * RATE);
    const long = Math.min(sound.length - from, Math.round((beats * beat + 1) * RATE));
    for (let i = 0; pitch && i < long; i++) {
      const t = i / RATE;
      let value = 0;
      for (let part = 1; part <= 5; part++) {
        value += (Math.sin(2 * Math.PI * pitch * part * t) * Math.exp(-t * (1.3 + part * 1.1))) / part ** 1.4;
      }
      sound[from + i]! += value * Math.min(1, t * 300) * 0.3;
    }
    start += beats * beat;
  }
  return fade(sound);
}

/** Closed lips: the lower partials, a slow wavering, and every note slides into the next. */
export function hummed(tune: Note[], beat: number): Float32Array {
  const sound = silence(seconds(tune, beat) + 0.3);
  let start = 0;
  let phase = 0;
  let pitch = tune[0]?.pitch ?? 0;
  for (const note of tune) {
    const long = Math.round(note.beats * beat * RATE);
    const from = Math.round(start * RATE);
    for (let i = 0; i < long && from + i < sound.length; i++) {
      const t = i / RATE;
      pitch += (note.pitch - pitch) * 0.0012;
      phase += (pitch * (1 + 0.006 * Math.min(1, t * 2) * Math.sin(2 * Math.PI * 5.2 * t))) / RATE;
      const turn = 2 * Math.PI * phase;
      const voice =
        Math.sin(turn) + 0.42 * Math.sin(2 * turn) + 0.13 * Math.sin(3 * turn) + 0.05 * Math.sin(4 * turn);
      const breath = Math.min(1, t * 9, (long - i) / RATE / 0.07);
      sound[from + i] = voice * 0.32 * (0.35 + 0.65 * breath);
    }
    start += note.beats * beat;
  }
  return fade(sound);
}

export function together(...voices: Float32Array[]): Float32Array {
  const sound = new Float32Array(Math.max(...voices.map((voice) => voice.length)));
  for (const voice of voices)
    voice.forEach((value, i) => {
      sound[i]! += value / Math.sqrt(voices.length);
    });
  return sound;
}

function fade(sound: Float32Array): Float32Array {
  const edge = Math.min(sound.length, Math.round(0.25 * RATE));
  for (let i = 0; i < edge; i++) sound[sound.length - 1 - i]! *= i / edge;
  return sound;
}

export const samples = (sound: Float32Array): Buffer =>
  Buffer.from(Int16Array.from(sound, (value) => Math.max(-1, Math.min(1, value)) * 32_000).buffer);
