import { useCallback, useEffect, useState } from 'react';
import { hasBlocked, setBlocked } from '#/chat/data';
import { plainError } from '#/core/errors';

/** Whether the member has blocked the partner. `toggle` answers a sentence when the backend refused. */
export function useBlock(me: string, partner: string) {
  const [blocked, setFlag] = useState(false);
  useEffect(() => {
    let shown = true;
    hasBlocked(me, partner).then(
      (is) => shown && setFlag(is),
      () => {},
    );
    return () => {
      shown = false;
    };
  }, [me, partner]);

  const toggle = useCallback(async (): Promise<string | null> => {
    try {
      await setBlocked(me, partner, !blocked);
      setFlag(!blocked);
      return null;
    } catch (error) {
      return plainError(error);
    }
  }, [me, partner, blocked]);
  return { blocked, toggle };
}
