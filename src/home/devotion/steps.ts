import type { IconName } from '#/core/Icon';
import { type DevotionDay, passages, verseOf } from '#/home/devotion/calendar';

export type SectionKey = 'scripture' | 'message' | 'confession' | 'study' | 'prayer' | 'action';

interface Step {
  key: SectionKey;
  /** Stands over the section. */
  title: string;
  /** Stands at the stop on the map. */
  label: string;
  icon: IconName;
  caption(day: DevotionDay): string;
}

/** The six parts of a devotion, in reading order. */
export const STEPS: Step[] = [
  {
    key: 'scripture',
    title: 'Key scripture',
    label: 'Scripture',
    icon: 'book-outline',
    caption: (day) => verseOf(day).reference || 'Today’s verse',
  },
  {
    key: 'message',
    title: 'The message',
    label: 'Message',
    icon: 'document-text-outline',
    caption: ({ body }) => `${body.length} short readings`,
  },
  {
    key: 'confession',
    title: 'Confession of the day',
    label: 'Confession',
    icon: 'megaphone-outline',
    caption: () => 'Say it out loud',
  },
  {
    key: 'study',
    title: 'Further study',
    label: 'Study',
    icon: 'search-outline',
    caption: ({ study }) => (passages(study) ? `${passages(study)} passages to read` : 'Go deeper'),
  },
  {
    key: 'prayer',
    title: 'Prayer',
    label: 'Prayer',
    icon: 'hand-left-outline',
    caption: () => 'Pray it today',
  },
  {
    key: 'action',
    title: 'Action point',
    label: 'Action',
    icon: 'flag-outline',
    caption: () => 'Do it this week',
  },
];

/** The drawn way with its six stops. */
export const MAP = { width: 620, height: 230 };
export const STOPS = STEPS.map((_, at) => ({ x: 60 + 100 * at, y: at % 2 ? 70 : 160 }));

export const mapScale = (visible: number): number =>
  visible > MAP.width + 16 ? Math.min(1.35, (visible - 16) / MAP.width) : 1;

/** How far the map is scrolled to show a stop. */
export const mapOffset = (at: number, visible: number): number =>
  Math.max(0, Math.min(MAP.width - visible + 16, STOPS[at]!.x - visible / 2 + 40));
