import { Text, View } from 'react-native';
import { journeyOf, nextChapter } from '#/bible/streak/progress';
import { readByBook, type StreakRecord, TOTAL_CHAPTERS } from '#/bible/streak/record';
import { BOOKS, FIRST_NEW } from '#/core/books';
import { useFaces } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Card, Press } from '#/core/kit';
import { themed } from '#/core/theme';

interface Props {
  record: StreakRecord;
  onOpen(book: number, chapter: number): void;
}

/** How much of the Bible has been read, as figures and as a shelf of its books. */
export function Bookshelf({ record, onOpen }: Props) {
  const styles = useStyles();
  const { bold } = useFaces();
  const { chapters, share, days, testaments } = journeyOf(record);
  const books = readByBook(record);
  const spine = (book: number) => (
    <Spine
      key={book}
      book={book}
      read={books[book]!}
      onPress={() => onOpen(book, nextChapter(record, book))}
    />
  );
  const all = BOOKS.map((_, book) => book);
  return (
    <Card style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Through the whole Bible
      </Text>
      <Text style={[styles.share, bold]}>{share}%</Text>
      <Text style={styles.mute}>{`${chapters} of ${TOTAL_CHAPTERS} chapters · ${days} days read`}</Text>
      {testaments.map(({ name, read, total }) => (
        <View key={name} style={styles.testament}>
          <View style={styles.names}>
            <Text style={styles.name}>{name}</Text>
            <Text style={styles.mute}>{`${read}/${total}`}</Text>
          </View>
          <View style={styles.track}>
            <View style={[styles.bar, { width: `${read > 0 ? Math.max(2, (read / total) * 100) : 0}%` }]} />
          </View>
        </View>
      ))}
      <Text role="heading" style={styles.heading}>
        Your bookshelf
      </Text>
      <Text style={styles.mute}>Each spine fills as you read. Tap one to carry on in that book.</Text>
      <View style={styles.shelf}>{all.slice(0, FIRST_NEW).map(spine)}</View>
      <View style={styles.shelf}>{all.slice(FIRST_NEW).map(spine)}</View>
    </Card>
  );
}

function Spine({ book, read, onPress }: { book: number; read: number; onPress(): void }) {
  const styles = useStyles();
  const { name, chapters } = BOOKS[book]!;
  const percent = (read / chapters) * 100;
  const done = read === chapters;
  return (
    <Press
      aria-label={`${name}, ${Math.round(percent)} percent read`}
      onPress={onPress}
      style={styles.place}
      held={styles.held}
    >
      <View style={[styles.spine, { height: 34 + Math.min(22, chapters / 3) }]}>
        <View style={[styles.fill, { height: `${percent}%` }, done && styles.done]} />
        {done && <Icon name="star" size={11} color="#7A4A00" style={styles.star} />}
      </View>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { paddingHorizontal: 14 },
  heading: { color: colors.ink, fontSize: 17, lineHeight: 23, fontWeight: '800', marginTop: 4 },
  share: { color: colors.accent, fontSize: 42, lineHeight: 50 },
  mute: { color: colors.mute, fontSize: 13.5, lineHeight: 19 },
  testament: { gap: 5, marginTop: 4 },
  names: { flexDirection: 'row', justifyContent: 'space-between', gap: 10 },
  name: { color: colors.ink, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  track: { height: 9, borderRadius: 5, overflow: 'hidden', backgroundColor: colors.line },
  bar: { height: 9, borderRadius: 5, backgroundColor: colors.accent },
  shelf: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', rowGap: 10, marginTop: 6 },
  // Each place brings its piece of the board, so that every row stands on one.
  place: { paddingHorizontal: 2, borderBottomWidth: 4, borderBottomColor: colors.line },
  spine: {
    width: 20,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderTopLeftRadius: 5,
    borderTopRightRadius: 5,
    borderBottomLeftRadius: 2,
    borderBottomRightRadius: 2,
    backgroundColor: colors.line,
  },
  held: { opacity: 0.6 },
  fill: { backgroundColor: '#A35BAE' },
  done: { backgroundColor: colors.gold },
  star: { position: 'absolute', top: 4, alignSelf: 'center' },
}));
