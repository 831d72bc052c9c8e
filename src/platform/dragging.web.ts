/**
 * A sideways drag that begins in a row that scrolls is that row's, as on a phone: the tabs and panes around it hear
 * nothing of it. A plain mouse has no way to move such rows: they show no bar, and its wheel turns up and down. So it
 * drags them, as a finger does. Letting go after a sideways drag is no click there, nor where something else took it.
 */
const BEGINS = 8;
/** Controls that do something of their own when a mouse drags them. */
const OTHERS = 'input,textarea,select,[contenteditable],[role=slider]';

interface Spot {
  clientX: number;
  clientY: number;
}

interface Drag {
  from: Spot;
  row: HTMLElement | null;
  /** How far the row was scrolled at first. */
  left: number;
  sideways: boolean;
}

let finger: Drag | null = null;
let mouse: Drag | null = null;
let dragged = false;

/** What follows the mouse or finger now: a button, until a `PanResponder` takes it over. */
const { getResponderNode: follower } =
  require('react-native-web/dist/modules/useResponderEvents/ResponderSystem') as {
    getResponderNode(): HTMLElement | null;
  };
let first: HTMLElement | null = null;

function rowAt(target: Element): HTMLElement | null {
  if (target.closest(OTHERS)) return null;
  for (let at: Element | null = target; at; at = at.parentElement) {
    if (at.scrollWidth > at.clientWidth && /auto|scroll/.test(getComputedStyle(at).overflowX))
      return at as HTMLElement;
  }
  return null;
}

function begin(target: EventTarget | null, { clientX, clientY }: Spot): Drag {
  const row = rowAt(target as Element);
  return { from: { clientX, clientY }, row, left: row?.scrollLeft ?? 0, sideways: false };
}

function follow(drag: Drag, move: Event, { clientX, clientY }: Spot): void {
  const way = Math.abs(clientX - drag.from.clientX);
  if (!drag.sideways && way > BEGINS && way > Math.abs(clientY - drag.from.clientY)) {
    drag.sideways = true;
    // A button is let go when its row scrolls. At the row's end it would stay down, and count as held.
    drag.row?.dispatchEvent(new Event('scroll'));
  }
  if (drag.sideways && drag.row) move.stopPropagation();
}

if (typeof document !== 'undefined') {
  const hear = <Type extends keyof DocumentEventMap>(
    type: Type,
    fn: (event: DocumentEventMap[Type]) => void,
  ) => document.addEventListener(type, fn, true);

  hear('touchstart', ({ touches }) => {
    if (touches.length === 1) finger = begin(touches[0]!.target, touches[0]!);
  });
  // Not the first of all: that may be a thumb, which rests.
  hear('touchmove', (event) => finger && follow(finger, event, event.changedTouches[0]!));

  hear('pointerdown', (event) => {
    mouse = event.pointerType === 'mouse' && event.button === 0 ? begin(event.target, event) : null;
    dragged = false;
  });
  hear('mousemove', (event) => {
    if (!mouse) return;
    follow(mouse, event, event);
    if (mouse.sideways && mouse.row) mouse.row.scrollLeft = mouse.left + mouse.from.clientX - event.clientX;
  });
  // On the window, which hears of it last.
  window.addEventListener('mousedown', () => {
    first = follower();
  });
  for (const end of ['pointerup', 'pointercancel'] as const) {
    hear(end, () => {
      dragged = mouse?.sideways === true && (mouse.row !== null || follower() !== first);
      mouse = null;
    });
  }
  // Keeps the browser from dragging pictures along and from marking words.
  for (const other of ['dragstart', 'selectstart'] as const)
    hear(other, (event) => mouse?.row && event.preventDefault());
  hear('click', (event) => {
    // A click without a pointer comes from the keyboard or a screen reader, and always counts.
    if (!dragged || event.detail === 0) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  });
}
