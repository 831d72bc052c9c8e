import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { size, themed } from '#/core/theme';

/** A small heading. */
export function Label({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <Text style={styles.label}>{children}</Text>;
}

const useStyles = themed(({ colors }) => ({
  label: {
    color: colors.mute,
    fontSize: size.tiny,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 1.4,
    textTransform: 'uppercase',
  },
}));
