/** Makes the app's short sounds: `npx tsx tools/sounds.ts`. */
import { writeFileSync } from 'node:fs';

const RATE = 22_050;

/** Loudness at a moment of the sound, from -1 to 1. */
type Sound = (t: number) => number;

const sine = (turns: number) => Math.sin(2 * Math.PI * turns);

/** A tone that glides from one pitch to another in `seconds`, soft at both ends. */
const glide =
  (from: number, to: number, seconds: number): Sound =>
  (t) => {
    if (t < 0 || t > seconds) return 0;
    const turns = from * t + ((to - from) * t * t) / (2 * seconds);
    const soft = Math.min(1, t / 0.006) * (1 - t / seconds) ** 1.5;
    return soft * (sine(turns) + 0.25 * sine(2 * turns));
  };

/** A small bell: overtones that don't fit a string, the high ones gone first. */
const bell =
  (pitch: number, lasts: number): Sound =>
  (t) =>
    t < 0
      ? 0
      : Math.min(1, t / 0.003) *
        [
          [1, 1, 1],
          [2.76, 0.45, 0.45],
          [5.4, 0.2, 0.2],
        ].reduce(
          (sum, [over, loud, holds]) =>
            sum + loud! * sine(pitch * over! * t) * Math.exp(-t / (lasts * holds!)),
          0,
        );

const at =
  (start: number, sound: Sound): Sound =>
  (t) =>
    sound(t - start);
const mix =
  (...sounds: Sound[]): Sound =>
  (t) =>
    sounds.reduce((sum, sound) => sum + sound(t), 0);

const SOUNDS: Record<string, [seconds: number, sound: Sound]> = {
  'kids/s-pop': [0.11, glide(760, 320, 0.1)],
  'kids/s-ding': [0.6, bell(1318.5, 0.16)],
  'kids/s-oops': [0.38, mix(glide(330, 290, 0.17), at(0.17, glide(247, 190, 0.2)))],
  // C major going up, its last note held.
  'kids/s-win': [
    1.3,
    mix(
      ...[523.25, 659.25, 783.99, 1046.5].map((pitch, i) => at(i * 0.12, bell(pitch, i === 3 ? 0.34 : 0.22))),
    ),
  ],
  // A call: five quick pairs, then silence until it begins anew.
  ring: [
    2.2,
    mix(
      ...[0, 1, 2, 3, 4].flatMap((i) => [at(i * 0.2, bell(784, 0.12)), at(i * 0.2 + 0.1, bell(988, 0.12))]),
    ),
  ],
};

function wav(seconds: number, sound: Sound): Buffer {
  const count = Math.round(seconds * RATE);
  const values = Array.from({ length: count }, (_, i) => sound(i / RATE) * Math.min(1, (count - i) / 200));
  const loudest = Math.max(...values.map(Math.abs));
  const file = Buffer.alloc(44 + 2 * count);
  file.write('RIFF', 0);
  file.writeUInt32LE(36 + 2 * count, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(2 * RATE, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(2 * count, 40);
  for (const [i, value] of values.entries())
    file.writeInt16LE(Math.round((value / loudest) * 0.7 * 32_767), 44 + 2 * i);
  return file;
}

for (const [name, [seconds, sound]] of Object.entries(SOUNDS))
  writeFileSync(new URL(`../assets/${name}.wav`, import.meta.url), wav(seconds, sound));
