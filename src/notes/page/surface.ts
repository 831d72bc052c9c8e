import { JOINT } from '#/notes/inline';
import { type Doc, docOf, FROM, isRow, readDoc, rowsOf, TO } from '#/notes/page/doc';
import { history, type Place } from '#/notes/page/history';
import { type ColorReader, readDom } from '#/notes/page/readDom';
import { unlink } from '#/notes/page/refs';
import { docHtml, type Palettes } from '#/notes/page/render';

/** Room that is left between the caret and the edge when it is scrolled into sight. */
const ROOM = 10;
const LINES = 'li,h1,h2,h3,td,th,div,p';

/** The line, item, cell or title that holds a node. */
export const lineOf = (node: Node): HTMLElement | null =>
  (node.nodeType === 1 ? (node as HTMLElement) : node.parentElement)?.closest<HTMLElement>(LINES) ?? null;

/** Writes a sign where the browser says the selection is; it also names places between blocks. */
function putSign(node: Node, offset: number, sign: string): void {
  let place = node;
  let at = offset;
  while (place.nodeType === 1 && place.childNodes.length > 0) {
    let next = place.childNodes[at];
    // A divider holds no words: the line behind it is meant.
    while (next?.nodeName === 'HR' && next.nextSibling) next = next.nextSibling as ChildNode;
    const last = place.lastChild!;
    if (next?.nodeName === 'BR' || (!next && /^[BH]R$/.test(last.nodeName))) {
      at = [...place.childNodes].indexOf(next ?? last);
      break;
    }
    place = next ?? last;
    at = next ? 0 : place.nodeType === 3 ? (place as Text).length : place.childNodes.length;
  }
  if (place.nodeType === 3) (place as Text).insertData(at, sign);
  else place.insertBefore(document.createTextNode(sign), place.childNodes[at] ?? null);
}

/** Lists, quotations and tables that touch are one. */
const joins = (node: Node): boolean => /^(UL|OL|BLOCKQUOTE|TABLE)$/.test(node.nodeName);

/** What holds lines, and no words of its own. */
const HOLDERS = '.cols, .col, .box, .fold, .fb, ul, ol, blockquote';

/** Forms that a browser leaves behind and no note has. */
const ODD = [
  ':is(ul, ol) > :not(li, ul, ol)',
  ':is(div, li, h1, h2, h3, th, td, blockquote, ul, ol):empty',
  'blockquote > :not(div)',
  ':is(h1, h2, h3, th, td, .bt, .ft, li) :is(div, p, h1, h2, h3, table, hr)',
  ':is(.cols, .col, .box, .fb) > :is(br, b, i, u, s, font, span, a)',
  'span:not([data-h])',
  ':is(b, i, u, s, font, a, span)[style]:not([data-h])',
].join(',');

/** There is always a line to write on, also below a table. */
function closed(doc: Doc): Doc {
  const last = rowsOf(doc).at(-1);
  return last && (isRow(last) || last.kind === 'line') ? doc : [...doc, { kind: 'line', text: [] }];
}

