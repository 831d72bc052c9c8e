import { Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { FOLDERS } from '#/notes/note';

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
