import { FlatList, StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { GOLD } from '#/core/theme';
import { type BookPart, INTRODUCTION, minutesOf } from '#/teaching/book/book';
import { calm } from '#/teaching/book/bookText';
import type { ReaderPalette } from '#/teaching/book/looks';

interface Props {
  parts: readonly BookPart[];
  /** The part that is read; null before the first. */
  current: number | null;
  colors: ReaderPalette;
  onPick(part: number): void;
  onClose(): void;
}

export const Contents = ({ parts, current, colors, onPick, onClose }: Props) => (
  <BottomSheet list label="Contents" max={0.82} onClose={onClose} style={{ backgroundColor: colors.bg }}>
    <Text role="heading" style={[styles.title, { color: colors.ink }]}>
      Contents
    </Text>
    <FlatList
      data={parts}
      keyExtractor={(_, at) => String(at)}
      initialNumToRender={parts.length}
      showsVerticalScrollIndicator={false}
      style={styles.list}
      renderItem={({ item, index }) => (
        <Row part={item} here={index === current} colors={colors} onPress={() => onPick(index)} />
      )}
    />
  </BottomSheet>
);

interface RowProps {
  part: BookPart;
  here: boolean;
  colors: ReaderPalette;
  onPress(): void;
}

function Row({ part, here, colors, onPress }: RowProps) {
  const ink = here ? '#1B0320' : colors.accent;
  const minutes = `${minutesOf(part)}\u00a0min`;
  return (
    <Press
      onPress={onPress}
      aria-current={here ? 'true' : undefined}
      style={[styles.row, here && { backgroundColor: colors.quote }]}
    >
      <View style={[styles.circle, { borderColor: colors.line }, here && styles.chosen]}>
        {part.n ? (
          <Text allowFontScaling={false} style={[styles.number, { color: ink }]}>
            {part.n}
          </Text>
        ) : (
          <Icon name={part.title === INTRODUCTION ? 'book' : 'heart'} size={16} color={ink} />
        )}
      </View>
      <View style={styles.words}>
        <Text numberOfLines={2} style={[styles.name, { color: colors.ink }]}>
          {part.title}
        </Text>
        <Text numberOfLines={2} style={[styles.sub, { color: colors.soft }]}>
          {part.sub ? `${calm(part.sub)}\u00a0· ${minutes}` : minutes}
        </Text>
      </View>
      {here ? (
        <Text style={[styles.here, { color: colors.accent }]}>READING</Text>
      ) : (
        <Icon name="chevron-forward" size={17} color={colors.soft} />
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 26, fontWeight: '800' },
  list: { flexShrink: 1, marginHorizontal: -8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 62,
    paddingHorizontal: 8,
    paddingVertical: 9,
    borderRadius: 14,
  },
  circle: {
    width: 38,
    height: 38,
    borderRadius: 19,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosen: { borderColor: GOLD, backgroundColor: GOLD },
  number: { fontSize: 15, fontWeight: '800' },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 15.5, lineHeight: 21, fontWeight: '700' },
  sub: { fontSize: 12.5, lineHeight: 17 },
  here: { fontSize: 11, fontWeight: '800', letterSpacing: 1.2 },
});
