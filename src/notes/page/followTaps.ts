import type { PageMessage } from '#/notes/page/protocol';

interface Rules {
  isEditing(): boolean;
  post(message: PageMessage): void;
  ticking(): void;
  /** A box was ticked: the app hears of it at once. */
  ticked(): void;
}

/** The item whose box, or first line, lies at this height. */
function itemAt(list: HTMLElement, y: number): HTMLElement | undefined {
  return ([...list.children] as HTMLElement[]).find((item) => {
    const { top } = item.getBoundingClientRect();
    const height = Math.max(28, Number.parseFloat(getComputedStyle(item).lineHeight) || 0);
    return item.nodeName === 'LI' && y >= top - 2 && y <= top + height;
  });
}

/** Taps on links, titles of folds and boxes of checklists. */
export function followTaps(root: HTMLElement, { isEditing, post, ticking, ticked }: Rules): void {
  root.addEventListener('click', (event) => {
    const target = event.target as HTMLElement;
    const link = target.closest('a');
    if (link) {
      event.preventDefault();
      if (!isEditing()) {
        const { ref } = link.dataset;
        const url = link.getAttribute('href');
        if (ref !== undefined) post({ type: 'ref', i: Number(ref) });
        else if (url) post({ type: 'link', url });
        return;
      }
    }
    const title = target.closest<HTMLElement>('.ft');
    if (title && (!isEditing() || event.clientX - title.getBoundingClientRect().left <= 36)) {
      title.parentElement!.classList.toggle('shut');
      return;
    }
    const list = target.closest<HTMLElement>('.check');
    const item = list && itemAt(list, event.clientY);
    if (!item || (isEditing() && event.clientX > item.getBoundingClientRect().left + 2)) return;
    ticking();
    if (item.dataset.done === undefined) item.dataset.done = '1';
    else delete item.dataset.done;
    ticked();
  });
}
