const view = globalThis.visualViewport;
/** Who makes the page small again may stop just before. */
const isEnlarged = () => (view?.scale ?? 1) > 1.05;
let enlarging = false;

/** Whether fingers enlarge the page, or one looks around on it since. */
export const isEnlarging = (): boolean => enlarging || isEnlarged();

type Spot = Pick<Touch, 'clientX' | 'clientY'>;
/** Points that a finger strays while it rests. */
const STRAYS = 10;
/** Where each finger was when one last came or went. */
let spots = new Map<number, Spot>();
function remember(touches: Touch[]): void {
  spots = new Map(touches.map(({ identifier, clientX, clientY }) => [identifier, { clientX, clientY }]));
}
const spotOf = (touch: Touch) => spots.get(touch.identifier) ?? touch;
const between = (one: Spot, other: Spot) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
const moves = (touch: Touch) => between(touch, spotOf(touch)) > STRAYS;
/** Whether the first two move away from each other. */
const spread = ([one, other]: Touch[]) =>
  between(one!, other!) - between(spotOf(one!), spotOf(other!)) > STRAYS;
/** Whether none has moved since. */
let resting = false;

/** A button is let go when the page scrolls, and so is a swipe that turns out to enlarge the page. */
const letGo = () => document.dispatchEvent(new Event('scroll'));
/** A thumb may hold the phone: the app hears of the finger that swipes beside it as if that were alone. */
const tellOf = (event: TouchEvent, touches: Touch[]) =>
  Object.defineProperty(event, 'touches', { value: touches });

/** Before anybody else hears of it. */
const hear = (
  type: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel',
  fn: (touches: Touch[], event: TouchEvent) => void,
) => globalThis.addEventListener?.(type, (event) => fn(Array.from(event.touches), event), true);

hear('touchstart', (touches, event) => {
  const moving = touches.filter(moves);
  resting = !moving.length;
  // Until the next finger: what both have moved is no drag of the one that goes up last.
  enlarging = touches.length > 1 && isEnlarged();
  remember(touches);
  if (touches.length > 1) tellOf(event, resting ? Array.from(event.changedTouches) : moving);
});
hear('touchmove', (touches, event) => {
  if (touches.length < 2) return;
  const moving = touches.filter(moves);
  // What lies under each finger hears of both, one after the other. The second time nothing would have moved.
  if (moving.length && moving.every(({ target }) => target !== event.target))
    event.stopImmediatePropagation();
  // A second one that only lies there may be a child's, while somebody holds the way out of its corner.
  if (resting && moving.length) {
    resting = false;
    letGo();
  }
  // Towards the thumb a finger may swipe: that enlarges nothing.
  if (!enlarging && (moving.length > 1 || spread(touches))) {
    enlarging = true;
    letGo();
  }
});
hear('touchend', (touches, event) => {
  // Else a swipe would end only when the thumb leaves.
  if (touches.length && Array.from(event.changedTouches).some(moves)) tellOf(event, touches.filter(moves));
  remember(touches);
});
hear('touchcancel', remember);

/** What is dragged sideways leaves an enlarged page to the browser. */
function leaveSideways(): void {
  const { style } = document.documentElement;
  if (isEnlarged()) style.setProperty('--sideways', 'auto');
  else style.removeProperty('--sideways');
}
if (view) {
  // A page that is loaded again may be enlarged still.
  leaveSideways();
  view.addEventListener('resize', leaveSideways);
}
