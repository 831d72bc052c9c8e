import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Card, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { Label } from '#/shepherds/kit/Label';

interface PanelProps {
  title?: string;
  kicker?: string;
  icon?: IconName;
  /** Stands at the end of the head. */
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A card with a head. */
export function Panel({ title, kicker, icon, right, style, children }: PanelProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={[styles.panel, style]}>
      {(title || kicker) && (
        <View style={styles.head}>
          {icon && (
            <View style={styles.tile}>
              <Icon name={icon} size={18} color={colors.primary} />
            </View>
          )}
          <View style={styles.names}>
            {kicker && <Label>{kicker}</Label>}
            {title && (
              <Text role="heading" style={ui.strong}>
                {title}
              </Text>
            )}
          </View>
          {right}
        </View>
      )}
      {children}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  panel: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tile: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.raised,
  },
  names: { flex: 1, minWidth: 0, gap: 1 },
}));
