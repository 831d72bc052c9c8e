import { pushOf } from '#/church/board/page/moving';
import type { Viewer } from '#/church/board/page/viewer';

const DRAG = 7;
const KNOB = 32;

interface Hands {
  view: HTMLElement;
  pad: HTMLElement;
  knob: HTMLElement;
  viewer: Viewer;
  /** The member may look around now. */
  free(): boolean;
  touched(): void;
  tapped(x: number, y: number): void;
}

/** One finger looks around, another walks; a short touch is a tap. */
export function followFingers({ view, pad, knob, viewer, free, touched, tapped }: Hands): void {
  let drag: { id: number; from: [number, number]; last: [number, number]; moved: boolean } | null = null;
  view.addEventListener('pointerdown', (event) => {
    touched();
    if (viewer.flying || drag) return;
    const at: [number, number] = [event.clientX, event.clientY];
    drag = { id: event.pointerId, from: at, last: at, moved: false };
    view.setPointerCapture(event.pointerId);
  });
  view.addEventListener('pointermove', ({ pointerId, clientX, clientY }) => {
    if (drag?.id !== pointerId) return;
    const [startX, startY] = drag.from;
    drag.moved ||= Math.hypot(clientX - startX, clientY - startY) > DRAG;
    if (!drag.moved) return;
    const [x, y] = drag.last;
    drag.last = [clientX, clientY];
    if (free() && !viewer.flying) viewer.look(clientX - x, clientY - y);
  });
  const lift = (event: PointerEvent) => {
    if (drag?.id !== event.pointerId) return;
    const { moved } = drag;
    drag = null;
    if (!moved && event.type === 'pointerup') tapped(event.clientX, event.clientY);
  };
  view.addEventListener('pointerup', lift);
  view.addEventListener('pointercancel', lift);

  let walking: number | null = null;
  const set = (x: number, y: number) => {
    viewer.push({ x, y });
    knob.style.transform = `translate(${x * KNOB}px, ${y * KNOB}px)`;
  };
  const follow = ({ clientX, clientY }: PointerEvent) => {
    const { left, top, width, height } = pad.getBoundingClientRect();
    const { x, y } = pushOf(clientX - left - width / 2, clientY - top - height / 2, width / 2);
    set(x, y);
  };
  pad.addEventListener('pointerdown', (event) => {
    touched();
    walking = event.pointerId;
    pad.setPointerCapture(walking);
    follow(event);
  });
  pad.addEventListener('pointermove', (event) => {
    if (event.pointerId === walking) follow(event);
  });
  const stop = ({ pointerId }: PointerEvent) => {
    if (pointerId !== walking) return;
    walking = null;
    set(0, 0);
  };
  pad.addEventListener('pointerup', stop);
  pad.addEventListener('pointercancel', stop);

  addEventListener('keydown', (event) => {
    const writing = document.activeElement instanceof HTMLTextAreaElement;
    if (!writing && viewer.key(event.code, true)) event.preventDefault();
  });
  addEventListener('keyup', ({ code }) => void viewer.key(code, false));
  addEventListener('blur', () => {
    for (const code of ['KeyW', 'KeyA', 'KeyS', 'KeyD', 'ArrowUp', 'ArrowLeft', 'ArrowDown', 'ArrowRight'])
      viewer.key(code, false);
  });
}