/** The editable area. What typing within one line doesn't do is done by `change`. */
export function surface(root: HTMLElement, palettes: Palettes, colors: ColorReader) {
  let saved: Range | null = null;
  const selection = (): Selection => document.getSelection()!;
  const holds = (range: Range | null): boolean =>
    range !== null && root.contains(range.startContainer) && root.contains(range.endContainer);

  /** The selection in the area; the last one while something else has the focus. */
  function range(): Range {
    const now = selection().rangeCount > 0 ? selection().getRangeAt(0) : null;
    if (holds(now)) return now!;
    if (holds(saved)) return saved!;
    const end = document.createRange();
    end.selectNodeContents(root);
    end.collapse(false);
    return end;
  }

  function select(next: Range): void {
    saved = next.cloneRange();
    selection().removeAllRanges();
    selection().addRange(next);
  }

  /** Scrolls to a caret that was put somewhere; a browser only does so for what it typed itself. */
  function reveal(at: Range): void {
    if (!at.collapsed) return;
    const caret = at.getClientRects()[0] ?? lineOf(at.startContainer)?.getBoundingClientRect();
    const frame = root.parentElement!;
    const { top, bottom } = frame.getBoundingClientRect();
    if (caret && caret.bottom > bottom) frame.scrollTop += caret.bottom - bottom + ROOM;
    else if (caret && caret.top < top) frame.scrollTop -= top - caret.top + ROOM;
  }

  /** The blocks around the selection: one more on each side, and on to where lists and quotations end. */
  function around(at: Range): ChildNode[] {
    const children = [...root.childNodes];
    const indexOf = (node: Node, offset: number): number =>
      node === root ? offset : children.findIndex((child) => child.contains(node));
    let first = Math.max(0, indexOf(at.startContainer, at.startOffset) - 1);
    let last = Math.min(children.length - 1, indexOf(at.endContainer, at.endOffset) + 1);
    while (first > 0 && joins(children[first]!)) first--;
    while (last < children.length - 1 && joins(children[last]!)) last++;
    return children.slice(first, last + 1);
  }

  /** Turns the signs in freshly drawn nodes back into the selection. */
  function findSigns(nodes: readonly Node[]): void {
    const found = document.createRange();
    let has = false;
    const look = (node: Node): void => {
      if (node.nodeType !== 3) {
        for (const child of [...node.childNodes]) look(child);
        return;
      }
      const text = node as Text;
      for (const sign of [FROM, TO]) {
        const at = text.data.indexOf(sign);
        if (at < 0) continue;
        text.deleteData(at, 1);
        if (!has) found.setStart(text, at);
        found.setEnd(text, at);
        has = true;
      }
      // A line without words needs a line break, or it has no height.
      const line = text.length === 0 && lineOf(text);
      if (line && !line.textContent && !line.querySelector('br')) text.after(document.createElement('br'));
    };
    for (const node of nodes) look(node);
    if (!has) return;
    select(found);
    reveal(found);
  }

  /** Draws a part of the document in the place of some nodes of the area. */
  function draw(nodes: readonly ChildNode[], doc: Doc): void {
    const behind = nodes.at(-1)?.nextSibling ?? null;
    const template = document.createElement('template');
    template.innerHTML = docHtml(behind ? doc : closed(doc), palettes);
    const fresh = [...template.content.childNodes];
    for (const node of nodes) node.remove();
    root.insertBefore(template.content, behind);
    findSigns(fresh);
  }

  const placeNow = (): Place => {
    const { endContainer, endOffset } = range();
    const line = lineOf(endContainer);
    if (!line || line === root) return { line: -1, letters: 0 };
    const before = document.createRange();
    before.setStart(line, 0);
    before.setEnd(endContainer, endOffset);
    return { line: [...root.querySelectorAll(LINES)].indexOf(line), letters: before.toString().length };
  };

  function goTo({ line, letters }: Place): void {
    const place = document.createRange();
    place.selectNodeContents(root.querySelectorAll(LINES)[line] ?? root);
    const walker = document.createTreeWalker(place.startContainer, NodeFilter.SHOW_TEXT);
    let left = letters;
    for (let text = walker.nextNode() as Text | null; text; text = walker.nextNode() as Text | null) {
      if (left <= text.length) {
        place.setStart(text, left);
        break;
      }
      left -= text.length;
    }
    place.collapse(true);
    select(place);
    reveal(place);
  }

  const steps = history(
    () => ({ html: root.innerHTML, place: placeNow() }),
    ({ html, place }) => {
      root.innerHTML = html;
      // The old state may hold the links that only a reader sees.
      unlink(root);
      goTo(place);
    },
  );

  return {
    root,
    range,
    ...steps,

    load(text: string): void {
      root.innerHTML = docHtml(closed(readDoc(text)), palettes);
    },
    read: (nodes: Iterable<Node> = root.childNodes): Doc => readDom(nodes, colors),

    /** Called on every change of the selection. */
    remember(): void {
      const now = selection().rangeCount > 0 ? selection().getRangeAt(0) : null;
      if (holds(now)) saved = now!.cloneRange();
    },
    focus(): void {
      const at = range().cloneRange();
      root.focus({ preventScroll: true });
      select(at);
    },
    /** The sign in front of the caret that holds a look open isn't worth a key. */
    dropJoint(): void {
      const { startContainer: text, startOffset: at } = range();
      if (text.nodeType === 3 && (text as Text).data[at - 1] === JOINT) (text as Text).deleteData(at - 1, 1);
    },
    toEnd(): void {
      const end = document.createRange();
      let last: Node = root;
      while (last.lastChild && last.lastChild.nodeName !== 'BR') last = last.lastChild;
      end.selectNodeContents(last);
      // Behind the line break of an empty line a phone's keyboard writes its first letter twice.
      if (last.lastChild) end.setEndBefore(last.lastChild);
      end.collapse(false);
      select(end);
    },

    /** Whether the browser has left the document as a note can be. */
    isSound: (): boolean =>
      root.querySelector(ODD) === null &&
      [...root.querySelectorAll('.cols')].every((columns) => columns.querySelector('.col')) &&
      // Words typed beside a rule can stand in no line; no selector finds them.
      !(range().startContainer.nodeType === 3 && range().startContainer.parentElement?.matches(HOLDERS)) &&
      [...root.childNodes].every((node) => /^(DIV|H[123R]|[UO]L|TABLE|BLOCKQUOTE)$/.test(node.nodeName)) &&
      root.firstChild !== null,

    /**
     * Changes the document around the selection. Signs among the words say where it begins and ends, and where it
     * goes. `collapse`: only its end counts.
     */
    change(edit: (doc: Doc) => Doc, collapse = false): void {
      const { startContainer, startOffset, endContainer, endOffset, collapsed } = range();
      const near = around(range());
      const [before, behind] = [near[0]?.previousSibling, near.at(-1)?.nextSibling];
      if (collapse || collapsed) putSign(endContainer, endOffset, FROM + TO);
      else {
        putSign(endContainer, endOffset, TO);
        putSign(startContainer, startOffset, FROM);
      }
      // Between two blocks a sign has made a node of its own.
      const nodes: ChildNode[] = [];
      for (
        let node = before ? before.nextSibling : root.firstChild;
        node && node !== behind;
        node = node.nextSibling
      ) {
        nodes.push(node);
      }
      draw(nodes, docOf(rowsOf(edit(readDom(nodes, colors)))));
    },
  };
}

export type Surface = ReturnType<typeof surface>;
