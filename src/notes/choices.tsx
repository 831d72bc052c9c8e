import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { FOLDERS, NOTE_COLORS } from '#/notes/note';

interface RowProps {
  icon: IconName;
  text: string;
  onPress(): void;
  danger?: boolean;
  gold?: boolean;
}

/** One action of a sheet. */
export function SheetRow({ icon, text, onPress, danger, gold }: RowProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const tone = danger ? colors.danger : gold ? colors.accent : colors.primary;
  return (
    <Press onPress={onPress} style={styles.row} held={styles.held}>
      <Icon name={icon} size={20} color={tone} />
      <Text style={[styles.text, danger && { color: colors.danger }]}>{text}</Text>
    </Press>
  );
}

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

export function FolderRows({ value, onPick }: { value?: string; onPick(key: string): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View role="radiogroup" aria-label="Folder">
      {FOLDERS.map(({ key, title, icon }) => (
        <Press
          key={key}
          role="radio"
          aria-checked={key === value}
          onPress={() => onPick(key)}
          style={[styles.row, key === value && styles.held]}
          held={styles.held}
        >
          <Icon name={icon} size={20} color={colors.primary} />
          <Text style={styles.text}>{title}</Text>
          {key === value && <Icon name="checkmark" size={20} color={colors.gold} />}
        </Press>
      ))}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 50,
    marginHorizontal: -8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
  },
  held: { backgroundColor: colors.raised },
  text: { flex: 1, color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '600' },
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
