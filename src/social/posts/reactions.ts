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
