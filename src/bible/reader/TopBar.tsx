import { memo, useState } from 'react';
import { type LayoutChangeEvent, Text, View } from 'react-native';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { StreakChip } from '#/bible/streak/StreakChip';
import { shortName } from '#/bible/xref';
import { BOOKS } from '#/core/books';
import { useFaces } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { themed, useTheme } from '#/core/theme';
import { FitText } from '#/platform/FitText';

/** One line holds the place and five buttons: letters of any size would leave no room for the book's name. */
const LARGEST = 1.1;

export const TopBar = memo(function TopBar() {
  const styles = useStyles();
  const { setPanel, readNotes } = useReader();
  const { content } = useWide();
  const tight = content < 360;
  const small = tight ? styles.tightIcon : styles.icon;
  const openNotes = () => {
    readNotes();
    setPanel('notes');
  };
  return (
    <View style={[styles.bar, tight && styles.tight]}>
      <BookChip tight={tight} />
      <StreakChip light onPress={() => setPanel('streak')} />
      <IconButton icon="search" label="Search the Bible" onPress={() => setPanel('search')} style={small} />
      <IconButton
        icon="bookmarks-outline"
        label="My verses"
        onPress={() => setPanel('saved')}
        style={small}
      />
      <IconButton icon="create-outline" label="Notes on this chapter" onPress={openNotes} style={small} />
      <IconButton icon="text" label="Text size" onPress={() => setPanel('size')} style={small} />
    </View>
  );
});

function BookChip({ tight }: { tight: boolean }) {
  const styles = useStyles();
  const { colors, soft } = useTheme();
  const { setPanel } = useReader();
  const { bold } = useFaces();
  const book = useReaderState((now) => now.book);
  const number = useReaderState(({ chapter }) => chapter + 1);
  const { name } = BOOKS[book]!;
  const place = `${name}\u00a0${number}`;
  const [room, setRoom] = useState(0);
  const [whole, setWhole] = useState(0);
  const widthTo = (set: (width: number) => void) => (event: LayoutChangeEvent) =>
    set(event.nativeEvent.layout.width);
  return (
    <Press
      aria-label={`${name} chapter ${number}. Choose a book`}
      onPress={() => setPanel('book')}
      style={[styles.chip, tight && styles.tightChip]}
      held={soft.down()}
    >
      {!tight && <Icon name="book-outline" size={16} color={colors.primary} />}
      <View style={styles.place} onLayout={widthTo(setRoom)}>
        {/* Unseen: it tells how much room the whole name takes in this lettering. */}
        <View aria-hidden style={styles.unseen}>
          <View style={styles.measure}>
            <Text maxFontSizeMultiplier={LARGEST} onLayout={widthTo(setWhole)} style={[styles.name, bold]}>
              {place}
            </Text>
          </View>
        </View>
        <FitText maxFontSizeMultiplier={LARGEST} style={[styles.name, bold]}>
          {whole > room ? `${shortName(book)}\u00a0${number}` : place}
        </FitText>
      </View>
      <Icon name="chevron-down" size={14} color={colors.mute} />
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    width: '100%',
    maxWidth: 760,
    alignSelf: 'center',
    paddingHorizontal: 10,
    paddingTop: 8,
    paddingBottom: 6,
  },
  tight: { gap: 4, paddingHorizontal: 8 },
  chip: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: 38,
    paddingHorizontal: 10,
    borderRadius: 19,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  tightChip: { gap: 3, paddingHorizontal: 9 },
  place: { flex: 1, minWidth: 0, flexDirection: 'row' },
  // Cut off: whatever reaches over the screen's edge lets a browser move the whole screen aside.
  unseen: {
    position: 'absolute',
    width: 1,
    height: 1,
    overflow: 'hidden',
    opacity: 0,
    pointerEvents: 'none',
  },
  measure: { width: 600, flexDirection: 'row' },
  name: { flexShrink: 1, color: colors.ink, fontSize: 15, lineHeight: 20 },
  icon: { width: 36, height: 36, borderRadius: 18 },
  tightIcon: { width: 34, height: 34, borderRadius: 17 },
}));
