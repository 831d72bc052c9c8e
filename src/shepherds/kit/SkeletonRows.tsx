import { View } from 'react-native';
import { themed } from '#/core/theme';

/** Stands where a list is loading. */
export function SkeletonRows({ count = 4 }: { count?: number }) {
  const styles = useStyles();
  return (
    <View aria-label="Loading" role="progressbar" style={styles.skeleton}>
      {Array.from({ length: count }, (_, at) => (
        <View key={at} style={[styles.block, at === 0 && styles.first]} />
      ))}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  skeleton: { gap: 12 },
  block: { height: 78, borderRadius: 18, backgroundColor: colors.raised, opacity: 0.8 },
  first: { height: 46 },
}));
