import { isMuted, setMuted } from '#/chat/data';
import { plainError } from '#/core/errors';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';

/**
 * Whether the notices of a conversation are off; `target` is the partner's id, or "g:" and the group's id. `toggle`
 * answers a sentence when the backend refused and the old state is back.
 */
export function useMute(target: string, me: string | undefined) {
  const key = ['muted', target] as const;
  const muted = useRows(key, () => isMuted(target), { when: hasBackend && me !== undefined }).data ?? false;

  const toggle = async (): Promise<string | null> => {
    if (!me) return null;
    const undo = changeRows(key, () => !muted, false);
    try {
      await setMuted(me, target, !muted);
      refreshRows(key);
      return null;
    } catch (error) {
      undo();
      return plainError(error);
    }
  };
  return { muted, toggle };
}
