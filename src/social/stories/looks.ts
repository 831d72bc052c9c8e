import type { Tables } from '#/core/database';
import { GOLD } from '#/core/theme';

export type Story = Tables['stories']['Row'];

/** The backgrounds of text stories, from the top left to the bottom right. */
export const BGS = [
  ['#2A0631', '#7B1E83', '#E0457B'],
  ['#0B2E6B', '#1565C0', '#00BCD4'],
  ['#1B5E20', '#43A047', '#C0CA33'],
  ['#BF360C', '#F4511E', GOLD],
  ['#12021A', '#3A0F45', '#12021A'],
] as const;

export const gradientOf = (bg: string | null | undefined): (typeof BGS)[number] =>
  BGS[Number(bg ?? Number.NaN)] ?? BGS[0];

/** Large words, smaller ones for a long text or many short lines: it has to fit a small phone whole. */
export function wordsSize(text: string): { fontSize: number; lineHeight: number } {
  const length = Math.max(text.length, 13 * text.split('\n').length);
  const fontSize = length > 200 ? 19 : length > 110 ? 23 : 28;
  return { fontSize, lineHeight: Math.round(fontSize * 1.35) };
}
