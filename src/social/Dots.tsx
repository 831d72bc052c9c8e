import { StyleSheet, Text, View } from 'react-native';
import { GOLD, useTheme } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { typingLine } from '#/social/typing';

const ROUND = [
  { to: 1, ms: 900 },
  { to: 0, ms: 0 },
];

interface Props {
  color?: string;
  size?: number;
}

/** Three hopping dots. */
export function Dots({ color = GOLD, size = 5 }: Props) {
  return (
    <View aria-hidden style={[styles.dots, { height: size * 3, gap: size * 0.7 }]}>
      {[0, 1, 2].map((dot) => (
        <Moving
          key={dot}
          steps={ROUND}
          repeat
          y={[
            [0, 0],
            [(dot + 0.5) / 4, -size],
            [(dot + 1) / 4, 0],
            [1, 0],
          ]}
          style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }}
        />
      ))}
    </View>
  );
}

/** Who types, above the field of a room with many members. */
export function TypingRow({ names }: { names: string[] }) {
  const { colors, dark } = useTheme();
  if (!names.length) return null;
  // The brand purple can't be read on the dark backdrop.
  const color = dark ? colors.link : '#7B1E83';
  return (
    <View aria-live="polite" style={styles.row}>
      <View style={styles.badge}>
        <Dots color={color} />
      </View>
      <Text numberOfLines={1} style={[styles.text, { color }]}>{`${typingLine(names)}…`}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', alignItems: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 14, paddingVertical: 4 },
  badge: {
    paddingHorizontal: 9,
    paddingVertical: 2,
    borderRadius: 999,
    backgroundColor: 'rgba(123,30,131,0.12)',
  },
  text: { flexShrink: 1, fontSize: 12.5, lineHeight: 17, fontWeight: '800' },
});
