import { churchTime } from '#/core/church';
import { MONTHS } from '#/core/months';

type Options = { key: string; label: string }[];

export const COMMENTS: Options = [
  { key: 'everyone', label: 'Everyone' },
  { key: 'followers', label: 'Followers' },
  { key: 'none', label: 'No one' },
];
export const MESSAGES: Options = [
  { key: 'everyone', label: 'Everyone' },
  { key: 'following', label: 'People you follow' },
  { key: 'none', label: 'No one' },
];
export const RESTS: Options = [
  { key: '0', label: 'Off' },
  { key: '20', label: 'Every 20 minutes' },
  { key: '40', label: 'Every 40 minutes' },
  { key: '60', label: 'Every hour' },
];

export const labelOf = (options: Options, key: string | null | undefined): string =>
  (options.find((option) => option.key === key) ?? options[0]!).label;

export const NOTICES = [
  { key: 'chat', label: 'Church chat', icon: 'chatbubbles-outline' },
  { key: 'messages', label: 'Messages', icon: 'paper-plane-outline' },
  { key: 'comments', label: 'Comments on my videos', icon: 'chatbubble-outline' },
  { key: 'follows', label: 'New followers', icon: 'person-add-outline' },
] as const;

export const GUIDELINES = `Didaru Zodevod is for encouraging one another (Hebrews 10:24-25).

• Share what honours God: worship, testimonies, teachings, life in the church family.
• Be kind in comments. Disagree gently.
• No hurtful, sexual or violent content, no hate, and no scams.
• Only post what is yours or what you may share.
• Report anything wrong from the Share sheet. Church leaders can remove posts and comments.`;

/** When the running scripts were made, by the church's clock. */
export function versionLine(made: Date | null): string {
  if (!made) return 'App version: built in';
  const there = churchTime(made);
  return `App version: ${there.getUTCDate()} ${MONTHS[there.getUTCMonth()]!.slice(0, 3)}, ${there.toISOString().slice(11, 16)}`;
}
