import { useMemo, useRef } from 'react';
import { PanResponder } from 'react-native';
import { isEnlarging } from '#/platform/enlarging';

/** A wide drag to the right leads back, as on the phone's own pages. */
export function useBackSwipe(goBack: () => void) {
  const latest = useRef(goBack);
  latest.current = goBack;
  return useMemo(
    () =>
      PanResponder.create({
        onMoveShouldSetPanResponder: (_event, { dx, dy }) =>
          !isEnlarging() && dx > 30 && dx > 2 * Math.abs(dy),
        onPanResponderRelease(_event, { dx }) {
          if (dx > 70) latest.current();
        },
      }).panHandlers,
    [],
  );
}
