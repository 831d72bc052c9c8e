import { type Align, BOX_COLORS, type Item } from '#/notes/blocks';
import { type Style, withoutJoints } from '#/notes/inline';
import { type Doc, docOf, type Row, type Runs, rowsOf } from '#/notes/page/doc';

/** Tells the key of the nearest colour; null for none. */
export interface ColorReader {
  highlight(color: string): string | null;
  text(color: string): string | null;
  /** Of a colour that stands in a style: only the palette's own count. */
  styled(color: string): string | null;
}

const BLOCKS = /^(DIV|P|H[1-6]|BLOCKQUOTE|UL|OL|LI|TABLE|TBODY|THEAD|TR|TD|TH|HR)$/;
const isElement = (node: Node): node is HTMLElement => node.nodeType === 1;
const isBlock = (node: Node): node is HTMLElement => isElement(node) && BLOCKS.test(node.tagName);
const isList = (node: Node): node is HTMLElement => isElement(node) && /^[UO]L$/.test(node.tagName);
const holdsBlocks = (element: HTMLElement): boolean =>
  element.querySelector('div,p,h1,h2,h3,h4,h5,h6,blockquote,ul,ol,hr,table') !== null;

/** Asking for a style is slow, and most elements have none. */
const cssOf = (element: HTMLElement): Partial<CSSStyleDeclaration> =>
  element.hasAttribute('style') ? element.style : {};

function alignOf(element: HTMLElement): { align?: Align } {
  const align = cssOf(element).textAlign || element.getAttribute('align');
  return align === 'center' || align === 'right' ? { align } : {};
}

/** What an element adds to the look of the text in it, or takes from it. */
function styleOf(element: HTMLElement, before: Style, colors: ColorReader): Style {
  const style: Style = { ...before };
  const css = cssOf(element);
  const { fontWeight, fontStyle, fontSize = '', backgroundColor, color } = css;
  const line = css.textDecorationLine || css.textDecoration || '';
  const tag = element.tagName;
  if (/^(B|STRONG)$/.test(tag) || fontWeight === 'bold' || Number(fontWeight) >= 600) style.b = true;
  else if (fontWeight) delete style.b;
  if (/^(I|EM)$/.test(tag) || fontStyle === 'italic') style.i = true;
  else if (fontStyle) delete style.i;
  if (tag === 'U' || line.includes('underline')) style.u = true;
  if (/^(S|STRIKE|DEL)$/.test(tag) || line.includes('line-through')) style.s = true;

  const size = Number(element.getAttribute('size'));
  const isBig = size >= 5 || /large|^1\.[3-9]\d*em$/.test(fontSize);
  const isSmall = size === 1 || size === 2 || /small|^0?\.\d+em$/.test(fontSize);
  if (isBig || isSmall || size) {
    delete style.big;
    delete style.sm;
  }
  if (isBig) style.big = true;
  else if (isSmall) style.sm = true;

  const mark = element.dataset.h ?? (backgroundColor && colors.highlight(backgroundColor));
  if (mark) style.h = mark;
  const ink = element.getAttribute('color');
  const key = ink ? colors.text(ink) : color && colors.styled(color);
  if (key) style.c = key;
  else if (ink) delete style.c;
  const address = tag === 'A' && !element.classList.contains('ref') && element.getAttribute('href');
  if (address) style.a = address;
  return style;
}

