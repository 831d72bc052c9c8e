import { useCallback, useRef } from 'react';
import { ActivityIndicator, FlatList, View } from 'react-native';
import { accentOf } from '#/bible/constants';
import { isRemote } from '#/bible/library';
import { live, useMarks } from '#/bible/marks';
import { markKey } from '#/bible/markTypes';
import { useAim } from '#/bible/reader/aim';
import { ChapterFoot } from '#/bible/reader/ChapterFoot';
import { ChapterHead } from '#/bible/reader/ChapterHead';
import { useReaderState } from '#/bible/reader/reader';
import { VerseRow } from '#/bible/reader/VerseRow';
import { RemoteWait } from '#/bible/widgets/RemoteWait';
import { themeName } from '#/core/theme';

/** The chapter in English. */
export function TextView({ verses }: { verses: readonly string[] }) {
  const list = useRef<FlatList>(null);
  const marks = useMarks();
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  const aim = useReaderState((now) => now.aim);
  const dragging = useReaderState((now) => now.dragging);
  const room = useReaderState((now) => (now.selection.length > 0 || now.words ? 280 : 110));
  const failed = useAim(list, (aim ?? 0) - 1, verses.length);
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
      data={verses}
      renderItem={verse}
      keyExtractor={(_, index) => String(index)}
      ListHeaderComponent={
        <>
          <ChapterHead verses={verses} />
          {verses.length === 0 && <Waiting />}
        </>
      }
      ListFooterComponent={<ChapterFoot hasText={verses.length > 0} />}
      contentContainerStyle={{ paddingBottom: room }}
      initialNumToRender={14}
      maxToRenderPerBatch={10}
      windowSize={9}
      scrollEnabled={!dragging}
      onScrollToIndexFailed={failed}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    />
  );
}

function Waiting() {
  const version = useReaderState((now) => now.version);
  const book = useReaderState((now) => now.book);
  const chapter = useReaderState((now) => now.chapter);
  if (isRemote(version)) return <RemoteWait version={version} book={book} chapter={chapter} />;
  return (
    <View style={{ paddingVertical: 48 }}>
      <ActivityIndicator color={accentOf(themeName())} accessibilityLabel="Loading" />
    </View>
  );
}
