import { memo, useCallback, useEffect, useMemo, useRef } from 'react';
import { FlatList, Text, View } from 'react-native';
import { ON_GOLD } from '#/bible/constants';
import { useSideways } from '#/bible/widgets/SideRow';
import { Press } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

const CELL = 42;
const GAP = 8;
const STEP = CELL + GAP;
const SIDE = 16;
/** Cells drawn at first: as many as the widest row shows. */
const FIRST = 16;

interface Props {
  /** Chapters in the book. */
  count: number;
  /** Counted from 0. */
  current: number;
  onPick(chapter: number): void;
}

/** The chapters of the open book; the current one stays in view. */
export function ChapterStrip({ count, current, onPick }: Props) {
  const styles = useStyles();
  const row = useRef<FlatList>(null);
  const newest = useRef(onPick);
  newest.current = onPick;
  const pick = useCallback((chapter: number) => {
    tick();
    newest.current(chapter);
  }, []);
  const sideways = useSideways();
  const chapters = useMemo(() => [...Array(count).keys()], [count]);
  // A reader that was built behind another screen had no room to scroll in.
  const active = useIsActive();
  useEffect(() => {
    if (!active) return;
    const timer = setTimeout(
      () => row.current?.scrollToOffset({ offset: Math.max(0, current * STEP - 120), animated: true }),
      200,
    );
    return () => clearTimeout(timer);
  }, [current, count, active]);
  if (count <= 1) return <View style={styles.band} />;
  return (
    <View style={styles.place} {...sideways}>
      <FlatList
        ref={row}
        horizontal
        data={chapters}
        extraData={current}
        renderItem={({ item }) => <Cell chapter={item} on={item === current} onPick={pick} />}
        keyExtractor={String}
        getItemLayout={(_, index) => ({ index, length: STEP, offset: SIDE + index * STEP })}
        initialScrollIndex={Math.max(0, Math.min(current - 2, count - FIRST))}
        initialNumToRender={FIRST}
        windowSize={7}
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.row}
      />
    </View>
  );
}

const Cell = memo(function Cell({
  chapter,
  on,
  onPick,
}: {
  chapter: number;
  on: boolean;
  onPick(chapter: number): void;
}) {
  const styles = useStyles();
  const { soft } = useTheme();
  return (
    <Press
      aria-label={`Chapter ${chapter + 1}`}
      aria-current={on ? 'true' : undefined}
      onPress={() => onPick(chapter)}
      style={[styles.cell, on && styles.current]}
      held={soft.down()}
    >
      <Text style={[styles.number, on && { color: ON_GOLD }]}>{chapter + 1}</Text>
    </Press>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  band: { height: 14 },
  place: { width: '100%', maxWidth: 760, alignSelf: 'center' },
  row: { paddingLeft: SIDE, paddingRight: SIDE - GAP, paddingTop: 16, paddingBottom: 14 },
  cell: {
    width: CELL,
    height: CELL,
    marginRight: GAP,
    borderRadius: CELL / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  current: { backgroundColor: colors.gold },
  number: { color: colors.mute, fontSize: size.body, lineHeight: 20, fontWeight: '700' },
}));
