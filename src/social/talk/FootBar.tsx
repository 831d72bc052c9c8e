import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed } from '#/core/theme';

/** In place of the field for who can't write. */
export function FootBar({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <View style={styles.bar}>{children}</View>;
}

const useStyles = themed(({ colors }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 54,
    paddingHorizontal: 14,
    paddingVertical: 10,
    backgroundColor: colors.card,
    borderTopWidth: 1,
    borderTopColor: colors.line,
  },
}));
