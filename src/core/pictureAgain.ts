import { useEffect, useState } from 'react';

const FIRST = 4000;

/**
 * A picture that could not be fetched is asked for again: on the road the network comes and goes. Each wait is twice as
 * long as the one before, so that one that isn't there costs nothing. `attempt` names the try: a new one needs a new
 * element.
 */
export function usePictureAgain(source: string | number) {
  const [tried, setTried] = useState({ source, times: 0, failed: false });
  const now = tried.source === source ? tried : { source, times: 0, failed: false };
  const { times, failed } = now;
  useEffect(() => {
    if (!failed) return;
    const next = { source, times: times + 1, failed: false };
    const timer = setTimeout(() => setTried(next), FIRST * 2 ** times);
    return () => clearTimeout(timer);
  }, [source, times, failed]);
  return { attempt: times, fail: () => setTried({ ...now, failed: true }) };
}
