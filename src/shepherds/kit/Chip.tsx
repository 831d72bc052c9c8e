import { Text } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, radius, themed, useTheme } from '#/core/theme';

interface Props {
  text: string;
  icon?: IconName;
  on: boolean;
  /** Without it the chip only says something. */
  onPress?(): void;
}

/** One thing that is so or isn't. */
export function Chip({ text, icon, on, onPress }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      role={onPress ? 'switch' : undefined}
      aria-checked={onPress && on}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.chip, on && styles.on, !onPress && styles.low]}
    >
      {icon && <Icon name={icon} size={16} color={on ? colors.onGold : colors.primary} />}
      <Text style={[styles.text, on && { color: colors.onGold }]}>{text}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  chip: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    alignItems: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
  },
  on: { backgroundColor: GOLD },
  low: { minHeight: 30, paddingHorizontal: 12 },
  text: { color: colors.ink, fontSize: 14, fontWeight: '700' },
}));
