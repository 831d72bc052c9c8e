import { publicUrl } from '#/core/uploads';

export const REACTIONS = [
  { k: 'heart', e: '❤️', label: 'Love' },
  { k: 'amen', e: '🙌', label: 'Amen' },
  { k: 'pray', e: '🙏', label: 'Praying' },
  { k: 'fire', e: '🔥', label: 'Fire' },
  { k: 'praise', e: '👑', label: 'Glory' },
] as const;

export type ReactionKey = (typeof REACTIONS)[number]['k'];

/** Unknown reactions, and those of earlier versions, show as the heart. */
export const emojiOf = (key: string | null | undefined): string =>
  (REACTIONS.find(({ k }) => k === key) ?? REACTIONS[0]).e;

/** How long ago, in a few letters. Each unit is rounded from the one before. */
export function ago(time: string | number | Date, now = Date.now()): string {
  const seconds = Math.round((now - new Date(time).getTime()) / 1000);
  if (seconds < 60) return 'now';
  const minutes = Math.round(seconds / 60);
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.round(minutes / 60);
  if (hours < 24) return `${hours}h`;
  const days = Math.round(hours / 24);
  if (days < 7) return `${days}d`;
  return new Date(time).toLocaleDateString(undefined, { day: 'numeric', month: 'short' });
}

const STEPS = [
  [1_000_000, 'M'],
  [1000, 'K'],
] as const;

/** A count in a few letters: "1.5K". */
export function short(count: number | null | undefined): string {
  const n = Number(count) || 0;
  for (const [size, letter] of STEPS) {
    if (n >= size) return `${(n / size).toFixed(1).replace(/\.0$/, '')}${letter}`;
  }
  return String(n);
}

export const postUrl = (path: string | null | undefined): string | null => publicUrl('posts', path);

/** The small picture of a post; "x" says that none could be made. */
export const thumbOf = ({ thumb_path }: { thumb_path?: string | null }): string | null =>
  thumb_path === 'x' ? null : postUrl(thumb_path);
