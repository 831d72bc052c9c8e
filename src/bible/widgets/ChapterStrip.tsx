import { memo, useCallback, useEffect, useRef } from 'react';
import { type ScrollView, Text, View } from 'react-native';
import { GOLD, ON_GOLD } from '#/bible/constants';
import { SideRow } from '#/bible/widgets/SideRow';
import { Press } from '#/core/kit';
import { colors, soft, themed } from '#/core/theme';
import { tick } from '#/platform/haptics';

const CELL = 42;
const GAP = 8;

interface Props {
  /** Chapters in the book. */
  count: number;
  /** Counted from 0. */
  current: number;
  onPick(chapter: number): void;
}

/** The chapters of the open book; the current one stays in view. */
export function ChapterStrip({ count, current, onPick }: Props) {
  const row = useRef<ScrollView>(null);
  const newest = useRef(onPick);
  newest.current = onPick;
  const pick = useCallback((chapter: number) => {
    tick();
    newest.current(chapter);
  }, []);
  useEffect(() => {
    const timer = setTimeout(
      () => row.current?.scrollTo({ x: Math.max(0, current * (CELL + GAP) - 120), animated: true }),
      200,
    );
    return () => clearTimeout(timer);
  }, [current, count]);
  if (count <= 1) return <View style={styles.band} />;
  return (
    <View style={styles.place}>
      <SideRow ref={row} contentContainerStyle={styles.row}>
        {Array.from({ length: count }, (_, i) => (
          <Cell key={i} chapter={i} on={i === current} onPick={pick} />
        ))}
      </SideRow>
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

const styles = themed(() => ({
  band: { height: 14 },
  place: { width: '100%', maxWidth: 760, alignSelf: 'center' },
  row: { gap: GAP, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 14 },
  cell: {
    width: CELL,
    height: CELL,
    borderRadius: CELL / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  current: { backgroundColor: GOLD },
  number: { color: colors.mute, fontSize: 15, lineHeight: 20, fontWeight: '700' },
}));
