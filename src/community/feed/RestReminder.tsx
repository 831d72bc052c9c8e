import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '#/core/kit';
import { FadeLayer } from '#/core/sheets';
import { atNight } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

/** Reminds the member of the world outside. */
export const RestReminder = atNight(({ onRest, onStay }: { onRest(): void; onStay(): void }) => {
  const inside = useFocusInside<View>('Time for a short rest');
  return (
    <FadeLayer onClose={onStay} ms={240} style={styles.dim}>
      <View ref={inside} role="alertdialog" aria-modal aria-label="Time for a short rest" style={styles.card}>
        <LinearGradient colors={['#12402B', '#07110C']} style={styles.rest}>
          <Text style={styles.leaf}>🌿</Text>
          <Text role="heading" style={styles.title}>
            Time for a short rest
          </Text>
          <Text style={styles.verse}>
            “Come to me, all you who are weary and burdened, and I will give you rest.”{'\n'}Matthew 11:28
          </Text>
          <Button look="gold" title="Take a break" onPress={onRest} style={styles.wide} />
          <Button look="plain" title="Keep watching" onPress={onStay} style={styles.wide} />
        </LinearGradient>
      </View>
    </FadeLayer>
  );
});

const styles = StyleSheet.create({
  dim: { alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0,0,0,0.6)' },
  card: { width: '100%', maxWidth: 380 },
  rest: { alignItems: 'center', gap: 14, padding: 26, borderRadius: 28 },
  leaf: { fontSize: 42, lineHeight: 54 },
  title: { color: '#FFFFFF', fontSize: 21, lineHeight: 28, fontWeight: '800', textAlign: 'center' },
  verse: { color: '#D6E8DC', fontSize: 15.5, lineHeight: 23, fontStyle: 'italic', textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
});
