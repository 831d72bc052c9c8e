import { isMuted, setMuted } from '#/chat/data';
import { choose, useChosen } from '#/core/choices';
import { changeRows, useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';

/**
 * Whether the notices of a conversation are off; `target` is the partner's id, or "g:" and the group's id. `toggle`
 * throws when the backend refused and the old state is back.
 */
export function useMute(target: string, me: string | undefined) {
  const key = ['muted', target] as const;
  const stored = useRows(key, () => isMuted(target), { when: hasBackend && me !== undefined }).data ?? false;
  const muted = useChosen(key.join(' '), stored);

  const toggle = async (): Promise<void> => {
    if (!me) return;
    await choose(key.join(' '), !muted, async (off) => {
      await setMuted(me, target, off);
      changeRows(key, () => off, false);
    });
  };
  return { muted, toggle };
}
