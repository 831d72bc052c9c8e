import { useCallback, useEffect, useState } from 'react';
import { ownPhone } from '#/chat/ownPhone';
import { kv } from '#/core/kv';

/**
 * Up to when the conversation was cleared on this phone; null for never, undefined until that is known: what was
 * cleared must not flash up.
 */
export function useCleared(me: string, partner: string) {
  const key = `dm-cleared-${partner}`;
  const [since, setSince] = useState<string | null>();
  useEffect(() => {
    let shown = true;
    ownPhone(me)
      .then(() => kv.getText(key))
      .then(
        (time) => shown && setSince((now) => now ?? (time || null)),
        () => shown && setSince((now) => now ?? null),
      );
    return () => {
      shown = false;
    };
  }, [me, key]);

  const clear = useCallback(
    (time: string) => {
      setSince(time);
      kv.setText(key, time);
    },
    [key],
  );
  return { since, clear };
}
