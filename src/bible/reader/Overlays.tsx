import { memo } from 'react';
import { ScrollView } from 'react-native';
import { accentOf } from '#/bible/constants';
import { useMarks } from '#/bible/marks';
import { BookPicker } from '#/bible/reader/BookPicker';
import { ChapterNotesSheet, OfferSheet } from '#/bible/reader/NotebookSheets';
import { NoteSheet } from '#/bible/reader/NoteSheet';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { verseName } from '#/bible/reader/references';
import { SizeSheet } from '#/bible/reader/SizeSheet';
import { AboutSheet, VersionsSheet } from '#/bible/reader/VersionSheets';
import { Celebrate } from '#/bible/streak/Celebrate';
import { StreakPage } from '#/bible/streak/StreakPage';
import { SpeakFind } from '#/bible/voice/SpeakFind';
import { ColorWheel } from '#/bible/widgets/ColorWheel';
import { FullPage } from '#/bible/widgets/FullPage';
import { RefSheet } from '#/bible/widgets/RefSheet';
import { SavedList } from '#/bible/widgets/SavedList';
import { Search } from '#/bible/widgets/Search';
import { VerseEditor } from '#/bible/widgets/VerseEditor';
import { WordSheet } from '#/bible/widgets/WordSheet';
import { useTheme } from '#/core/theme';

/** Everything that opens over the text. */
export const Overlays = memo(function Overlays() {
  const { dark } = useTheme();
  const { put, setMode, open, saveEdit } = useReader();
  const accent = accentOf(dark);
  const version = useReaderState((now) => now.version);
  const finding = useReaderState((now) => now.finding);
  const editor = useReaderState((now) => now.editor);
  const word = useReaderState((now) => now.word);
  const credit = useReaderState((now) => now.credit);
  return (
    <>
      <Linked />
      <SpeakFind
        visible={finding}
        version={version}
        onClose={() => put({ finding: false })}
        onPick={({ b, c, v, end }) => {
          put({ finding: false });
          setMode('text');
          open(b, c - 1, v, end ?? v);
        }}
      />
      <Wheel />
      <VerseEditor editor={editor} acc={accent} onClose={() => put({ editor: null })} onSave={saveEdit} />
      <NoteSheet />
      <OfferSheet />
      <ChapterNotesSheet />
      <WordSheet word={word} acc={accent} onClose={() => put({ word: null })} />
      <SizeSheet />
      <VersionsSheet />
      <AboutSheet />
      <Pages />
      {/* A chapter counts by itself after a while: whoever writes or speaks just then isn't broken off. */}
      <Celebrate event={editor || finding ? null : credit} onClose={() => put({ credit: null })} />
    </>
  );
});

function Linked() {
  const { dark } = useTheme();
  const { put } = useReader();
  const linked = useReaderState((now) => now.linked);
  const version = useReaderState((now) => now.version);
  const from = useReaderState(({ book, chapter }) => verseName(book, chapter, linked?.from ?? 1));
  return (
    <RefSheet
      pop={linked}
      version={version}
      acc={accentOf(dark)}
      dark={dark}
      from={from}
      onStep={(i) => linked && put({ linked: { ...linked, i } })}
      onClose={() => put({ linked: null })}
    />
  );
}

function Wheel() {
  const { put, paint, paintWords } = useReader();
  const wheel = useReaderState((now) => now.wheel);
  const underline = useReaderState((now) => now.underline);
  return (
    <ColorWheel
      visible={wheel !== null}
      underline={underline}
      onClose={() => put({ wheel: null })}
      onPick={(colour) => {
        put({ wheel: null });
        if (wheel === 'words') paintWords(colour);
        else paint(colour);
      }}
    />
  );
}

function Pages() {
  const { dark } = useTheme();
  const { setPanel, setMode, open } = useReader();
  const panel = useReaderState((now) => now.panel);
  const version = useReaderState((now) => now.version);
  const book = useReaderState((now) => now.book);
  const marks = useMarks();
  const accent = accentOf(dark);
  const close = () => setPanel(null);
  const go = (toBook: number, chapter: number, verse?: number) => {
    open(toBook, chapter, verse);
    close();
  };
  return (
    <>
      {panel === 'book' && <BookPicker />}
      <FullPage visible={panel === 'search'} title="Search the Bible" onClose={close}>
        <Search
          acc={accent}
          version={version}
          current={book}
          onGo={(...place) => {
            setMode('text');
            go(...place);
          }}
        />
      </FullPage>
      <FullPage visible={panel === 'saved'} title="My verses" onClose={close}>
        <SavedList saved={marks} version={version} dark={dark} acc={accent} onGo={go} />
      </FullPage>
      <FullPage visible={panel === 'streak'} title="Bible streak" onClose={close}>
        <ScrollView>
          <StreakPage onOpen={go} />
        </ScrollView>
      </FullPage>
    </>
  );
}
