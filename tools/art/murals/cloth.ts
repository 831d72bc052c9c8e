// What things are made of: plain colours, printed cloth, faces.
type Rgb = readonly [number, number, number];
export type Print =
  'dots' | 'bands' | 'diamonds' | 'waves' | 'leaves' | 'checks' | 'planks' | 'windows' | 'lines';
export type Mood = 'quiet' | 'singing' | 'smiling';

export interface Stuff {
  rgb: Rgb;
  ink: Rgb;
  print?: Print | Mood;
  /** Length of one repeat of the print. */
  size: number;
  /** Light that it gives by itself. */
  glow: number;
  /** Skin, printed cloth and small things are painted with finer brushes. */
  fine: number;
  /** Water: how much of the sky a far wave shows. */
  water?: number;
}

/** Light adds up in linear numbers, so colours are kept that way. */
export const linearRgb = (hex: string): Rgb =>
  [1, 3, 5].map((i) => (Number.parseInt(hex.slice(i, i + 2), 16) / 255) ** 2.2) as unknown as Rgb;

export const stuff = (
  color: string,
  more: Partial<Omit<Stuff, 'rgb' | 'ink'>> & { ink?: string } = {},
): Stuff => ({
  size: 0.2,
  glow: 0,
  fine: 0,
  ...more,
  rgb: linearRgb(color),
  ink: linearRgb(more.ink ?? color),
});

export const cloth = (color: string, print?: Print, ink?: string, size = 0.17): Stuff =>
  stuff(color, { print, ink, size, fine: print ? 0.35 : 0 });

const wave = (x: number): number => Math.abs(x - Math.floor(x + 0.5)) * 2;

/** How much ink lies at (u, v), both counted in repeats. */
const inked = (print: Print, u: number, v: number): number => {
  switch (print) {
    case 'dots': {
      const shift = Math.floor(v) % 2 ? 0.5 : 0;
      const r = Math.hypot(u + shift - Math.floor(u + shift) - 0.5, v - Math.floor(v) - 0.5);
      return r < 0.13 || (r > 0.24 && r < 0.4) ? 1 : 0;
    }
    case 'bands':
      return wave(v) > 0.62 || (wave(v) > 0.2 && wave(v) < 0.34) ? 1 : 0;
    case 'diamonds': {
      const d = wave(u) + wave(v);
      return d > 1.25 || (d > 0.35 && d < 0.7) ? 1 : 0;
    }
    case 'waves':
      return wave(v + 0.22 * Math.sin(u * Math.PI * 2)) > 0.55 ? 1 : 0;
    case 'leaves':
      return Math.abs(Math.sin((u + v) * Math.PI) * Math.sin((u - v) * Math.PI)) > 0.5 ? 1 : 0;
    case 'checks':
      return (Math.floor(u) + Math.floor(v)) % 2 ? 1 : 0;
    case 'planks':
      return wave(v) > 0.93 ? 1 : 0.3 * wave(Math.floor(v + 0.5) * 0.37);
    case 'windows':
      return wave(u) > 0.5 && wave(v) > 0.45 ? 1 : 0;
    case 'lines':
      return wave(v) > 0.6 && Math.abs(u) < 1.9 ? 1 : 0;
  }
};

/** Closed eyes, brows, a mouth: a few dark strokes in the head's own measures. */
const marked = (mood: Mood, x: number, y: number, z: number): number => {
  if (z < 0.02) return 0;
  const side = Math.abs(x);
  const lid = Math.abs(y - 0.008 + (side - 0.042) ** 2 * 14) < 0.008 && Math.abs(side - 0.042) < 0.024;
  const brow = Math.abs(y - 0.04 + (side - 0.03) * 0.2) < 0.006 && Math.abs(side - 0.044) < 0.026;
  if (lid) return 0.85;
  if (brow) return 0.55;
  if (mood === 'singing') return Math.hypot(x / 0.023, (y + 0.07) / 0.021) < 1 ? 0.95 : 0;
  const curve = mood === 'smiling' ? 16 : 3;
  return side < 0.034 && Math.abs(y + 0.07 - x * x * curve) < 0.0075 ? 0.75 : 0;
};

const isMood = (print: string): print is Mood => ['quiet', 'singing', 'smiling'].includes(print);

/** The share of ink on a thing at its own (x, y, z); `flat` things are printed from their broad sides. */
export const inkAt = (
  made: Stuff,
  x: number,
  y: number,
  z: number,
  flat: readonly number[] | null,
): number => {
  if (!made.print) return 0;
  if (isMood(made.print)) return marked(made.print, x, y, z);
  if (!flat) return inked(made.print, (Math.atan2(x, z) * 0.2) / made.size, y / made.size);
  const [a, b, c] = [Math.abs(x) / flat[0]!, Math.abs(y) / flat[1]!, Math.abs(z) / flat[2]!];
  if (b >= a && b >= c) return inked(made.print, x / made.size, z / made.size);
  return inked(made.print, (a > c ? z : x) / made.size, y / made.size);
};
