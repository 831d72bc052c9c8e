import { memo, useCallback, useMemo, useRef, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { SERIF } from '#/bible/constants';
import { verseText } from '#/bible/library';
import { colorOf } from '#/bible/marks';
import type { LiveMark, Marks } from '#/bible/markTypes';
import { pieceStyle, toneOf } from '#/bible/reader/looks';
import { joinPieces, pieceList } from '#/bible/reader/versePieces';
import { loadBook, useBible } from '#/bible/text';
import { Chip } from '#/bible/widgets/Chip';
import { SideRow } from '#/bible/widgets/SideRow';
import {
  coloursIn,
  deepInk,
  passes,
  type SavedFilter,
  type SavedVerse,
  savedVerses,
} from '#/bible/widgets/savedVerses';
import { BOOKS } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

interface Props {
  saved: Marks;
  version: string;
  dark: boolean;
  acc: string;
  /** Book and chapter counted from 0, the verse from 1. */
  onGo(book: number, chapter: number, verse: number): void;
}

/** Every verse that the member has marked. */
export function SavedList({ saved, version, dark, acc, onGo }: Props) {
  const styles = useStyles();
  const [filter, setFilter] = useState<SavedFilter>('all');
  const verses = useMemo(() => savedVerses(saved), [saved]);
  const shown = useMemo(() => verses.filter((verse) => passes(verse, filter)), [verses, filter]);
  // Texts fill in as their books arrive.
  useBible(version);
  const newest = useRef(onGo);
  newest.current = onGo;
  const go = useCallback(({ b, c, v }: SavedVerse) => newest.current(b, c, v), []);
  return (
    <FlatList
      data={shown}
      renderItem={({ item }) => (
        <Saved
          verse={item}
          text={verseText(loadBook(version, item.b)[item.c], { verse: item.v, verseEnd: lastOf(item) })}
          dark={dark}
          acc={acc}
          onGo={go}
        />
      )}
      keyExtractor={({ key }) => key}
      ListHeaderComponent={<Filters verses={verses} filter={filter} onPick={setFilter} />}
      ListEmptyComponent={
        <View style={styles.empty}>
          <Icon name="color-palette-outline" size={40} color={acc} />
          <Text style={styles.invitation}>
            Tap any verse while reading to highlight it in a colour, underline it, give it a tag or a note.
            Everything is kept here, forever.
          </Text>
        </View>
      }
      initialNumToRender={8}
      maxToRenderPerBatch={8}
      windowSize={7}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.list}
    />
  );
}

/** The last verse of a marked range. */
const lastOf = ({ v, mark: { to } }: SavedVerse): number | undefined => (to && to > v ? to : undefined);

interface FiltersProps {
  verses: readonly SavedVerse[];
  filter: SavedFilter;
  onPick(filter: SavedFilter): void;
}

function Filters({ verses, filter, onPick }: FiltersProps) {
  const styles = useStyles();
  const pick = (key: SavedFilter) => () => {
    tick();
    onPick(key);
  };
  const names: [SavedFilter, string][] = [
    ['all', `All ${verses.length}`],
    ['notes', 'Notes & tags'],
    ['marks', 'Bookmarks'],
  ];
  if (verses.some(({ mark }) => mark.fire)) names.push(['fire', '🔥 On fire']);
  return (
    <SideRow style={styles.filters} contentContainerStyle={styles.chips}>
      {names.map(([key, name]) => (
        <Chip key={key} on={key === filter} onPress={pick(key)}>
          {name}
        </Chip>
      ))}
      {coloursIn(verses).map(({ colour: { key, name, ink }, count }) => (
        <Chip key={key} on={key === filter} onPress={pick(key)} label={name} ring={ink}>
          <View style={[styles.dot, { backgroundColor: ink }]} />
          <Text style={styles.dotCount}>{count}</Text>
        </Chip>
      ))}
    </SideRow>
  );
}

interface SavedProps {
  verse: SavedVerse;
  text: string;
  dark: boolean;
  acc: string;
  onGo(verse: SavedVerse): void;
}

