import { useCallback, useMemo, useRef } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, Text, View } from 'react-native';
import { accentOf } from '#/bible/constants';
import { isRemote } from '#/bible/library';
import { live, useMarks } from '#/bible/marks';
import { markKey } from '#/bible/markTypes';
import { useAim } from '#/bible/reader/aim';
import { ChapterFoot } from '#/bible/reader/ChapterFoot';
import { ChapterHead } from '#/bible/reader/ChapterHead';
import { column } from '#/bible/reader/looks';
import { useReaderState } from '#/bible/reader/reader';
import { VerseRow } from '#/bible/reader/VerseRow';
import { useLater } from '#/bible/reader/work';
import { isInBuild, notInBuild } from '#/bible/text';
import { ChapterWait } from '#/bible/widgets/ChapterWait';
import { useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';

/** They fill a phone's screen. */
const FIRST_ROWS = 8;

/** A new chapter begins with the verses of the first screen; the others follow once those are painted. */
function useFirstRows(verses: readonly string[]): readonly string[] {
  const whole = useLater(verses);
  return useMemo(() => (whole === verses ? verses : verses.slice(0, FIRST_ROWS)), [whole, verses]);
}

/** The chapter in English. */
export function TextView({ verses }: { verses: readonly string[] }) {
  const list = useRef<FlatList>(null);
  const marks = useMarks();
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const dragging = useReaderState((now) => now.dragging);
  const room = useReaderState((now) => (now.selection.length > 0 || now.words ? 280 : 110));
  const numbers = useMemo(() => verses.map((_, index) => index + 1), [verses]);
  const aimed = useAim(list, numbers);
  const verse = useCallback(
    ({ item, index }: { item: string; index: number }) =>
      item ? (
        <VerseRow n={index + 1} text={item} mark={live(marks[markKey(book, chapter, index + 1)])} />
      ) : null,
    [marks, book, chapter],
  );
  return (
    <FlatList
      ref={list}
      data={useFirstRows(verses)}
      renderItem={verse}
      keyExtractor={(_, index) => String(index)}
      ListHeaderComponent={
        <>
          <ChapterHead verses={verses} />
          {verses.length === 0 && <Waiting />}
        </>
      }
      ListFooterComponent={<ChapterFoot hasText={verses.length > 0} />}
      contentContainerStyle={[column, { paddingBottom: room }]}
      initialNumToRender={14}
      maxToRenderPerBatch={10}
      windowSize={9}
      scrollEnabled={!dragging}
      {...aimed}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    />
  );
}

function Waiting() {
  const ui = useUi();
  const version = useReaderState((now) => now.version);
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const { dark } = useTheme();
  if (isRemote(version)) return <ChapterWait version={version} book={book} chapter={chapter} />;
  return (
    <View style={styles.waiting}>
      {isInBuild(version) ? (
        <ActivityIndicator color={accentOf(dark)} accessibilityLabel="Loading" />
      ) : (
        <Text style={ui.emptyText}>{notInBuild(version)}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ waiting: { paddingVertical: 48, paddingHorizontal: 32 } });
