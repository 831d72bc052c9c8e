const view = globalThis.visualViewport;
const isEnlarged = () => (view?.scale ?? 1) > 1.01;
let two = false;

/** Whether fingers enlarge the page, or one looks around on it since. */
export const isEnlarging = (): boolean => two || isEnlarged();

/** Points between the first two fingers. */
const gapOf = ({ 0: one, 1: other }: TouchList) =>
  one && other ? Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) : 0;
let gap = 0;

globalThis.addEventListener?.('touchstart', ({ touches }) => {
  // Until the next first finger: what both have moved is no drag of the one that goes up last.
  two = touches.length > 1;
  gap = gapOf(touches);
});
// A button is let go when the page scrolls. Else it would count as held by a finger that rests. A second one that only
// lies there doesn't do it: it may be a child's, while somebody holds the way out of its corner.
globalThis.addEventListener?.('touchmove', ({ touches }) => {
  if (touches.length > 1 && Math.abs(gapOf(touches) - gap) > 10) document.dispatchEvent(new Event('scroll'));
});

// What is dragged sideways leaves an enlarged page to the browser.
view?.addEventListener('resize', () => {
  const { style } = document.documentElement;
  if (isEnlarged()) style.setProperty('--sideways', 'auto');
  else style.removeProperty('--sideways');
});
