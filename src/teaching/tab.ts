import { findable } from '#/core/format';
import type { IconName } from '#/core/Icon';
import type { Layout } from '#/core/layout';
import type { CatalogueCategory } from '#/teaching/catalogue/load';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

/** A video with the category in which the tab lists it. */
export interface ListedVideo extends CatalogueVideo {
  category?: string;
  categoryKey?: string;
}

export const listed = (categories: CatalogueCategory[]): ListedVideo[] =>
  categories.flatMap(({ key, title, items }) =>
    items.map((video) => ({ ...video, category: title, categoryKey: key })),
  );

export interface Chip {
  key: string;
  title: string;
  icon?: IconName;
  /** One of its videos is live now. */
  live?: boolean;
}

const LIBRARIES: Chip[] = [
  { key: 'audio', title: 'Audio', icon: 'headset' },
  { key: 'books', title: 'Books', icon: 'book' },
];

/** "All", the categories with what was uploaded behind the sermons, and the podcast. */
export function chipsOf(categories: CatalogueCategory[]): Chip[] {
  const chips: Chip[] = [
    { key: 'all', title: 'All' },
    ...categories.map(({ key, title, items }) => ({
      key,
      title,
      live: key === 'live' && items.some(({ liveNow }) => liveNow),
    })),
  ];
  const sermons = chips.findIndex(({ key }) => key === 'sermons');
  chips.splice(Math.max(0, sermons) + 1, 0, ...LIBRARIES);
  return [...chips, { key: 'podcast', title: 'Podcast', icon: 'mic' }];
}

/** The videos of a chip whose titles hold the text. */
export function shownOf(all: ListedVideo[], chip: string, text: string): ListedVideo[] {
  const wanted = findable(text.trim());
  return all.filter(
    ({ categoryKey, title }) =>
      (chip === 'all' || categoryKey === chip) && (!wanted || findable(title).includes(wanted)),
  );
}

/** What stands before and after an opened video. A place of -1 means that the list doesn't hold it. */
export function queueOf(all: ListedVideo[], chip: string, current: ListedVideo) {
  if (current.short) {
    const shorts = all.filter(({ short }) => short);
    const place = shorts.findIndex(({ videoId }) => videoId === current.videoId);
    return { queue: shorts.length ? shorts : [current], place: Math.max(0, place) };
  }
  const key = current.categoryKey ?? chip;
  const queue = chip === 'all' ? all : all.filter(({ categoryKey }) => categoryKey === key);
  return { queue, place: queue.findIndex(({ videoId }) => videoId === current.videoId) };
}

/** How many cards stand side by side, and how wide each is. */
export function gridOf(chip: string, { rail, content, width }: Layout) {
  const usable = Math.min(content, 1400) - 56;
  if (chip === 'shorts')
    return rail
      ? { columns: 5, width: Math.floor((usable - 48) / 5), gap: 12 }
      : { columns: 2, width: Math.floor((width - 48) / 2), gap: 12 };
  if (!rail) return { columns: 1, width: undefined, gap: 0 };
  const columns = usable >= 1000 ? 3 : 2;
  return { columns, width: Math.floor((usable - 20 * (columns - 1)) / columns), gap: 20 };
}

export const rowsOf = <Item>(items: Item[], columns: number): Item[][] =>
  Array.from({ length: Math.ceil(items.length / columns) }, (_, row) =>
    items.slice(row * columns, (row + 1) * columns),
  );
