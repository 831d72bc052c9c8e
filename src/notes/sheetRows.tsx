import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { FOLDERS } from '#/notes/note';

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
}));
