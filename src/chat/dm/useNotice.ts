import { useCallback, useEffect, useRef, useState } from 'react';

const READ_MS = 4000;

/**
 * The one line for feedback above the field. What went wrong (`say`) stays until it is tapped or something else is
 * said; what went well (`tell`) leaves by itself.
 */
export function useNotice() {
  const [notice, setNotice] = useState('');
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const say = useCallback((text: string) => {
    clearTimeout(timer.current);
    setNotice(text);
  }, []);
  const tell = useCallback((text: string) => {
    say(text);
    timer.current = setTimeout(() => setNotice(''), READ_MS);
  }, []);
  return { notice, say, tell };
}
