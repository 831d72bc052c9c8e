import { useState } from 'react';
import { ActivityIndicator, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { accentOf, ON_GOLD } from '#/bible/constants';
import { colorOf, live, useMarks } from '#/bible/marks';
import { markKey } from '#/bible/markTypes';
import { toneOf } from '#/bible/reader/looks';
import { ReaderContext, useReader, useReaderState } from '#/bible/reader/reader';
import { chapterName } from '#/bible/reader/references';
import { loadBook, useBible } from '#/bible/text';
import { BookGrid } from '#/bible/widgets/BookGrid';
import { FullPage } from '#/bible/widgets/FullPage';
import { Kicker } from '#/bible/widgets/Kicker';
import { BOOKS } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

/** Book, then chapter, then verse. */
export function BookPicker() {
  const { dark } = useTheme();
  const reader = useReader();
  const { setPanel, open } = reader;
  const current = useReaderState((now) => now.book);
  const [filter, setFilter] = useState('');
  const [book, setBook] = useState<number | null>(null);
  const [chapter, setChapter] = useState<number | null>(null);
  const single = book !== null && BOOKS[book]!.chapters === 1;

  const pickBook = (picked: number) => {
    tick();
    setBook(picked);
    setChapter(BOOKS[picked]!.chapters === 1 ? 0 : null);
  };
  const allBooks = () => {
    setBook(null);
    setChapter(null);
  };
  const title =
    book === null ? 'Choose a book' : chapter === null ? BOOKS[book]!.name : chapterName(book, chapter);
  return (
    <FullPage visible title={title} onClose={() => setPanel(null)}>
      <ReaderContext value={reader}>
        {book === null ? (
          <BookGrid acc={accentOf(dark)} current={current} q={filter} setQ={setFilter} onPick={pickBook} />
        ) : chapter === null ? (
          <Chapters
            book={book}
            onBack={allBooks}
            onPick={(picked) => {
              tick();
              setChapter(picked);
            }}
          />
        ) : (
          <Verses
            book={book}
            chapter={chapter}
            back={single ? 'All books' : 'Chapters'}
            onBack={single ? allBooks : () => setChapter(null)}
            onPick={(verse) => {
              open(book, chapter, verse);
              setPanel(null);
            }}
          />
        )}
      </ReaderContext>
    </FullPage>
  );
}

const Back = ({ text, onPress }: { text: string; onPress(): void }) => {
  const styles = useStyles();
  const { dark } = useTheme();
  return (
    <Press onPress={onPress} style={styles.back}>
      <Icon name="chevron-back" size={18} color={accentOf(dark)} />
      <Text style={[styles.backText, { color: accentOf(dark) }]}>{text}</Text>
    </Press>
  );
};

const MOST_WIDE = 760;
const SIDE = 18;
const GAP = 12;
const SMALLEST = 47;

/** As many numbers in a row as fit, and then as wide as the row has room for. */
function useCell() {
  const room = Math.min(useWindowDimensions().width, MOST_WIDE) - 2 * SIDE;
  const columns = Math.floor((room + GAP) / (SMALLEST + GAP));
  return { width: Math.floor((room + GAP) / columns) - GAP };
}

interface ChaptersProps {
  book: number;
  onBack(): void;
  onPick(chapter: number): void;
}

function Chapters({ book, onBack, onPick }: ChaptersProps) {
  const styles = useStyles();
  const { soft } = useTheme();
  const current = useReaderState((now) => (now.book === book ? now.chapter : null));
  const cell = useCell();
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Back text="All books" onPress={onBack} />
      <View style={styles.cells}>
        {Array.from({ length: BOOKS[book]!.chapters }, (_, i) => (
          <Press
            key={i}
            aria-label={`Chapter ${i + 1}`}
            aria-current={current === i ? 'true' : undefined}
            onPress={() => onPick(i)}
            style={[styles.cell, cell, current === i && styles.current]}
            held={soft.down()}
          >
            <Text style={[styles.number, current === i && { color: ON_GOLD }]}>{i + 1}</Text>
          </Press>
        ))}
      </View>
    </ScrollView>
  );
}

interface VersesProps {
  book: number;
  chapter: number;
  back: string;
  onBack(): void;
  /** Without a verse, the whole chapter. */
  onPick(verse?: number): void;
}

function Verses({ book, chapter, back, onBack, onPick }: VersesProps) {
  const styles = useStyles();
  const { soft, dark } = useTheme();
  const marks = useMarks();
  // The KJV is always at hand, and every version follows its numbering.
  const ready = useBible('KJV', book);
  const verses = loadBook('KJV', book)[chapter] ?? [];
  const cell = useCell();
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Back text={back} onPress={onBack} />
      <Press onPress={() => onPick()} style={styles.whole} held={soft.down()}>
        <Icon name="book" size={19} color={ON_GOLD} />
        <Text style={styles.wholeText}>Read the whole chapter</Text>
      </Press>
      <Kicker acc={accentOf(dark)} text="OR CHOOSE A VERSE" />
      {!ready && <ActivityIndicator color={accentOf(dark)} accessibilityLabel="Loading" />}
      <View style={styles.cells}>
        {verses.map((_, i) => {
          const mark = live(marks[markKey(book, chapter, i + 1)]);
          const colour = colorOf(mark?.color ?? mark?.spans?.[0]?.color);
          return (
            <Press
              key={i}
              aria-label={`Verse ${i + 1}`}
              onPress={() => onPick(i + 1)}
              style={[styles.cell, cell, colour && { backgroundColor: toneOf(colour, dark) }]}
              held={soft.down()}
            >
              <Text style={styles.number}>{i + 1}</Text>
              {(mark?.note || mark?.title || mark?.mark) && <View style={styles.dot} />}
            </Press>
          );
        })}
      </View>
    </ScrollView>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  page: {
    width: '100%',
    maxWidth: MOST_WIDE,
    alignSelf: 'center',
    gap: 14,
    paddingHorizontal: SIDE,
    paddingTop: 4,
    paddingBottom: 40,
  },
  back: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4, minHeight: 40 },
  backText: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  cells: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  cell: {
    height: SMALLEST,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  current: { backgroundColor: GOLD },
  number: { color: colors.ink, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  dot: { position: 'absolute', bottom: 6, width: 5, height: 5, borderRadius: 3, backgroundColor: colors.ink },
  whole: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 54,
    borderRadius: 27,
    backgroundColor: GOLD,
    ...soft.up(4),
  },
  wholeText: { color: ON_GOLD, fontSize: 16, lineHeight: 21, fontWeight: '800' },
}));
