import { firstName } from '#/core/format';
import type { PostComment } from '#/social/posts/comments';

export interface Thread {
  root: PostComment;
  replies: PostComment[];
}

/** Comments under the one that began the talk, in the order in which they were written. */
export const threadsOf = (comments: PostComment[]): Thread[] =>
  comments
    .filter((one) => !one.reply_to)
    .map((root) => ({ root, replies: comments.filter(({ reply_to }) => reply_to === root.id) }));

const FRAGMENT = /(^|\s)@([A-Za-z0-9_.]{0,20})$/;
const NOT_IN_TAG = /[^A-Za-z0-9_.]/g;

/** The beginning of a name that is being typed after "@"; null when nobody is being mentioned. */
export const fragmentOf = (draft: string): string | null => FRAGMENT.exec(draft)?.[2] ?? null;

interface Named {
  name: string;
  username?: string | null;
}

/** The name of a member as a mention writes it. */
export const tagOf = ({ name, username }: Named): string => username || name.replace(NOT_IN_TAG, '');

/** Puts a member in place of the beginning that was typed. */
export const mentioned = (draft: string, member: Named): string =>
  draft.replace(FRAGMENT, (_, before) => `${before}@${tagOf(member)} `);

export const replyDraft = ({ name, username }: Named): string =>
  `@${tagOf({ name: firstName(name), username })} `;

/** Adds words behind a draft. */
export const behind = (draft: string, words: string): string =>
  draft && !/\s$/.test(draft) ? `${draft} ${words}` : draft + words;
