import { clip } from '#/core/format';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';

const MOST = 30;
export const LONGEST_REPLY = 500;

/** A text put in front, without a second copy of it; the same list when there is nothing to add. */
export function withReply(list: string[], text: string): string[] {
  const reply = clip(text.trim(), LONGEST_REPLY);
  return reply ? [reply, ...list.filter((each) => each !== reply)].slice(0, MOST) : list;
}

/** Short texts that the member sends with one tap. */
export function useQuickReplies() {
  const [list, set] = useKept(member.quickReplies);
  const change = (next: (list: string[]) => string[]) => void set(next).catch(() => {});
  return {
    list,
    add: (text: string | null | undefined) => change((now) => withReply(now, text ?? '')),
    remove: (text: string) => change((now) => now.filter((each) => each !== text)),
  };
}
export type Quick = ReturnType<typeof useQuickReplies>;
