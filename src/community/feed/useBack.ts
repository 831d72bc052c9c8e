import { useEffect, useRef } from 'react';
import { closeTopLayer } from '#/core/navigation';
import { onBack } from '#/platform/back';

/** The screen covers the app's bars, so it answers the back button itself. */
export function useBack(run: () => void) {
  const newest = useRef(run);
  newest.current = run;
  useEffect(
    () =>
      onBack(() => {
        if (!closeTopLayer()) newest.current();
        return true;
      }),
    [],
  );
}
