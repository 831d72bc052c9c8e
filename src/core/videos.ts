import type { IconName } from '#/core/Icon';

export const VIDEO_CATEGORIES: { key: string; title: string; icon: IconName; words?: string[] }[] = [
  { key: 'live', title: 'Live', icon: 'radio' },
  { key: 'sermons', title: 'Sermons', icon: 'mic' },
  { key: 'previously', title: 'Previously', icon: 'time', words: ['previously'] },
  { key: 'shorts', title: 'Shorts', icon: 'flash' },
];

/** A video source with the player's own caching switched on for streamed addresses. */
export const cached = <Source>(source: Source): Source | { uri: string; useCaching: true } =>
  typeof source === 'string' && /^https?:/.test(source) ? { uri: source, useCaching: true } : source;
