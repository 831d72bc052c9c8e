import { Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { discardQueued, retryQueued } from '#/social/outbox/outbox';

/** Under a message that the backend refused: why, and what can be done about it. */
export function NotSent({ id, reason }: { id: string; reason: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.box}>
      <Text style={styles.reason}>{`Not sent. ${reason.replace(/ Try again\.$/, '')}`}</Text>
      <View style={styles.choices}>
        <Press onPress={() => retryQueued(id)} style={styles.choice} held={styles.held}>
          <Text style={styles.word}>Try again</Text>
        </Press>
        <Press onPress={() => discardQueued(id)} style={styles.choice} held={styles.held}>
          <Text style={[styles.word, { color: colors.danger }]}>Delete</Text>
        </Press>
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: { alignItems: 'flex-end', paddingTop: 4, paddingRight: 4 },
  reason: { color: colors.danger, fontSize: 12.5, lineHeight: 17, textAlign: 'right' },
  choices: { flexDirection: 'row', gap: 8 },
  choice: { minHeight: 40, paddingHorizontal: 10, justifyContent: 'center' },
  held: { opacity: 0.6 },
  word: { color: colors.link, fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
}));
