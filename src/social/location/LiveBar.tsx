import { Text, View } from 'react-native';
import { clock12 } from '#/core/format';
import { Press } from '#/core/kit';
import { themed } from '#/core/theme';
import { stopLive, useMyLive } from '#/social/location/live';

/** The line above a composer while the member's live location is shared, with the way to stop it. */
export function LiveBar() {
  const styles = useStyles();
  const live = useMyLive();
  if (!live) return null;
  return (
    <View style={styles.bar}>
      <View style={styles.dot} />
      <Text style={styles.text}>{`You’re sharing your live location until ${clock12(live.ends)}`}</Text>
      <Press onPress={() => void stopLive()} style={styles.stop} held={styles.held}>
        <Text style={styles.word}>Stop</Text>
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 9, paddingHorizontal: 12 },
  dot: { width: 9, height: 9, borderRadius: 5, backgroundColor: '#22B862' },
  text: { flex: 1, color: colors.ink, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  stop: { minHeight: 40, paddingHorizontal: 10, justifyContent: 'center' },
  held: { opacity: 0.6 },
  word: { color: colors.danger, fontSize: 14, lineHeight: 19, fontWeight: '800' },
}));
