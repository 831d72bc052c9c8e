import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { size, themed } from '#/core/theme';

/** A heading of the Give tab, with room for a control at its end. */
export function SectionTitle({ text, children }: { text: string; children?: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.line}>
      <Text role="heading" aria-label={text} style={styles.text}>
        {text.toUpperCase()}
      </Text>
      {children}
    </View>
  );
}

const useStyles = themed(({ colors, dark }) => ({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  text: {
    color: dark ? '#C08A1A' : colors.goldText,
    fontSize: size.small,
    fontWeight: '800',
    letterSpacing: 1.4,
  },
}));
