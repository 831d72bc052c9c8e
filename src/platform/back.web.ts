const listeners: (() => boolean)[] = [];

const ask = (): boolean => {
  for (const listener of [...listeners].reverse()) if (listener()) return true;
  return false;
};

/**
 * Lets the browser's back button reach the app: the page stands on a spare entry of the history, above a marked one. It
 * is made at a tap, as browsers pass by entries that came without one, and would leave the app.
 */
function stand(): void {
  const { history } = window;
  if (history.state?.spare) return;
  history.replaceState({ below: true }, '');
  history.pushState({ spare: true }, '');
}

/**
 * For when a frame is gone that showed pages of its own: they stay in the history, and each would take one press of the
 * back button that reaches nobody. The next tap stands above them.
 */
export const standAnew = (): void => window.history.replaceState(null, '');

let installed = false;
function install() {
  if (installed) return;
  installed = true;
  window.addEventListener('click', stand, true);
  window.addEventListener('popstate', ({ state }) => {
    // Without the mark it is no step back, but another address of this page.
    if (!state?.below) return;
    if (ask()) window.history.forward();
    else window.history.back();
  });
  // Heard in the capture phase, since text fields stop their keys from bubbling.
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.isComposing && ask()) event.preventDefault();
  };
  window.addEventListener('keydown', onKey, true);
}

/** The browser's back button and the Escape key, newest listener first; one that answers true has dealt with it. */
export function onBack(fn: () => boolean): () => void {
  if (typeof window !== 'undefined') install();
  listeners.push(fn);
  return () => {
    const at = listeners.indexOf(fn);
    if (at >= 0) listeners.splice(at, 1);
  };
}
