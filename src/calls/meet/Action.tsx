import { Text } from 'react-native';
import { Icon, type IconName, type TwinIcon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { radius, themed, useTheme } from '#/core/theme';

interface ActionProps {
  icon: IconName | TwinIcon;
  label: string;
  onPress(): void;
  danger?: boolean;
}

/** Something small that can be done with a meeting. */
export function Action({ icon, label, onPress, danger }: ActionProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const color = danger ? colors.danger : colors.ink;
  return (
    <Press
      aria-label={label}
      onPress={onPress}
      style={[styles.action, danger && { borderColor: colors.danger }]}
      held={styles.held}
    >
      <Icon name={icon} size={16} color={color} />
      <Text style={[styles.actionText, { color }]}>{label}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: colors.line,
  },
  actionText: { fontSize: 13.5, lineHeight: 18, fontWeight: '700' },
  held: { opacity: 0.6 },
}));
