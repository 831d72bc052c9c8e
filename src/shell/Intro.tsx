import { useEffect } from 'react';
import { introFinished } from '#/shell/introQueue';

export function Intro({ onReady, onDone }: { onReady(): void; onDone(): void }) {
  useEffect(() => {
    onReady();
    introFinished();
    onDone();
  }, []);
  return null;
}
