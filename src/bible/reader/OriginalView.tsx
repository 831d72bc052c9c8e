import { useCallback, useMemo, useRef } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { accentOf } from '#/bible/constants';
import type { Word } from '#/bible/interlinear';
import { useAim } from '#/bible/reader/aim';
import { ChapterFoot } from '#/bible/reader/ChapterFoot';
import { ChapterHead } from '#/bible/reader/ChapterHead';
import { column } from '#/bible/reader/looks';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { verseName } from '#/bible/reader/references';
import { IlVerse } from '#/bible/widgets/IlVerse';
import { FIRST_NEW } from '#/core/books';
import { Icon } from '#/core/Icon';
import { Button, Card, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

/** The chapter in Hebrew or Greek, each word with its meaning. */
export function OriginalView({ verses }: { verses: readonly string[] }) {
  const styles = useStyles();
  const list = useRef<FlatList>(null);
  const original = useReaderState((now) => now.original);
  const room = useReaderState((now) => (now.selection.length > 0 ? 280 : 110));
  const numbers = useMemo(
    () =>
      Object.keys(original?.v ?? {})
        .map(Number)
        .sort((a, b) => a - b),
    [original],
  );
  const aimed = useAim(list, numbers);
  const card = useCallback(
    ({ item }: { item: number }) => <OriginalVerse n={item} english={verses[item - 1]} />,
    [verses],
  );
  return (
    <FlatList
      ref={list}
      data={numbers}
      renderItem={card}
      keyExtractor={String}
      ItemSeparatorComponent={Gap}
      ListHeaderComponent={
        <>
          <ChapterHead verses={verses} />
          {original ? (
            <Text style={styles.hint}>Tap any word to see its meaning, root and grammar.</Text>
          ) : (
            <Opening />
          )}
        </>
      }
      ListFooterComponent={original && <ChapterFoot hasText={verses.length > 0} />}
      contentContainerStyle={[column, { paddingBottom: room }]}
      initialNumToRender={3}
      maxToRenderPerBatch={3}
      updateCellsBatchingPeriod={40}
      windowSize={7}
      removeClippedSubviews
      {...aimed}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    />
  );
}

const Gap = () => <View style={{ height: 14 }} />;

function OriginalVerse({ n, english }: { n: number; english?: string }) {
  const styles = useStyles();
  const { dark } = useTheme();
  const { state, put, toggleVerse, rowRef } = useReader();
  const words = useReaderState((now) => now.original?.v[n]);
  const hebrew = useReaderState((now) => now.original?.t === 'he');
  const size = useReaderState((now) => now.size);
  const focused = useReaderState(
    ({ tint, selection }) => (tint !== null && tint.from <= n && n <= tint.to) || selection.includes(n),
  );
  const study = useCallback((w: Word, verse: number) => {
    tick();
    const { book, chapter, original } = state.get();
    put({ word: { w, hebrew: original?.t === 'he', ref: verseName(book, chapter, verse) } });
  }, []);
  return (
    <View ref={rowRef(n)} style={styles.card}>
      <IlVerse
        n={n}
        words={words}
        english={english}
        hebrew={hebrew}
        size={size}
        acc={accentOf(dark)}
        focused={focused}
        onWord={study}
        onLong={toggleVerse}
      />
    </View>
  );
}

function Opening() {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  const { put, state } = useReader();
  const error = useReaderState((now) => now.originalError);
  const old = useReaderState(({ book }) => book < FIRST_NEW);
  if (!error) {
    return (
      <View style={styles.opening}>
        <ActivityIndicator color={accentOf(dark)} />
        <Text style={ui.mute}>{`Opening the ${old ? 'Hebrew' : 'Greek'}…`}</Text>
      </View>
    );
  }
  return (
    <Card style={styles.offline}>
      <Icon name="cloud-offline-outline" size={34} color={colors.mute} />
      <Text style={[ui.body, { textAlign: 'center' }]}>{error}</Text>
      <Button
        look="gold"
        title="Try again"
        onPress={() => put({ tries: state.get().tries + 1, originalError: '' })}
        style={styles.again}
      />
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { paddingHorizontal: 14 },
  hint: {
    color: colors.mute,
    fontSize: 13,
    lineHeight: 18,
    textAlign: 'center',
    paddingHorizontal: 18,
    paddingTop: 8,
    paddingBottom: 14,
  },
  opening: { alignItems: 'center', gap: 12, paddingVertical: 48 },
  offline: { alignItems: 'center', gap: 14, margin: 18, paddingVertical: 28 },
  again: { alignSelf: 'center' },
}));
