const listeners: (() => boolean)[] = [];

const ask = (): boolean => {
  for (const listener of [...listeners].reverse()) if (listener()) return true;
  return false;
};

/** So many steps back may follow one another before the page stands anew. */
const SPARE = 3;
const QUIET = 500;
/** The spare entry of the browser's history that the page stands on. */
let at = 0;
let standing: ReturnType<typeof setTimeout> | undefined;

/**
 * Lets the browser's back button reach the app: the page stands on spare entries of the history, above its own. They
 * are made at a tap, as browsers pass by entries that came without one, and would leave the app.
 */
function stand(): void {
  const { history } = window;
  clearTimeout(standing);
  if (history.state?.spare === undefined) history.replaceState({ spare: 0 }, '');
  for (at = history.state.spare; at < SPARE; ) history.pushState({ spare: ++at }, '');
}

function step({ state }: PopStateEvent): void {
  const { history } = window;
  const before = at;
  at = state?.spare ?? 0;
  clearTimeout(standing);
  // Without the mark it is another address of this page, and upwards its own way to stand anew.
  if (!state || at >= before) return;
  if (!ask()) history.go(-at || -1);
  // From the last one the next step would leave the app, and a child hammers on the button.
  else standing = setTimeout(() => history.go(SPARE - at), at && QUIET);
}

/**
 * For when a frame is gone that showed pages of its own: they stay in the history, and each would take one press of the
 * back button that reaches nobody. So the page stands above them from then on.
 */
export function standAnew(): void {
  window.history.replaceState({ spare: 0 }, '');
  stand();
}

let installed = false;
function install() {
  if (installed) return;
  installed = true;
  at = window.history.state?.spare ?? 0;
  window.addEventListener('click', stand, true);
  // A swipe leads to another screen, too, and ends without a click. Where it doesn't count as a tap, as on an iPhone, the
  // next tap has to make the entries.
  window.addEventListener('pointerup', () => navigator.userActivation?.isActive && stand(), true);
  window.addEventListener('popstate', step);
  // It would keep the page from being left.
  window.addEventListener('beforeunload', () => clearTimeout(standing));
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
