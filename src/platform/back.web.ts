const listeners: (() => boolean)[] = [];

const ask = (): boolean => {
  for (const listener of [...listeners].reverse()) if (listener()) return true;
  return false;
};

let installed = false;
function install() {
  if (installed || typeof window === 'undefined') return;
  installed = true;
  // One spare entry in the browser's history, renewed after each use, lets its back button reach the app.
  const spare = () => window.history.pushState({ spare: true }, '');
  spare();
  window.addEventListener('popstate', () => {
    if (ask()) spare();
    else window.history.back();
  });
  // On the way down: text fields keep their keys from going further up.
  const onKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.isComposing && ask()) event.preventDefault();
  };
  window.addEventListener('keydown', onKey, true);
}

/** The browser's back button and the Escape key, newest listener first; one that answers true has dealt with it. */
export function onBack(fn: () => boolean): () => void {
  install();
  listeners.push(fn);
  return () => {
    const at = listeners.indexOf(fn);
    if (at >= 0) listeners.splice(at, 1);
  };
}
