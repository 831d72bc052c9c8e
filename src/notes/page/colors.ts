import { HIGHLIGHTS, TEXT_COLORS } from '#/notes/inline';
import type { PageTheme } from '#/notes/page/protocol';
import type { ColorReader } from '#/notes/page/readDom';

type Rgb = [red: number, green: number, blue: number];

function rgbOf(color: string): Rgb {
  if (color.startsWith('#')) {
    const digits = color.length === 4 ? color.replace(/[^#]/g, '$&$&') : color;
    return [1, 3, 5].map((at) => Number.parseInt(digits.slice(at, at + 2), 16)) as Rgb;
  }
  return (color.match(/\d+/g) ?? []).slice(0, 3).map(Number) as Rgb;
}

/** The key of the nearest colour; of several equally near, the first. */
function nearest(color: string, palette: Record<string, string>): string {
  const wanted = rgbOf(color);
  let best = '';
  let least = Number.POSITIVE_INFINITY;
  for (const [key, value] of Object.entries(palette)) {
    const far = rgbOf(value).reduce((sum, part, at) => sum + (part - (wanted[at] ?? 0)) ** 2, 0);
    if (far < least) {
      best = key;
      least = far;
    }
  }
  return best;
}

export const palettesOf = ({ hl, tc }: PageTheme) => ({
  highlights: Object.fromEntries(Object.entries(hl).map(([key, { bg }]) => [key, bg])),
  texts: Object.fromEntries(Object.entries(tc).map(([key, { c }]) => [key, c])),
});

/**
 * A marker shows in the colour of its key, whatever a browser has written beside it. On a picture the marks take the
 * colours that are read on it, whatever the app's theme.
 */
export function markRules({ hl }: PageTheme): string {
  const own = Object.entries(hl).map(([key, { bg }]) => `[data-h=${key}]{background-color:${bg}!important}`);
  const marked = Object.entries(HIGHLIGHTS).map(
    ([key, { light }]) => `.picture [data-h=${key}]{background-color:${light}!important}`,
  );
  const colored = Object.values(TEXT_COLORS).flatMap(({ light, dark }) => [
    `.on-light font[color="${dark}"]{color:${light}}`,
    `.on-dark font[color="${light}"]{color:${dark}}`,
  ]);
  return [...own, ...marked, ...colored].join('');
}

const same = (one: string, other: string): boolean => rgbOf(one).join() === rgbOf(other).join();

export function colorReader(theme: PageTheme): ColorReader {
  const { highlights, texts } = palettesOf(theme);
  return {
    // A browser that joins lines carries the colours of boxes and tables along: those were never chosen.
    highlight: (color) => Object.keys(highlights).find((key) => same(highlights[key]!, color)) ?? null,
    text: (color) => (same(color, theme.ink) ? null : nearest(color, texts)),
    styled: (color) => Object.keys(texts).find((key) => same(texts[key]!, color)) ?? null,
  };
}
