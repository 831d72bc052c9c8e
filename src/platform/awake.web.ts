import { useEffect } from 'react';

export function useKeepAwake(on: boolean, _tag: string): void {
  useEffect(() => {
    if (!on || !navigator.wakeLock) return;
    let lock: Promise<WakeLockSentinel | null> | null = null;
    // Browsers drop the lock whenever the page is hidden.
    const take = () => {
      if (document.visibilityState === 'visible')
        lock = navigator.wakeLock.request('screen').catch(() => null);
    };
    take();
    document.addEventListener('visibilitychange', take);
    return () => {
      document.removeEventListener('visibilitychange', take);
      lock?.then((held) => held?.release());
    };
  }, [on]);
}
