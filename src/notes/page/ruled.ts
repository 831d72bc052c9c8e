/** Blocks that may be higher than whole lines. */
const UNEVEN = 'h1,hr,table,.cols,.box,.fold';

/** Keeps the words on the lines of ruled paper: room below such blocks brings the next line back into step. */
export function keepOnLines(root: HTMLElement, isRuled: () => boolean): () => void {
  function settle(): void {
    const blocks = ([...root.children] as HTMLElement[]).filter((block) => block.matches(UNEVEN));
    for (const block of blocks) if (block.style.marginBottom) block.style.marginBottom = '';
    if (!isRuled()) return;
    const line = Number.parseFloat(getComputedStyle(root).lineHeight);
    const { top } = root.getBoundingClientRect();
    const found = blocks.map((block) => {
      const next = block.nextElementSibling;
      return next && !next.matches(UNEVEN)
        ? { block, at: next.getBoundingClientRect().top - top, own: getComputedStyle(block).marginBottom }
        : null;
    });
    let added = 0;
    for (const each of found) {
      if (!each) continue;
      const over = (each.at + added) % line;
      // A hair's breadth is the browser's own rounding.
      if (over < 0.5 || line - over < 0.5) continue;
      each.block.style.marginBottom = `${Number.parseFloat(each.own) + line - over}px`;
      added += line - over;
    }
  }
  new ResizeObserver(settle).observe(root);
  return settle;
}
