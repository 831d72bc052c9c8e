import { useCallback, useEffect, useState } from 'react';
import { supabase } from '#/core/backend';
import { plainError } from '#/core/errors';

/**
 * Whether the notices of a conversation are off; `target` is the partner's id, or "g:" and the group's id. `toggle`
 * answers a sentence when the backend refused and the old state is back.
 */
export function useMute(target: string, me: string | undefined) {
  const [muted, setMuted] = useState(false);
  useEffect(() => {
    if (!supabase || !me) return;
    let shown = true;
    const read = supabase.from('chat_mutes').select('target').eq('target', target).maybeSingle();
    read.then(
      ({ data, error }) => shown && !error && setMuted(data !== null),
      () => {},
    );
    return () => {
      shown = false;
    };
  }, [target, me]);

  const toggle = useCallback(async (): Promise<string | null> => {
    if (!supabase || !me) return null;
    const mutes = supabase.from('chat_mutes');
    setMuted(!muted);
    try {
      const { error } = muted
        ? await mutes.delete().eq('target', target).eq('user_id', me)
        : await mutes.upsert({ user_id: me, target, until: null });
      if (!error) return null;
      throw error;
    } catch (error) {
      setMuted(muted);
      return plainError(error);
    }
  }, [target, me, muted]);

  return { muted, toggle };
}
