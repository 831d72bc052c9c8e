import { type RefObject, useEffect, useRef, useState } from 'react';
import { useGoTo, useWayBack } from '#/core/navigation';
import { useTheme } from '#/core/theme';
import type { Tone } from '#/notes/backgrounds';
import { FORMAT_VERSION } from '#/notes/blocks';
import type { Draft } from '#/notes/draft';
import type { NotePageHandle } from '#/notes/NotePage';
import { tintOf } from '#/notes/note';
import type { PageMessage, PageOptions, ToolKey } from '#/notes/page/protocol';
import { optionsFor, type Reference, referencesOf } from '#/notes/pageOptions';
import { onBackground } from '#/platform/appState';
import { isInField } from '#/platform/focus';
import { openBrowser } from '#/platform/links';

/** The page answers `flush` at once; only one that the phone has ended for want of memory never does. */
const PATIENCE = 2000;
/** Time in which the page gets ready for the caret, or a sheet gets out of its way. */
const SETTLE = 250;

interface Wishes {
  /** It opens ready for writing. */
  writing: boolean;
  /** It opens at its last Bible reference. */
  atEnd: boolean;
  /** Of the picture behind the note. */
  tone: Tone | null;
  onTool(key: ToolKey): void;
}

/** The open note's talk with the page that shows its text: what either of them has changed, the other hears. */
export function useNotePage(draft: Draft, { writing, atEnd, tone, onTool }: Wishes) {
  const look = useTheme();
  const goTo = useGoTo();
  const color = draft.note.use((note) => note.color);
  const page = useRef<NotePageHandle>(null);
  const [editing, setEditing] = useState(writing);
  /** The mode of this moment, for work that ends later. */
  const isEditing = useRef(writing);
  /** Grows when the text was changed outside of the page. */
  const [version, setVersion] = useState(0);
  const refs = useRef<Reference[]>([]);
  /** Where the page stands, and opens when it is made anew: "back" leads to the same lines. */
  const at: RefObject<PageOptions['at']> = useRef(
    useWayBack(() => at.current) ?? (atEnd ? 'last' : undefined),
  );
  /** The page has opened, so it may hold words that it hasn't told yet. */
  const ready = useRef(false);
  /** How the page was made: what it is told before it has opened gets lost. */
  const begun = useRef(writing);
  const waiting = useRef<(() => void)[]>([]);
  useEffect(
    () =>
      onBackground(() => {
        page.current?.call('flush');
        draft.keep();
      }),
    [],
  );
  useEffect(() => page.current?.call('setBackground', '', tone), [tone]);

  const edit = (on: boolean) => {
    setEditing(on);
    isEditing.current = on;
    page.current?.call('setEditable', on);
    if (on) return;
    refs.current = referencesOf(draft.note.get().body);
    page.current?.call(
      'setRefs',
      refs.current.map((each) => each.text),
    );
  };
  const goOn = () => {
    for (const then of waiting.current.splice(0)) then();
  };
  /** Lets the page say first what it hasn't said yet. */
  const afterWriting = (then: () => void) => {
    if (!editing || !ready.current) {
      then();
      return;
    }
    waiting.current.push(then);
    page.current?.call('flush');
    setTimeout(() => waiting.current.includes(then) && goOn(), PATIENCE);
  };
  const redraw = () => setVersion((now) => now + 1);

  const options = () => {
    const note = draft.note.get();
    begun.current = editing;
    ready.current = false;
    refs.current = referencesOf(note.body);
    return { ...optionsFor(note, look, editing, refs.current), at: at.current };
  };
  function onMessage(message: PageMessage) {
    if (message.type === 'change') {
      if (!message.same) draft.update({ body: message.md, fmt: FORMAT_VERSION });
      if (!message.flush) return;
      draft.keep();
      goOn();
    } else if (message.type === 'page') {
      const { paper, font, size } = message;
      draft.update({ paper, font, size });
    } else if (message.type === 'tool') onTool(message.k);
    else if (message.type === 'ref') {
      const found = refs.current[message.i];
      if (found) afterWriting(() => goTo('bible', { ...found.ref }));
    } else if (message.type === 'spot') at.current = message.at;
    else if (message.type === 'link') void openBrowser(message.url);
    else if (message.type === 'ready') {
      ready.current = true;
      if (begun.current !== editing) edit(editing);
      if (tone) page.current?.call('setBackground', '', tone);
      // It may have come late: whoever writes the title by then goes on there.
      if (editing && !draft.note.get().body)
        setTimeout(() => !isInField() && page.current?.call('focus'), SETTLE);
    }
  }

  return {
    editing,
    isEditing: () => isEditing.current,
    edit,
    afterWriting,
    /** After a change of the text outside of the page. */
    redraw,
    /** Adds lines at the caret, or below all others. */
    insert(lines: string) {
      if (editing) {
        setTimeout(() => page.current?.call('insertMd', lines.trimEnd()), SETTLE);
        return;
      }
      const { body } = draft.note.get();
      draft.replace(`${body}${body && !body.endsWith('\n') ? '\n' : ''}${lines}`);
      redraw();
    },
    /** What `NotePage` takes. */
    props: {
      ref: page,
      version: `${version} ${look.theme} ${tintOf(color, look.dark)}`,
      options,
      onMessage,
    },
  };
}
