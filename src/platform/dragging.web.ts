/**
 * A plain mouse has no way to move what scrolls sideways: the rows show no bar, and its wheel turns up and down. So it
 * drags them, as a finger does, and letting go is no click.
 */
const BEGINS = 5;
/** Controls that do something of their own when a mouse drags them. */
const OTHERS = 'input,textarea,select,[contenteditable],[role=slider]';

/** What the mouse holds, and where it would have to be for the row to stand at its beginning. */
let held: { row: HTMLElement; x: number; y: number } | null = null;
let moved = false;

function rowAt(target: Element): HTMLElement | null {
  if (target.closest(OTHERS)) return null;
  for (let at: Element | null = target; at; at = at.parentElement) {
    if (at.scrollWidth > at.clientWidth && /auto|scroll/.test(getComputedStyle(at).overflowX))
      return at as HTMLElement;
  }
  return null;
}

if (typeof document !== 'undefined') {
  const hear = <Type extends keyof DocumentEventMap>(
    type: Type,
    fn: (event: DocumentEventMap[Type]) => void,
  ) => document.addEventListener(type, fn, true);

  hear('pointerdown', ({ pointerType, button, target, clientX, clientY }) => {
    const row = pointerType === 'mouse' && button === 0 ? rowAt(target as Element) : null;
    held = row && { row, x: row.scrollLeft + clientX, y: clientY };
    moved = false;
  });
  hear('mousemove', (event) => {
    if (!held) return;
    const left = held.x - event.clientX;
    const way = Math.abs(left - held.row.scrollLeft);
    moved ||= way > BEGINS && way > Math.abs(event.clientY - held.y);
    if (!moved) return;
    held.row.scrollLeft = left;
    // The tabs around the row would otherwise take the drag as a swipe.
    event.stopPropagation();
  });
  for (const end of ['pointerup', 'pointercancel'] as const) hear(end, () => (held = null));
  // Keeps the browser from dragging pictures along and from marking words.
  for (const other of ['dragstart', 'selectstart'] as const)
    hear(other, (event) => held && event.preventDefault());
  hear('click', (event) => {
    // A click without a pointer comes from the keyboard or a screen reader, and always counts.
    if (!moved || event.detail === 0) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}
