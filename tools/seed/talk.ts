import type { Moment } from './calendar.ts';
import type { Who } from './people.ts';

export interface More {
  /** Quotes an earlier line of the same talk, so many lines back. */
  answers?: number;
  reactions?: Partial<Record<Who, string>>;
  /** Name of a file in supabase/seed/pictures; the line has no text then. */
  picture?: string;
  /** Name of a file in supabase/seed/sounds. */
  voice?: string;
  pinned?: true;
}

export type Line = [who: Who, text: string, more?: More];

/** Lines that follow one another within minutes. */
export interface Talk {
  at: Moment;
  lines: Line[];
}

export const sticker = (id: string): string => `[[sticker:${id}]]`;

export const place = (title: string, about: string, latitude: number, longitude: number): string =>
  [`📍 ${title}`, about, `https://www.google.com/maps?q=${latitude.toFixed(6)},${longitude.toFixed(6)}`].join(
    '\n',
  );
