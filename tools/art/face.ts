// What a portrait is described by, and the strokes and shades its parts share.
type Hair =
  | 'fade'
  | 'bald'
  | 'afro'
  | 'top'
  | 'receding'
  | 'locs'
  | 'cornrows'
  | 'braids'
  | 'bun'
  | 'puff'
  | 'bob'
  | 'crop'
  | 'gele'
  | 'wrap'
  | 'turban'
  | 'hat'
  | 'kofia'
  | 'twists';
type Clothes =
  'tee' | 'shirt' | 'suit' | 'kitenge' | 'dress' | 'robe' | 'clergy' | 'hoodie' | 'kanzu' | 'blouse';

export interface Face {
  skin: string;
  hair: Hair;
  hairColor?: string;
  /** Second colour of a cloth on the head. */
  trim?: string;
  clothes: Clothes;
  cloth: string;
  accent?: string;
  ground: string;
  /** 0 young, 1 grown, 2 old. */
  age?: 0 | 1 | 2;
  jaw?: number;
  smile?: 'soft' | 'open' | 'wide';
  beard?: 'full' | 'goatee' | 'moustache' | 'stubble';
  glasses?: 'round' | 'square';
  earrings?: 'hoop' | 'drop' | 'pearl';
  necklace?: boolean;
  woman?: boolean;
}

type Rgb = [number, number, number];
const rgb = (hex: string): Rgb => [1, 3, 5].map((i) => Number.parseInt(hex.slice(i, i + 2), 16)) as Rgb;
/** `a` with the share `t` of `b` in it. */
export const mix = (a: string, b: string, t: number): string => {
  const to = rgb(b);
  return `#${rgb(a)
    .map((value, i) =>
      Math.round(value + (to[i]! - value) * t)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
};
export const darker = (color: string, t: number): string => mix(color, '#1A0508', t);
export const lighter = (color: string, t: number): string => mix(color, '#FFE3C0', t);

export const path = (d: string, fill: string, more = ''): string => `<path d="${d}" fill="${fill}" ${more}/>`;
export const stroke = (d: string, color: string, width: number, opacity = 1): string =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linecap="round" stroke-linejoin="round"/>`;
