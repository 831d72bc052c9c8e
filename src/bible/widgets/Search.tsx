import { memo, useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { SERIF } from '#/bible/constants';
import { createSearch, type Hit, MOST_HITS, needleOf, type Scope, SHORTEST } from '#/bible/search';
import { isInBuild, loadBookAsync, notInBuild } from '#/bible/text';
import { Chip } from '#/bible/widgets/Chip';
import { BOOKS } from '#/core/books';
import { findable, plural } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Press } from '#/core/kit';
import { SearchBox } from '#/core/SearchBox';
import { size, themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

interface Props {
  acc: string;
  version: string;
  /** The open book, counted from 0. */
  current: number;
  /** Book and chapter counted from 0, the verse from 1. */
  onGo(book: number, chapter: number, verse: number): void;
}

/** Finds the verses that hold a piece of text. */
export function Search({ acc, version, current, onGo }: Props) {
  const styles = useStyles();
  const [query, setQuery] = useState('');
  const [scope, setScope] = useState<Scope>('all');
  const [{ hits, busy }, show] = useState<{ hits: Hit[]; busy: boolean }>({ hits: [], busy: false });
  const [search] = useState(() => createSearch(loadBookAsync, show));
  useEffect(() => search.look(query, scope, version, current, hits), [query, scope, version]);
  useEffect(() => search.stop, []);

  const newest = useRef(onGo);
  newest.current = onGo;
  const go = useCallback((hit: Hit) => newest.current(hit.b, hit.c, hit.v), []);
  const needle = needleOf(query);
  const results = useDeferredValue(useMemo(() => ({ hits, busy, needle }), [hits, busy, needle]));
  const scopes: [Scope, string][] = [
    ['all', 'Whole Bible'],
    ['ot', 'Old Testament'],
    ['nt', 'New Testament'],
    ['book', BOOKS[current]!.name],
  ];
  return (
    <View style={styles.page}>
      <View style={styles.top}>
        <SearchBox
          label="Search words"
          placeholder={`Search words in ${version}, e.g. grace`}
          autoFocus
          value={query}
          onChangeText={setQuery}
          end={busy ? <ActivityIndicator color={acc} accessibilityLabel="Searching" /> : undefined}
        />
        <View role="radiogroup" aria-label="Where to search" style={styles.scopes}>
          {scopes.map(([key, name]) => (
            <Chip
              key={key}
              on={key === scope}
              onPress={() => {
                tick();
                setScope(key);
              }}
            >
              {name}
            </Chip>
          ))}
        </View>
      </View>
      {/* Long lists are drawn in the pauses: typing always comes first. */}
      {isInBuild(version) ? (
        <Results {...results} acc={acc} onGo={go} />
      ) : (
        <Text style={styles.none}>{notInBuild(version)}</Text>
      )}
    </View>
  );
}

interface ResultsProps {
  hits: Hit[];
  busy: boolean;
  needle: string;
  acc: string;
  onGo(hit: Hit): void;
}

const Results = memo(function Results({ hits, busy, needle, acc, onGo }: ResultsProps) {
  const styles = useStyles();
  const long = needle.length >= SHORTEST;
  return (
    <FlatList
      data={hits}
      renderItem={({ item }) => <Found hit={item} needle={needle} acc={acc} onGo={onGo} />}
      keyExtractor={({ b, c, v }) => `${b}:${c}:${v}`}
      ListHeaderComponent={
        !busy && long ? (
          <Heard role="status" style={styles.count}>
            {hits.length >= MOST_HITS ? `First ${MOST_HITS} verses` : plural(hits.length, 'verse')}
          </Heard>
        ) : null
      }
      ListEmptyComponent={
        busy ? null : (
          <Text style={styles.none}>{long ? 'No verses found.' : 'Type at least 3 letters.'}</Text>
        )
      }
      initialNumToRender={8}
      maxToRenderPerBatch={8}
      windowSize={7}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.list}
    />
  );
});

interface FoundProps {
  hit: Hit;
  needle: string;
  acc: string;
  onGo(hit: Hit): void;
}

const Found = memo(function Found({ hit, needle, acc, onGo }: FoundProps) {
  const styles = useStyles();
  const { soft } = useTheme();
  const { b, c, v, t } = hit;
  const at = needle ? findable(t).indexOf(needle) : -1;
  const end = at + needle.length;
  return (
    <Press onPress={() => onGo(hit)} style={styles.card} held={soft.down()}>
      <Text style={[styles.ref, { color: acc }]}>{`${BOOKS[b]!.name} ${c + 1}:${v}`}</Text>
      <Text numberOfLines={4} style={styles.text}>
        {at < 0 ? (
          t
        ) : (
          <>
            {t.slice(0, at)}
            <Text style={styles.hit}>{t.slice(at, end)}</Text>
            {t.slice(end)}
          </>
        )}
      </Text>
    </Press>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  page: { flex: 1, width: '100%', maxWidth: 720, alignSelf: 'center' },
  top: { gap: 14, paddingHorizontal: 18, paddingTop: 6, paddingBottom: 12 },
  scopes: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  list: { gap: 12, paddingHorizontal: 18, paddingTop: 4, paddingBottom: 32 },
  count: { color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '700', marginLeft: 4 },
  none: { paddingVertical: 40, color: colors.mute, fontSize: size.body, lineHeight: 21, textAlign: 'center' },
  card: { gap: 5, padding: 15, borderRadius: 16, backgroundColor: colors.card, ...soft.up(3) },
  ref: { fontSize: size.note, lineHeight: 18, fontWeight: '800' },
  text: { color: colors.ink, fontFamily: SERIF, fontSize: size.strong, lineHeight: 25 },
  hit: { fontWeight: '700', backgroundColor: 'rgba(249,178,51,0.35)' },
}));
