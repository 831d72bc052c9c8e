import { createContext, type RefObject, useContext, useEffect, useState } from 'react';
import type { View } from 'react-native';

type Measured = Pick<View, 'measureInWindow'>;
type Told = (inSight: boolean) => void;

/** Films stop and go on this many milliseconds after a page began to move. */
const LATE = 250;

/** Tells the parts of a scrolling page whether they stand in sight; `moved` is to be called whenever that may change. */
export function createSight(page: () => Measured | null) {
  const parts = new Map<Told, Measured>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const look = () => {
    timer = undefined;
    page()?.measureInWindow((_x, top, _width, room) => {
      for (const [tell, part] of parts)
        part.measureInWindow((_left, y, _wide, height) => {
          // On a hidden screen nothing has a size.
          if (room && height) tell(y < top + room && y + height > top);
        });
    });
  };
  const moved = () => {
    if (parts.size && !timer) timer = setTimeout(look, LATE);
  };
  return {
    moved,
    watch(part: Measured, tell: Told): () => void {
      parts.set(tell, part);
      moved();
      return () => void parts.delete(tell);
    },
  };
}

export const SightContext = createContext<ReturnType<typeof createSight> | null>(null);

/** Whether any part of a view is in sight on its page; what stands on no page always is. */
export function useInSight(part: RefObject<View | null>): boolean {
  const sight = useContext(SightContext);
  const [inSight, setInSight] = useState(true);
  useEffect(() => (part.current ? sight?.watch(part.current, setInSight) : undefined), [sight]);
  return inSight;
}
