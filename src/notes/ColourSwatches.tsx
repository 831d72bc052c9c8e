import { View } from 'react-native';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { NOTE_COLORS } from '#/notes/note';

export function ColourSwatches({ value, onPick }: { value?: string; onPick(key: string): void }) {
  const styles = useStyles();
  const { colors, dark } = useTheme();
  return (
    <View role="radiogroup" aria-label="Colour" style={styles.swatches}>
      {NOTE_COLORS.map(({ key, light, dark: deep, dot }) => (
        <Press
          key={key}
          role="radio"
          aria-checked={key === value}
          aria-label={`Colour ${key}`}
          onPress={() => onPick(key)}
          style={[
            styles.swatch,
            { backgroundColor: (dark ? deep : light) ?? colors.card },
            key === value && styles.chosen,
          ]}
        >
          <View style={[styles.dot, { backgroundColor: dot }]} />
        </Press>
      ))}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  swatches: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingVertical: 4 },
  swatch: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.line,
  },
  chosen: { borderColor: colors.gold, borderWidth: 3 },
  dot: { width: 12, height: 12, borderRadius: 6 },
}));
