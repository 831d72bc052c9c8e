import type { ReactNode } from 'react';
import { Animated, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { ease, useTrack } from '#/core/motion';
import { GOLD, themed, useTheme } from '#/core/theme';

interface Props {
  label: string;
  note?: string;
  icon?: IconName;
  /** In place of an icon. */
  before?: ReactNode;
  on: boolean;
  disabled?: boolean;
  onChange(on: boolean): void;
}

/** One thing that is on or off, as a line with its name; the whole line can be tapped. */
export function Switch({ label, note, icon, before, on, disabled, onChange }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const at = useTrack(on ? 1 : 0, 220, ease.backOut);
  return (
    <Press
      role="switch"
      aria-label={note ? `${label}: ${note}` : label}
      aria-checked={on}
      disabled={disabled}
      onPress={() => onChange(!on)}
      style={[styles.line, disabled && ui.disabled]}
    >
      {before}
      {icon && <Icon name={icon} size={21} color={colors.primary} />}
      <View style={styles.words}>
        <Text style={ui.body}>{label}</Text>
        {note && <Text style={ui.mute}>{note}</Text>}
      </View>
      <View style={[styles.track, on && styles.on]}>
        <Animated.View
          style={[
            styles.knob,
            { transform: [{ translateX: at.interpolate({ inputRange: [0, 1], outputRange: [0, 24] }) }] },
          ]}
        />
      </View>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52, paddingVertical: 6 },
  words: { flex: 1, gap: 1 },
  track: { width: 54, height: 30, padding: 4, borderRadius: 15, backgroundColor: colors.bg, ...soft.down(2) },
  on: { backgroundColor: GOLD },
  knob: {
    width: 22,
    height: 22,
    borderRadius: 11,
    backgroundColor: '#FFFFFF',
    boxShadow: '0px 1px 3px rgba(0,0,0,0.35)',
  },
}));
