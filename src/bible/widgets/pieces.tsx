import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { ON_GOLD } from '#/bible/constants';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed } from '#/core/theme';

interface KickerProps {
  text: string;
  acc: string;
  lines?: number;
  style?: StyleProp<TextStyle>;
}

/** A small heading in capitals. */
export const Kicker = ({ text, acc, lines, style }: KickerProps) => {
  const styles = useStyles();
  return (
    <Text role="heading" numberOfLines={lines} style={[styles.kicker, { color: acc }, style]}>
      {text.toUpperCase()}
    </Text>
  );
};

interface ChipProps {
  on: boolean;
  onPress(): void;
  /** For screen readers, when the content doesn't say it. */
  label?: string;
  /** The border of a chosen chip, which then isn't filled with gold. */
  ring?: string;
  /** A text, or a drawing of its own. */
  children: ReactNode;
}

/** One choice of several in a row. */
export const Chip = ({ on, onPress, label, ring, children }: ChipProps) => {
  const styles = useStyles();
  return (
    <Press
      role="radio"
      aria-checked={on}
      aria-label={label}
      onPress={onPress}
      style={[styles.chip, on && !ring && styles.chosen, on && ring ? { borderColor: ring } : null]}
    >
      {typeof children === 'string' ? (
        <Text style={[styles.chipText, on && !ring && { color: ON_GOLD }]}>{children}</Text>
      ) : (
        children
      )}
    </Press>
  );
};

interface RoundIconProps {
  icon: IconName;
  label: string;
  onPress(): void;
  /** The sign's colour. */
  color?: string;
}

/** A round sign with its name under it, for the dark bars. */
export const RoundIcon = ({ icon, label, onPress, color = '#FFFFFF' }: RoundIconProps) => {
  const styles = useStyles();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.action} held={styles.held}>
      <View style={styles.disc}>
        <Icon name={icon} size={20} color={color} />
      </View>
      <Text numberOfLines={1} style={styles.actionText}>
        {label}
      </Text>
    </Press>
  );
};

interface SwatchProps {
  ink: string;
  label: string;
  onPress(): void;
  /** The colour that the verse has now. */
  on?: boolean;
  /** Colours go under the text, not behind it. */
  underline?: boolean;
}

export const Swatch = ({ ink, label, onPress, on, underline }: SwatchProps) => {
  const styles = useStyles();
  return (
    <Press aria-label={label} aria-selected={on} onPress={onPress} style={styles.swatchPlace}>
      <View
        style={[
          styles.swatch,
          underline ? { borderColor: ink } : { backgroundColor: ink },
          on && styles.currentSwatch,
          on && underline && { borderColor: ink },
        ]}
      >
        {underline && <View style={[styles.swatchBar, { backgroundColor: ink }]} />}
      </View>
    </Press>
  );
};

const useStyles = themed(({ colors, soft }) => ({
  kicker: { fontSize: 12, lineHeight: 17, fontWeight: '800', letterSpacing: 1.3 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    minHeight: 42,
    paddingHorizontal: 15,
    borderRadius: 21,
    borderWidth: 2,
    borderColor: 'transparent',
    backgroundColor: colors.card,
    ...soft.up(2.5),
  },
  chosen: { backgroundColor: colors.gold },
  chipText: { color: colors.mute, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  held: { opacity: 0.7 },
  action: { alignItems: 'center', gap: 5, minWidth: 58, paddingHorizontal: 2 },
  disc: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.13)',
  },
  actionText: { color: '#FFFFFF', fontSize: 11.5, lineHeight: 15, fontWeight: '600' },
  swatchPlace: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center' },
  swatch: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2.5,
    borderColor: 'rgba(255,255,255,0.35)',
  },
  currentSwatch: { borderWidth: 4, borderColor: '#FFFFFF', transform: [{ scale: 1.2 }] },
  swatchBar: { width: 12, height: 3, borderRadius: 2 },
}));
