import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import { useReaderState } from '#/bible/reader/reader';

const PAUSE = 400;
const RETRY = 300;

/**
 * Keeps a list at the place that the reader asks for: at its top, or at one of its rows (-1 for none).
 * The answer goes into the list's `onScrollToIndexFailed`.
 */
export function useAim(list: RefObject<FlatList | null>, row: number, rows: number) {
  const panel = useReaderState((now) => now.panel);
  const tops = useReaderState((now) => now.tops);
  const retry = useRef<ReturnType<typeof setTimeout>>(undefined);

  const first = useRef(true);
  useLayoutEffect(() => {
    if (first.current) first.current = false;
    else list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [tops]);

  useEffect(() => {
    if (panel || row < 0 || row >= rows) return;
    const timer = setTimeout(
      () => list.current?.scrollToIndex({ index: row, animated: true, viewPosition: 0.2 }),
      PAUSE,
    );
    return () => {
      clearTimeout(timer);
      clearTimeout(retry.current);
    };
  }, [row, rows, panel]);

  return (failed: { index: number; averageItemLength: number }) => {
    // Rows are laid out near what is shown, so the list has to come close first.
    list.current?.scrollToOffset({ offset: failed.averageItemLength * failed.index, animated: false });
    clearTimeout(retry.current);
    retry.current = setTimeout(
      () => list.current?.scrollToIndex({ index: failed.index, animated: true }),
      RETRY,
    );
  };
}
