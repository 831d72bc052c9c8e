import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { ON_GOLD } from '#/bible/constants';
import { Press } from '#/core/kit';
import { themed } from '#/core/theme';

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

const useStyles = themed(({ colors, soft }) => ({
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
}));