const Saved = memo(function Saved({ verse, text, dark, acc, onGo }: SavedProps) {
  const styles = useStyles();
  const { soft } = useTheme();
  const { b, c, v, mark } = verse;
  const colour = colorOf(mark.color);
  const lined = colour !== undefined && mark.style === 'line';
  const last = lastOf(verse);
  const ink = colour?.ink ?? GOLD;
  const refColor = colour ? (dark ? '#FFFFFF' : deepInk(colour.ink)) : acc;
  return (
    <Press onPress={() => onGo(verse)} style={styles.card} held={soft.down()}>
      {colour && !lined && <View style={[styles.tint, { backgroundColor: toneOf(colour, dark) }]} />}
      {lined && <View style={[styles.edge, { backgroundColor: colour.ink }]} />}
      <View style={styles.head}>
        <Text style={[styles.ref, { color: refColor }]}>
          {`${BOOKS[b]?.name} ${c + 1}:${v}${last ? `–${last}` : ''}`}
        </Text>
        {mark.note && <Icon name="chatbubble-ellipses" size={15} color={refColor} />}
        {mark.mark && <Icon name="bookmark" size={15} color={refColor} />}
        {mark.fire && <Icon name="flame" size={16} color="#FF7A1A" />}
      </View>
      {mark.title && (
        <View style={[styles.tag, { borderColor: `${ink}88`, backgroundColor: `${ink}26` }]}>
          <Icon name="pricetag" size={12} color={refColor} />
          <Text numberOfLines={1} style={styles.tagText}>
            {mark.title}
          </Text>
        </View>
      )}
      {text !== '' && (
        <Text
          numberOfLines={4}
          style={[styles.text, lined && { textDecorationLine: 'underline', textDecorationColor: colour.ink }]}
        >
          {colour || !mark.spans?.length ? text : <Painted text={text} mark={mark} />}
        </Text>
      )}
      {mark.note && (
        <View style={[styles.note, { borderLeftColor: ink }]}>
          <Text numberOfLines={4} style={styles.noteText}>
            {mark.note}
          </Text>
        </View>
      )}
    </Press>
  );
});

/** A text whose words were coloured one by one. */
function Painted({ text, mark }: { text: string; mark: LiveMark }) {
  const { dark } = useTheme();
  return joinPieces(pieceList(text, mark.spans), false).map((piece) => (
    <Text key={piece.a} style={pieceStyle(piece, undefined, false, { size: 16, accent: GOLD, dark })}>
      {piece.text}
    </Text>
  ));
}

const useStyles = themed(({ colors, soft }) => ({
  list: {
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    gap: 12,
    paddingHorizontal: 18,
    paddingBottom: 32,
  },
  filters: { marginHorizontal: -18 },
  chips: { gap: 10, paddingHorizontal: 18, paddingTop: 6, paddingBottom: 10 },
  dot: { width: 16, height: 16, borderRadius: 8 },
  dotCount: { color: colors.mute, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  empty: { alignItems: 'center', gap: 16, paddingHorizontal: 26, paddingVertical: 56 },
  invitation: { maxWidth: 380, color: colors.mute, fontSize: size.body, lineHeight: 23, textAlign: 'center' },
  card: {
    gap: 8,
    padding: 15,
    overflow: 'hidden',
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  tint: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, borderRadius: 16 },
  edge: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  ref: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '800' },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    maxWidth: '100%',
    paddingHorizontal: 11,
    paddingVertical: 4,
    borderWidth: 1,
    borderRadius: 999,
  },
  tagText: { flexShrink: 1, color: colors.ink, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  text: { color: colors.ink, fontFamily: SERIF, fontSize: size.strong, lineHeight: 25 },
  note: {
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderLeftWidth: 3,
    borderRadius: 8,
    backgroundColor: colors.raised,
  },
  noteText: { color: colors.ink, fontSize: 14, lineHeight: 20 },
}));
