/** What a browser does otherwise than a phone while somebody writes. */
if (typeof document !== 'undefined') {
  // It opens a field of several lines with the cursor in front of its text. A tap chooses its place afterwards.
  const opened = new WeakSet<EventTarget>();
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLTextAreaElement) || opened.has(target)) return;
    opened.add(target);
    // Text that was chosen before stays chosen.
    if (!target.selectionEnd) target.setSelectionRange(target.value.length, target.value.length);
  });

  // A tap brings a field the focus by a press of the mouse, which falls silent together with Chromium's pointers.
  document.addEventListener('click', ({ target }) => {
    if (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) target.focus();
  });

  // An iPhone zooms in on small letters that are written, and stays so. There this forbids that alone: fingers zoom on.
  if (CSS.supports('-webkit-touch-callout', 'none'))
    document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ',maximum-scale=1';

  // Safari lays the keyboard over the page and pushes its head out of sight. The app takes what is left in sight.
  const view = window.visualViewport;
  const fit = () => {
    // Who zooms in looks around on a page that stays.
    if (!view || view.scale > 1.01) return;
    const { style } = document.getElementById('root')!;
    style.height = `${view.height}px`;
    style.top = `${view.pageTop}px`;
  };
  for (const change of ['resize', 'scroll']) view?.addEventListener(change, fit);
}

export {};
