import { openRoom } from '#/church/board/page/openRoom';
import { byId, tell } from '#/church/board/page/overlay';
import type { BoardInit, Murals } from '#/church/board/page/protocol';

declare global {
  interface Window {
    BOARD_INIT?: BoardInit;
    BOARD_MURALS?: Murals;
  }
}

byId('back').onclick = () => tell({ type: 'back' });
byId('list').onclick = () => tell({ type: 'list' });

/** Building the room keeps the phone from drawing: the cover has to stand there before. */
const shown = () =>
  new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    // A page that nobody sees is never drawn.
    setTimeout(resolve, 500);
  });

async function start(): Promise<void> {
  // Papers are painted once, so the handwriting has to be there before.
  await Promise.allSettled([
    document.fonts.ready,
    ...['700 48px Caveat', '700 48px Literata', '800 24px Inter', '600 24px Inter'].map((face) =>
      document.fonts.load(face),
    ),
  ]);
  await shown();
  const { notes, me, leader } = window.BOARD_INIT ?? { notes: [], me: { name: '' }, leader: false };
  Object.assign(window, openRoom({ notes, me, leader }, window.BOARD_MURALS ?? {}));
}

start().catch(() => {
  document.body.classList.add('flat');
  byId('name').textContent = 'This phone can’t draw the prayer room. The list ☰ holds the same prayers.';
});
