import { Text, View } from 'react-native';
import { themed } from '#/core/theme';

/** Above the first message that the member hadn't read. */
export function UnreadLine({ count }: { count: number }) {
  const styles = useStyles();
  return (
    <View style={styles.unread}>
      <View style={styles.rule} />
      <Text role="heading" style={styles.unreadText}>
        {count === 1 ? '1 unread message' : `${count} unread messages`}
      </Text>
      <View style={styles.rule} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  unread: { flexDirection: 'row', alignItems: 'center', gap: 10, marginVertical: 10 },
  rule: { flex: 1, height: 1, backgroundColor: colors.link, opacity: 0.35 },
  unreadText: { color: colors.link, fontSize: 12.5, lineHeight: 17, fontWeight: '800' },
}));
