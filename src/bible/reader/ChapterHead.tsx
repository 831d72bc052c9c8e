import { memo, useMemo } from 'react';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { type ChapterPlace, minutesToRead } from '#/bible/reader/steps';
import { useLater, useReadToday } from '#/bible/reader/work';
import { ChapterHero } from '#/bible/widgets/ChapterHero';
import { ChapterStrip } from '#/bible/widgets/ChapterStrip';
import { BOOKS, FIRST_NEW } from '#/core/books';

/** What stands above the first verse in both views. */
export const ChapterHead = memo(function ChapterHead({ verses }: { verses: readonly string[] }) {
  const reader = useReader();
  const { put, setPanel } = reader;
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const mode = useReaderState((now) => now.mode);
  const version = useReaderState((now) => now.version);
  const place = useMemo(() => ({ book, chapter }), [book, chapter]);
  const readNow = useReadToday(reader);
  return (
    <>
      <ChapterHero
        b={book}
        c={chapter}
        count={verses.filter(Boolean).length}
        minutes={minutesToRead(verses)}
        mode={mode}
        isOT={book < FIRST_NEW}
        version={version}
        readNow={readNow}
        onBadge={() => setPanel(mode === 'text' ? 'versions' : 'about')}
        onSpeak={() => put({ finding: true })}
      />
      <Strip place={useLater(place)} />
    </>
  );
});

/** The numbers of all chapters: a long row, which is drawn right after the text of a new chapter. */
const Strip = memo(function Strip({ place: { book, chapter } }: { place: ChapterPlace }) {
  const { open } = useReader();
  return (
    <ChapterStrip count={BOOKS[book]!.chapters} current={chapter} onPick={(picked) => open(book, picked)} />
  );
});
