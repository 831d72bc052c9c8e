import { around } from '#/notes/page/caret';
import type { Doc } from '#/notes/page/doc';
import { makeList, setHeading, toggleQuote } from '#/notes/page/lineEdits';
import type { Surface } from '#/notes/page/surface';
import { dropStart, enter, erase, insertWords, joinAfter, joinBefore } from '#/notes/page/textEdits';

/** Typed at the start of a line, with a blank behind it. */
const SHORTCUTS: [RegExp, (doc: Doc) => Doc][] = [
  [/^[-*•]$/, (doc) => makeList(doc, 'bullet')],
  [/^1[.)]$/, (doc) => makeList(doc, 'number')],
  [/^\[ ?\]$/, (doc) => makeList(doc, 'check')],
  [/^###$/, (doc) => setHeading(doc, 3)],
  [/^##$/, (doc) => setHeading(doc, 2)],
  [/^#$/, (doc) => setHeading(doc, 1)],
  [/^>$/, toggleQuote],
];

const FORMATS: Record<string, string> = {
  formatBold: 'b',
  formatItalic: 'i',
  formatUnderline: 'u',
  formatStrikeThrough: 's',
};

/** Ctrl or, on Apple's keyboards, Cmd. */
const COMMAND = /Mac|iP/.test(navigator.platform) ? 'metaKey' : 'ctrlKey';
const KEYS: Record<string, string> = { b: 'b', i: 'i', u: 'u', z: 'undo', y: 'redo' };

interface Rules {
  /** Something of the text may be different now. */
  changed(): void;
  runTool(key: string): void;
}

/**
 * Typing and deleting within one line is the browser's; everything that reaches over the end of a line is done here,
 * for browsers leave forms behind that no note can hold.
 */
export function followTyping(surface: Surface, { changed, runTool }: Rules): void {
  const { root } = surface;

  function change(event: Event | null, edit: (doc: Doc) => Doc, kind = ''): void {
    event?.preventDefault();
    // Words that are only read can be selected, too, and a browser tells of what is pasted over them.
    if (!root.isContentEditable) return;
    surface.step(kind);
    surface.change(edit);
    changed();
  }
  const write = (event: Event, words: string | null | undefined) => {
    if (words) change(event, (doc) => insertWords(erase(doc), words));
    else event.preventDefault();
  };

  // Here, for not all of them become an input: a browser keeps some for itself, or sees nothing to take back.
  root.addEventListener('keydown', (event) => {
    const tool = KEYS[event.key.toLowerCase()];
    if (!tool || !event[COMMAND] || event.altKey || event.isComposing) return;
    event.preventDefault();
    runTool(tool === 'undo' && event.shiftKey ? 'redo' : tool);
  });

  root.addEventListener('beforeinput', (event) => {
    const type = event.inputType;
    if (type === 'historyUndo' || type === 'historyRedo' || FORMATS[type]) {
      event.preventDefault();
      runTool(FORMATS[type] ?? (type === 'historyUndo' ? 'undo' : 'redo'));
      return;
    }
    if (/^insert(Paragraph|LineBreak)$/.test(type)) {
      change(event, (doc) => enter(erase(doc)));
      return;
    }
    if (/^insertFrom(?!Composition)/.test(type)) {
      write(event, event.dataTransfer?.getData('text/plain') ?? event.data);
      return;
    }
    const at = around(surface);
    if (type.startsWith('delete')) {
      if (!at.collapsed && !at.inOneLine) change(event, erase);
      else if (at.collapsed && /Backward$/.test(type) && !at.before()) change(event, joinBefore);
      else if (at.collapsed && /Forward$/.test(type) && !at.after()) change(event, joinAfter);
      else {
        surface.step('delete');
        if (at.collapsed) surface.dropJoint();
      }
      return;
    }
    if (type === 'insertText' && event.data) {
      // A cell can't hold the sign that ends it.
      if (event.data.includes('|') && at.in('td,th')) write(event, event.data.replace(/\|/g, '/'));
      else if (!at.inOneLine) write(event, event.data);
      else surface.step('type');
      return;
    }
    if (type.startsWith('insert')) surface.step('type');
    else event.preventDefault();
  });

  root.addEventListener('compositionstart', () => {
    if (!around(surface).inOneLine) change(null, erase);
  });

  root.addEventListener('input', (event) => {
    changed();
    const { data, isComposing } = event as InputEvent;
    if (isComposing) return;
    if (!surface.isSound()) surface.change((doc) => doc);
    if (data !== ' ') return;
    const at = around(surface);
    const isPlain = at.line?.nodeName === 'DIV' && !at.in('li,td,th,.bt,.ft,blockquote');
    const typed = at.before().replace(/\u00a0/g, ' ');
    const shortcut = isPlain && SHORTCUTS.find(([sign]) => sign.test(typed.slice(0, -1)));
    if (shortcut && typed.endsWith(' ')) {
      change(null, (doc) => shortcut[1](dropStart(doc, typed.length)));
    }
  });

  // Only the words are taken; their look belongs to where they come from.
  root.addEventListener('paste', (event) => write(event, event.clipboardData?.getData('text/plain')));
  root.addEventListener('drop', (event) => {
    // They stand where they are let go, not in the place of what is selected.
    const at = document.caretRangeFromPoint?.(event.clientX, event.clientY);
    if (at && root.contains(at.startContainer)) {
      document.getSelection()!.collapse(at.startContainer, at.startOffset);
    }
    write(event, event.dataTransfer?.getData('text/plain'));
  });
  root.addEventListener('dragstart', (event) => event.preventDefault());
}
