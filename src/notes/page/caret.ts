import { withoutJoints } from '#/notes/inline';
import { lineOf, type Surface } from '#/notes/page/surface';

/** What stands around the caret, for the marks of the toolbar and the rules of typing. */
export function around(surface: Surface) {
  const { startContainer, startOffset, endContainer, endOffset, collapsed } = surface.range();
  const at =
    startContainer.nodeType === 1
      ? (startContainer.childNodes[startOffset] ?? startContainer)
      : startContainer;
  const element = at.nodeType === 1 ? (at as HTMLElement) : at.parentElement!;
  const line = lineOf(startContainer === surface.root ? at : startContainer);
  const part = (toEnd: boolean): string => {
    const range = document.createRange();
    range.selectNodeContents(line!);
    if (toEnd) range.setStart(endContainer, endOffset);
    else range.setEnd(startContainer, startOffset);
    // A list below an item is no part of its words.
    const copy = range.cloneContents();
    for (const list of copy.querySelectorAll('ul,ol')) list.remove();
    return withoutJoints(copy.textContent ?? '');
  };
  return {
    line,
    collapsed,
    inOneLine: line !== null && line !== surface.root && lineOf(endContainer) === line,
    /** The nearest such element inside the editable area. */
    in(selector: string): HTMLElement | null {
      const found = element.closest<HTMLElement>(selector);
      return found && found !== surface.root && surface.root.contains(found) ? found : null;
    },
    before: () => (line && line !== surface.root ? part(false) : ''),
    after: () => (line && line !== surface.root ? part(true) : ''),
  };
}
