import { LinearGradient } from 'expo-linear-gradient';
import { useMemo, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { SERIF } from '#/bible/constants';
import { bookRows, isFilter, type Testament, testamentOf } from '#/bible/widgets/bookList';
import { Kicker } from '#/bible/widgets/Kicker';
import { BOOKS } from '#/core/books';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { SearchBox } from '#/core/SearchBox';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

const TESTAMENTS: Record<Testament, { name: string; books: string; icon: IconName }> = {
  ot: { name: 'Old Testament', books: '39 books', icon: 'book' },
  nt: { name: 'New Testament', books: '27 books', icon: 'book-outline' },
};

interface Props {
  acc: string;
  /** The open book, counted from 0. */
  current: number;
  q: string;
  setQ(q: string): void;
  onPick(book: number): void;
}

/** All books to choose from, by testament or by a part of their names. */
export function BookGrid({ acc, current, q, setQ, onPick }: Props) {
  const styles = useStyles();
  const { soft } = useTheme();
  const [tab, setTab] = useState(testamentOf(current));
  const filtering = isFilter(q);
  const rows = useMemo(() => bookRows(q, tab), [q, tab]);
  return (
    <View style={styles.page}>
      <View style={styles.top}>
        <SearchBox label="Find a book" placeholder="Find a book, e.g. Psalms" value={q} onChangeText={setQ} />
        {!filtering && (
          <View role="tablist" style={styles.tabs}>
            <Tab testament="ot" on={tab === 'ot'} onPress={setTab} />
            <Tab testament="nt" on={tab === 'nt'} onPress={setTab} />
          </View>
        )}
      </View>
      <ScrollView
        // Another list begins at its top.
        key={filtering ? 'found' : tab}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.grid}
      >
        {rows.map((row) => {
          if (row.kind === 'testament') return <Heading key={row.testament} testament={row.testament} />;
          if (row.kind === 'section') {
            return <Kicker text={row.name} key={row.name} acc={acc} style={styles.section} />;
          }
          const { name, chapters } = BOOKS[row.book]!;
          const open = row.book === current;
          return (
            <Press
              key={row.book}
              aria-label={`${name}, ${chapters} chapters`}
              aria-current={open ? 'true' : undefined}
              onPress={() => onPick(row.book)}
              style={[styles.cell, open && styles.open]}
              held={soft.down()}
            >
              <FitText style={[styles.name, open && { color: acc }]}>{name}</FitText>
              <Text style={styles.chapters}>{`${chapters} ch.`}</Text>
            </Press>
          );
        })}
        {rows.length === 0 && <Text style={styles.none}>No book with that name.</Text>}
      </ScrollView>
    </View>
  );
}

const Plum = () => {
  const styles = useStyles();
  return (
    <LinearGradient
      colors={['#5B1260', '#3A0A3E', '#22042A']}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={styles.plum}
    />
  );
};

function Tab({
  testament,
  on,
  onPress,
}: {
  testament: Testament;
  on: boolean;
  onPress(testament: Testament): void;
}) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { name, books, icon } = TESTAMENTS[testament];
  return (
    <Press role="tab" aria-selected={on} onPress={() => onPress(testament)} style={styles.tab}>
      {on && <Plum />}
      <Icon name={icon} size={20} color={on ? GOLD : colors.mute} />
      <View style={styles.tabNames}>
        <FitText style={[styles.tabName, on && { color: GOLD }]}>{name}</FitText>
        <Text style={[styles.tabBooks, on && styles.onPlum]}>{books}</Text>
      </View>
    </Press>
  );
}

function Heading({ testament }: { testament: Testament }) {
  const styles = useStyles();
  const { name, books } = TESTAMENTS[testament];
  return (
    <View role="heading" style={styles.heading}>
      <Plum />
      <Icon name="book" size={18} color={GOLD} />
      <Text style={[styles.tabName, styles.headingName]}>{name}</Text>
      <Text style={[styles.tabBooks, styles.onPlum]}>{books}</Text>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  page: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center' },
  top: { gap: 14, paddingHorizontal: 18, paddingTop: 6, paddingBottom: 10 },
  tabs: { flexDirection: 'row', gap: 12 },
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    minHeight: 60,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  plum: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, borderRadius: 18 },
  tabNames: { flex: 1, minWidth: 0 },
  tabName: { color: colors.ink, fontSize: 14.5, lineHeight: 20, fontWeight: '800' },
  tabBooks: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  onPlum: { color: 'rgba(255,255,255,0.75)' },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: 12,
    paddingHorizontal: 18,
    paddingTop: 6,
    paddingBottom: 32,
  },
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    width: '100%',
    minHeight: 48,
    marginTop: 8,
    paddingHorizontal: 16,
    borderRadius: 18,
  },
  headingName: { flex: 1, color: colors.gold },
  section: { width: '100%', marginTop: 10, marginLeft: 4 },
  cell: {
    width: '48.2%',
    paddingHorizontal: 13,
    paddingVertical: 12,
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  open: { backgroundColor: colors.bg, ...soft.down() },
  name: { color: colors.ink, fontFamily: SERIF, fontSize: 16.5, lineHeight: 24, fontWeight: '700' },
  chapters: { color: colors.mute, fontSize: size.small, lineHeight: 17 },
  none: { width: '100%', paddingVertical: 40, color: colors.mute, fontSize: size.body, textAlign: 'center' },
}));
