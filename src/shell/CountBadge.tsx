import { Text, View, type ViewStyle } from 'react-native';
import { themed } from '#/core/theme';

/** A count on the corner of an icon; nothing for an empty text. */
export function CountBadge({ text, style }: { text?: string; style: ViewStyle }) {
  const styles = useStyles();
  if (!text) return null;
  return (
    <View style={[styles.badge, style]}>
      <Text allowFontScaling={false} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  badge: {
    position: 'absolute',
    minWidth: 17,
    height: 17,
    borderRadius: 9,
    paddingHorizontal: 4,
    backgroundColor: colors.live,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { color: '#FFFFFF', fontSize: 10, fontWeight: '800' },
}));
