import { useState } from 'react';

/** One wrong tile, shown red for a moment. */
export function useFlash(ms: number) {
  const [wrong, setWrong] = useState<number | null>(null);
  const flash = (tile: number) => {
    setWrong(tile);
    setTimeout(() => setWrong(null), ms);
  };
  return { wrong, flash };
}
