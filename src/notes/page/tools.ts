import { BOX_COLORS, type BoxColor } from '#/notes/blocks';
import { around } from '#/notes/page/caret';
import { caret, type Doc, line, readDoc } from '#/notes/page/doc';
import { makeList, setAlign, setHeading, shift, toggleQuote } from '#/notes/page/lineEdits';
import type { PageOptions, PageSettings, ToolKey } from '#/notes/page/protocol';
import { clearStyle, onWord, setColor, setLink, setSize, toggleMark } from '#/notes/page/styleEdits';
import type { Surface } from '#/notes/page/surface';
import { addColumn, addRow, removeColumn, removeRow } from '#/notes/page/tableEdits';
import { insertBlocks, insertWords } from '#/notes/page/textEdits';

export const BOX_TITLES: Record<BoxColor, string> = {
  gold: 'Key point',
  green: 'Prayer',
  blue: 'Note',
  pink: 'Remember',
  violet: 'Revelation',
};

const columns = (count: number, width?: number): Doc => [
  {
    kind: 'columns',
    ...(width && { width }),
    columns: Array.from({ length: count }, (_, at) => [line(at ? [] : caret())]),
  },
];
const table = (across: number, down: number): Doc => [
  {
    kind: 'table',
    rows: Array.from({ length: down }, (_, row) =>
      Array.from({ length: across }, (_, column) => (row || column ? [] : caret())),
    ),
  },
];
const box = (color: BoxColor): Doc => [
  { kind: 'box', color, title: [{ t: BOX_TITLES[color] }], blocks: [line(caret())] },
];
const fold = (): Doc => [{ kind: 'fold', title: [{ t: 'Tap to open' }], blocks: [line(caret())] }];

const today = (): string => {
  const now = new Date();
  const date = now.toLocaleDateString('en-GB', {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    year: 'numeric',
  });
  return `${date}, ${now.toLocaleTimeString('en-GB', { hour: '2-digit', minute: '2-digit' })} `;
};

interface Host {
  surface: Surface;
  options: PageOptions;
  settings(): PageSettings;
  setSettings(change: Partial<PageSettings>): void;
  /** Hands a tool over to the app. */
  ask(tool: ToolKey): void;
  changed(): void;
}

const MARKS = { b: 'bold', i: 'italic', u: 'underline', s: 'strikeThrough' } as const;
/** Words that are drawn bold anyway take no bold. */
const HEAVY = 'h1,h2,h3,th,.bt,.ft';

/** What every tool does to the document. A tool with a colon has a choice behind it. */
export function toolRunner(host: Host): (key: string) => void {
  const { surface, settings, setSettings } = host;
  const edit =
    (change: (doc: Doc) => Doc, collapse = false) =>
    () => {
      surface.focus();
      surface.step('');
      surface.change(change, collapse);
      host.changed();
    };
  const editWord = (change: (doc: Doc) => Doc) => edit((doc) => onWord(doc, change));
  const insert = (blocks: () => Doc) => edit((doc) => insertBlocks(doc, blocks()), true);

  const inItem = (change: () => void) => () => {
    if (around(surface).in('li')) change();
  };
  const inCell = (change: () => void) => () => {
    if (around(surface).in('td,th')) change();
  };
  const step = (run: () => boolean) => () => {
    surface.focus();
    if (run()) host.changed();
  };

  const fixed: Record<string, () => void> = {
    b: () => {
      if (!around(surface).in(HEAVY)) edit((doc) => toggleMark(doc, 'b'))();
    },
    i: edit((doc) => toggleMark(doc, 'i')),
    u: edit((doc) => toggleMark(doc, 'u')),
    s: edit((doc) => toggleMark(doc, 's')),
    big: editWord((doc) => setSize(doc, 'big')),
    small: editWord((doc) => setSize(doc, 'sm')),
    al: edit((doc) => setAlign(doc)),
    ac: edit((doc) => setAlign(doc, 'center')),
    ar: edit((doc) => setAlign(doc, 'right')),
    clear: editWord(clearStyle),
    undo: step(surface.undo),
    redo: step(surface.redo),
    ul: edit((doc) => makeList(doc, 'bullet')),
    ol: edit((doc) => makeList(doc, 'number')),
    check: edit((doc) => makeList(doc, 'check')),
    outdent: inItem(edit((doc) => shift(doc, -1))),
    indent: inItem(edit((doc) => shift(doc, 1))),
    quote: edit(toggleQuote),
    fold: insert(fold),
    rowp: inCell(edit(addRow, true)),
    colp: inCell(edit(addColumn, true)),
    rowx: inCell(edit(removeRow, true)),
    colx: inCell(edit(removeColumn, true)),
    hr: insert(() => [{ kind: 'divider' }]),
    date: edit((doc) => insertWords(doc, today()), true),
    'sz-': () => setSettings({ size: Math.max(-2, settings().size - 1) }),
    'sz+': () => setSettings({ size: Math.min(5, settings().size + 1) }),
  };
  for (const key of ['verse', 'img', 'cam', 'mic', 'bg'] as const) fixed[key] = () => host.ask(key);

  const chosen: Record<string, (value: string) => void> = {
    p: (paper) => setSettings({ paper }),
    f: (font) => setSettings({ font }),
    style: (level) => edit((doc) => setHeading(doc, Number(level)))(),
    hl: (key) => editWord((doc) => setColor(doc, 'h', key || null))(),
    color: (key) => editWord((doc) => setColor(doc, 'c', key || null))(),
    cols: (count) => insert(() => (count === 'margin' ? columns(2, 30) : columns(Number(count))))(),
    box: (color) => insert(() => box(BOX_COLORS.find((each) => each === color) ?? 'gold'))(),
    table: (size) => {
      const [across = 2, down = 3] = size.split('x').map(Number);
      insert(() => table(across, down))();
    },
    link(typed) {
      const address = typed.trim();
      if (!address) return;
      edit((doc) => setLink(doc, /^https?:\/\//i.test(address) ? address : `https://${address}`))();
    },
    md: (text) => insert(() => readDoc(text))(),
  };

  return (key) => {
    // "Undo" also reaches a page that is only read.
    if (!surface.root.isContentEditable) return;
    const [name = '', ...rest] = key.split(':');
    if (rest.length > 0) chosen[name]?.(rest.join(':'));
    else fixed[name]?.();
  };
}

/** The tools that are "on" where the caret is. */
export function activeTools(surface: Surface): Set<string> {
  const at = around(surface);
  const on = new Set<string>();
  const heading = at.in('h1,h2,h3');
  if (heading) on.add('style').add(`style:${heading.nodeName[1]}`);
  else on.add('style:0');
  for (const [key, command] of Object.entries(MARKS)) {
    if (document.queryCommandState(command) && !(key === 'b' && at.in(HEAVY))) on.add(key);
  }
  const places: [string, string][] = [
    ['color', 'font[color]'],
    ['hl', '[data-h]'],
    ['big', 'font[size="6"],font[size="5"]'],
    ['small', 'font[size="1"],font[size="2"]'],
    ['ol', 'ol'],
    ['check', 'ul.check'],
    ['quote', 'blockquote'],
    ['cols', '.cols'],
    ['box', '.box'],
    ['fold', '.fold'],
    ['table', 'td,th'],
  ];
  for (const [key, selector] of places) if (at.in(selector)) on.add(key);
  const list = at.in('ul,ol');
  if (list?.nodeName === 'UL' && !list.classList.contains('check')) on.add('ul');
  const align = at.line?.style.textAlign;
  if (align === 'center') on.add('ac');
  if (align === 'right') on.add('ar');
  return on;
}
