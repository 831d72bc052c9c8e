export interface Dot {
  x: number;
  y: number;
  hue: number;
  saturation: number;
}

/** From light to deep, in per cent. */
export const SHADES = [82, 74, 66, 58, 50, 42, 34];

const RINGS = 6;
const RADIUS = 123;

function ring(number: number): Dot[] {
  const count = number * (number < 3 ? 6 : 8);
  const radius = (number / RINGS) * RADIUS;
  return Array.from({ length: count }, (_, i) => {
    const angle = (i / count) * 360;
    const turn = ((angle - 90) * Math.PI) / 180;
    return {
      x: radius * Math.cos(turn),
      y: radius * Math.sin(turn),
      hue: Math.round(angle),
      saturation: Math.round(25 + (number / RINGS) * 75),
    };
  });
}

/** From the grey centre outward, each ring clockwise from its top. */
export const DOTS: readonly Dot[] = [
  { x: 0, y: 0, hue: 0, saturation: 0 },
  ...Array.from({ length: RINGS }, (_, i) => ring(i + 1)).flat(),
];
