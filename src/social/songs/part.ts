import { mmss } from '#/core/format';
import type { PlayState } from '#/platform/audio.types';

export const LENGTHS: readonly number[] = [10, 15, 30];

const within = (value: number, most: number) => Math.min(Math.max(0, value), Math.max(0, most));

/** Moves a start back so that the whole part lies inside the song. */
export const fitStart = (start: number, seconds: number, song: number): number =>
  within(start, song - seconds);

const NARROWEST = 28;

/** Where the part lies on a track that stands for the whole song. */
export const partOnTrack = (start: number, seconds: number, song: number, width: number) => ({
  left: (start / song) * width,
  width: Math.max(NARROWEST, Math.min(width, (seconds / song) * width)),
});

/** The start after the part was dragged by so many points. */
export const draggedStart = (from: number, dx: number, seconds: number, song: number, width: number) =>
  fitStart(from + (dx / width) * song, seconds, song);

export const partText = (start: number, seconds: number, song: number): string =>
  `${mmss(start)} – ${mmss(Math.min(song, start + seconds))} of ${mmss(song)}`;

/** Whether a playing part has to begin again. A song that is shorter than the part ends before it. */
export const isOver = ({ position, ended }: PlayState, start: number, seconds: number): boolean =>
  ended || position >= start + seconds - 0.05;
