import { isInField } from '#/platform/focus';

/** No keyboard of an upright phone is lower. What browsers show of their own is, all together. */
const LEAST = 180;
/** Milliseconds after which it has gone with its field. */
const GONE = 1000;

/** A frame, as the notebook's, doesn't tell whether somebody writes in it. */
const mayWrite = () => isInField() || document.activeElement?.nodeName === 'IFRAME';

/** No browser tells of the phone's keyboard: it stands when the page gets lower while somebody writes. */
export function onKeyboard(tell: (up: boolean) => void): void {
  const view = globalThis.visualViewport;
  if (!view || !matchMedia('(pointer: coarse)').matches) return;
  /** How high the page is without it, by its width: the phone may be turned meanwhile. */
  const whole: Record<number, number> = {};
  let stands = false;
  const look = () => {
    // Whoever zooms in sees less of a page that stays.
    const [wide, high] = [Math.round(view.width * view.scale), view.height * view.scale];
    whole[wide] = mayWrite() ? Math.max(high, whole[wide] ?? 0) : high;
    const up = high < whole[wide] - LEAST;
    // Fingers that zoom change the view with every picture.
    if (up !== stands) tell(up);
    stands = up;
  };
  look();
  view.addEventListener('resize', look);
  // A page that shares the screen with another app stays low.
  document.addEventListener('focusout', () => setTimeout(look, GONE));
}