/** Reads blocks from the page, also from forms that only a browser makes: nothing that shows is left out. */
export function readDom(nodes: Iterable<Node>, colors: ColorReader): Doc {
  /** All text below some nodes; line breaks are line feeds. */
  function inline(list: Iterable<Node>, style: Style, into: Runs): Runs {
    for (const node of list) {
      if (node.nodeType === 3) {
        const t = withoutJoints((node as Text).data).replace(/\u00a0/g, ' ');
        if (t) into.push({ ...style, t });
      } else if (isElement(node)) {
        if (node.tagName === 'BR' || (isBlock(node) && into.length > 0 && !into.at(-1)!.t.endsWith('\n'))) {
          into.push({ t: '\n' });
        }
        inline(node.childNodes, styleOf(node, style, colors), into);
      }
    }
    return into;
  }

  /** Cut at its line feeds; one at the very end only holds the line open. */
  function linesOf(list: Iterable<Node>): Runs[] {
    const lines: Runs[] = [[]];
    for (const run of inline(list, {}, [])) {
      run.t.split('\n').forEach((t, at) => {
        if (at > 0) lines.push([]);
        if (t) lines.at(-1)!.push({ ...run, t });
      });
    }
    if (lines.length > 1 && lines.at(-1)!.length === 0) lines.pop();
    return lines;
  }
  const one = (list: Iterable<Node>): Runs =>
    linesOf(list).flatMap((runs, at) => (at > 0 && runs.length > 0 ? [{ t: ' ' }, ...runs] : runs));

  function items(list: HTMLElement, level: number): Item<Runs>[] {
    const kind = list.tagName === 'OL' ? 'number' : list.classList.contains('check') ? 'open' : 'bullet';
    return [...list.childNodes].flatMap((node): Item<Runs>[] => {
      if (isList(node)) return items(node, level + 1);
      if (!isElement(node)) return node.textContent?.trim() ? [{ kind, level, text: one([node]) }] : [];
      const own = [...node.childNodes].filter((each) => !isList(each));
      const done = kind === 'open' && node.dataset.done !== undefined;
      return [
        { kind: done ? 'done' : kind, level, text: one(own) },
        ...[...node.childNodes].filter(isList).flatMap((each) => items(each, level + 1)),
      ];
    });
  }

  const place = (list: Iterable<Node>): Doc => {
    const doc = blocks(list);
    return doc.length > 0 ? doc : [{ kind: 'line', text: [] }];
  };
  const child = (element: HTMLElement, name: string): HTMLElement | undefined =>
    ([...element.children] as HTMLElement[]).find((each) => each.classList.contains(name));

  function element(node: HTMLElement): Doc {
    const tag = node.tagName;
    const children = [...node.childNodes];
    if (node.classList.contains('cols')) {
      const width = Number(node.dataset.w);
      return [{ kind: 'columns', ...(width && { width }), columns: children.map((each) => place([each])) }];
    }
    if (node.classList.contains('box') || node.classList.contains('fold')) {
      const isBox = node.classList.contains('box');
      const title = child(node, isBox ? 'bt' : 'ft');
      const inner = {
        title: title ? one(title.childNodes) : [],
        blocks: place(children.filter((each) => each !== title)),
      };
      const color = BOX_COLORS.find((each) => node.classList.contains(each)) ?? 'gold';
      const shut = node.classList.contains('shut') && { shut: true };
      return [isBox ? { kind: 'box', color, ...inner } : { kind: 'fold', ...shut, ...inner }];
    }
    if (tag === 'TABLE') {
      const rows = [...(node as HTMLTableElement).rows]
        .map((row) => [...row.cells].map((cell) => one(cell.childNodes)))
        .filter((row) => row.length > 0);
      return rows.length > 0 ? [{ kind: 'table', rows }] : [];
    }
    if (tag === 'HR') return [{ kind: 'divider' }];
    if (isList(node)) {
      const found = items(node, 0);
      return found.length > 0 ? [{ kind: 'list', items: found }] : [];
    }
    if (tag === 'BLOCKQUOTE') {
      // A quotation holds lines only; another block in it stands on its own.
      const quote = (text: Runs): Row => ({ kind: 'quote', level: 0, text });
      return docOf(
        rowsOf(place(children)).map((piece) =>
          piece.kind === 'line' || piece.kind === 'heading' ? quote(piece.text) : piece,
        ),
      );
    }
    if (holdsBlocks(node)) return blocks(children);
    if (/^H[1-6]$/.test(tag)) {
      return [{ kind: 'heading', level: Math.min(3, Number(tag[1])), text: one(children), ...alignOf(node) }];
    }
    return linesOf(children).map((text) => ({ kind: 'line', text, ...alignOf(node) }));
  }

  function blocks(list: Iterable<Node>): Doc {
    const doc: Doc = [];
    let run: Node[] = [];
    const close = () => {
      if (run.length > 0) doc.push(...linesOf(run).map((text): Doc[number] => ({ kind: 'line', text })));
      run = [];
    };
    for (const node of list) {
      if (isBlock(node)) {
        close();
        doc.push(...element(node));
      } else if (isElement(node) || node.textContent?.trim()) run.push(node);
    }
    close();
    return doc;
  }

  // Lists and quotations that touch become one, as they will in the text.
  return docOf(rowsOf(blocks(nodes)));
}
