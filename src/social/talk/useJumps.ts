import { type RefObject, useEffect, useState } from 'react';
import type { FlatList, View } from 'react-native';
import { measureAgain } from '#/platform/measure';

const STEP = 60;
/** By then an animated scroll has ended. */
const SETTLED = 600;
/** Rows that are drawn on the way push the wanted one on: so often it is brought back. */
const CHECKS = 2;

/** Brings a message to the middle of its list, which only guesses where the rows stand that it hasn't drawn. */
export function useJumps<Row extends { id: string }>(
  list: RefObject<FlatList<Row> | null>,
  now: RefObject<{ rows: Row[] }>,
) {
  const [jumps] = useState(() => {
    const drawn = new Set<string>();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = () => clearTimeout(timer);

    function reach(id: string, checks: number): void {
      stop();
      const { rows } = now.current;
      const index = rows.findIndex((row) => row.id === id);
      const [nearest] = rows
        .flatMap((row, at) => (drawn.has(row.id) ? at : []))
        .sort((a, b) => Math.abs(a - index) - Math.abs(b - index));
      if (index < 0 || nearest === undefined) return;
      // On to the nearest row that is drawn, and again from there.
      if (nearest !== index) timer = setTimeout(() => reach(id, checks), STEP);
      else if (checks) timer = setTimeout(() => reach(id, checks - 1), SETTLED);
      measureAgain(list.current?.getNativeScrollRef() as View | null);
      list.current?.scrollToIndex({ index: nearest, viewPosition: 0.5, animated: nearest === index });
    }

    return {
      to: (id: string) => reach(id, CHECKS),
      stop,
      /** The ref of a row's box. */
      drawn: (id: string) => (box: View | null) => {
        if (box) drawn.add(id);
        else drawn.delete(id);
      },
      props: {
        // A row that was just drawn is measured by the next try.
        onScrollToIndexFailed() {},
        onTouchStart: stop,
        onWheel: stop,
      },
    };
  });
  useEffect(() => jumps.stop, []);
  return jumps;
}
