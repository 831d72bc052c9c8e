import { notesForChapter } from '#/bible/citing';
import {
  chapterName,
  passageOf,
  questionAbout,
  quoted,
  sharedText,
  verseName,
} from '#/bible/reader/references';
import { changes, NOTHING_CHOSEN, type ReaderState } from '#/bible/reader/state';
import { BOOKS } from '#/core/books';
import type { GoTo } from '#/core/navigation';
import type { Store } from '#/core/store';
import { copyText } from '#/platform/clipboard';
import { shareText } from '#/platform/share';

const TOAST = 1800;

/** Verses on their way out of the reader: clipboard, share sheet, notebook, assistant. */
export function createSharing(
  state: Store<ReaderState>,
  chapterText: () => readonly string[],
  wordsText: () => string,
  goTo: GoTo,
) {
  const put = changes(state);

  const passage = () => {
    const { book, chapter, selection, version } = state.get();
    return { ...passageOf(chapterText(), book, chapter, selection), version };
  };
  const chosenWords = () => {
    const { book, chapter, words, version } = state.get();
    return { body: wordsText(), ref: verseName(book, chapter, words?.n ?? 1), version };
  };
  type Words = { body: string; ref: string; version: string };

  function copy({ body, ref, version }: Words): void {
    copyText(quoted(body, ref, version));
    put({ ...NOTHING_CHOSEN, toast: 'Copied' });
    setTimeout(() => put({ toast: '' }), TOAST);
  }
  function share({ body, ref, version }: Words): void {
    shareText(sharedText(body, ref, version));
    put(NOTHING_CHOSEN);
  }

  return {
    copy: () => copy(passage()),
    share: () => share(passage()),
    copyWords: () => copy(chosenWords()),
    shareWords: () => share(chosenWords()),

    toNotebook(): void {
      const { body, ref, version } = passage();
      put({ ...NOTHING_CHOSEN, offer: { verse: quoted(body, ref, version), title: ref } });
    },
    offerChapter(): void {
      const { book, chapter, version } = state.get();
      const title = chapterName(book, chapter);
      put({ panel: null, offer: { verse: `${title} (${version})`, title } });
    },
    /** Reads again which notes cite the open chapter. */
    readNotes(): void {
      const { book, chapter } = state.get();
      notesForChapter(BOOKS[book]!.name, chapter + 1).then(
        (notes) => {
          const now = state.get();
          if (now.book === book && now.chapter === chapter) put({ notes });
        },
        () => {},
      );
    },
    /** Opens the notebook: at a note, at a new one, or at its list. */
    openNotebook(target?: { openId?: string; verse?: string; title?: string }): void {
      put({ ...NOTHING_CHOSEN, panel: null, offer: null });
      goTo('notes', target);
    },
    askAI(): void {
      const { body, ref, version } = passage();
      put(NOTHING_CHOSEN);
      goTo('ask', { ask: questionAbout(body, ref, version) });
    },
  };
}
