import { useEffect } from 'react';
import { lateFailure } from '#/core/async';
import { Layer, LEVELS } from '#/core/Layer';
import { useKeyboardHeight } from '#/core/layout';
import { Toast } from '#/core/toast';

const SHOWN = 9000;
/** Clears the tab bar, and above the keyboard the field that is written in. */
const BOTTOM = 96;

/** What a member began and left, and what then failed: said over whatever they have opened since. */
export function LateFailure() {
  const failure = lateFailure.use();
  const keyboard = useKeyboardHeight();
  useEffect(() => {
    if (!failure) return;
    const timer = setTimeout(() => lateFailure.set(null), SHOWN);
    return () => clearTimeout(timer);
  }, [failure]);
  return (
    <Layer beside level={LEVELS.call}>
      <Toast text={failure?.text ?? ''} bottom={keyboard + BOTTOM} />
    </Layer>
  );
}
