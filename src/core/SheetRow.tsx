import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

interface Props {
  icon: IconName;
  text: string;
  onPress(): void;
  danger?: boolean;
  /** A golden sign, for what stands out from the others. */
  gold?: boolean;
  disabled?: boolean;
}

/** One choice of a sheet. */
export function SheetRow({ icon, text, onPress, danger, gold, disabled }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const sign = danger ? colors.danger : gold ? colors.accent : colors.primary;
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      style={[styles.row, disabled && styles.dim]}
      held={styles.held}
    >
      <View style={[styles.tile, danger && styles.red]}>
        <Icon name={icon} size={19} color={sign} />
      </View>
      <Text style={[styles.text, danger && { color: colors.danger }]}>{text}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors, dark }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 54, borderRadius: 14 },
  dim: { opacity: 0.4 },
  held: { backgroundColor: colors.raised },
  tile: {
    width: 38,
    height: 38,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.raised,
  },
  red: { backgroundColor: dark ? 'rgba(255,138,128,0.14)' : '#FBE9E7' },
  text: { flex: 1, color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '600' },
}));
