import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { useKept } from '#/core/kept';
import { bookPlace } from '#/core/keys';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import type { BuiltinBook } from '#/teaching/book/book';

/** A built-in book in the library. */
export function FeaturedBook({ book, onOpen }: { book: BuiltinBook; onOpen(): void }) {
  const faces = useFaces();
  const [saved] = useKept(bookPlace(book.id));
  const read = saved && Math.round(100 * saved.pct);
  return (
    <Press aria-label={`Read ${book.title}`} onPress={onOpen} held={styles.held}>
      <LinearGradient colors={['#4A2A17', '#23130F']} start={[0, 0]} end={[1, 1]} style={styles.card}>
        <View style={styles.cover}>
          <Picture source={book.cover} style={styles.fill} />
          <LinearGradient
            colors={['rgba(0,0,0,0.5)', 'rgba(0,0,0,0)']}
            start={[0, 0]}
            end={[0.1, 0]}
            style={StyleSheet.absoluteFill}
          />
          <Shine />
        </View>
        <View style={styles.words}>
          <View style={styles.badge}>
            <Text style={styles.badgeText}>NEW · READ FREE</Text>
          </View>
          <Text numberOfLines={2} style={[styles.title, faces.bold]}>
            {book.title}
          </Text>
          <Text numberOfLines={2} style={styles.text}>
            {book.subtitle}
          </Text>
          <Text numberOfLines={1} style={styles.by}>
            by {book.speaker}
          </Text>
          {saved && (
            <View style={styles.progress}>
              <View style={styles.track}>
                <View style={[styles.read, { width: `${Math.max(3, read!)}%` }]} />
              </View>
              <Text style={styles.by}>{read}% read</Text>
            </View>
          )}
          <View style={styles.button}>
            <Text style={styles.buttonText}>{saved ? 'Continue' : 'Read now'}</Text>
          </View>
        </View>
      </LinearGradient>
    </Press>
  );
}

const SWEEP = [
  { to: 1, ms: 1300, wait: 1800, ease: ease.quadInOut },
  { to: 0, ms: 0 },
];

const Shine = () => (
  <Moving
    aria-hidden
    repeat
    on={useIsActive()}
    steps={SWEEP}
    x={ramp(-120, 160)}
    turn={ramp(20, 20)}
    style={styles.shine}
  >
    <LinearGradient
      colors={['rgba(255,255,255,0)', 'rgba(255,255,255,0.42)', 'rgba(255,255,255,0)']}
      start={[0, 0]}
      end={[1, 0]}
      style={styles.fill}
    />
  </Moving>
);

const CREAM = '#FFF3DC';

const styles = StyleSheet.create({
  held: { transform: [{ scale: 0.985 }] },
  card: { flexDirection: 'row', gap: 16, padding: 16, borderRadius: 22 },
  cover: { width: 108, height: 153, borderRadius: 6, overflow: 'hidden' },
  fill: { flex: 1 },
  shine: { position: 'absolute', top: -30, bottom: -30, left: 0, width: 44 },
  words: { flex: 1, minWidth: 0, alignItems: 'flex-start', justifyContent: 'center', gap: 5 },
  badge: {
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: 'rgba(249,178,51,0.18)',
  },
  badgeText: { color: GOLD, fontSize: 10.5, lineHeight: 15, fontWeight: '800', letterSpacing: 0.8 },
  title: { color: CREAM, fontSize: 21, lineHeight: 27 },
  text: { color: 'rgba(255,243,220,0.82)', fontSize: 13.5, lineHeight: 18 },
  by: { color: 'rgba(255,243,220,0.66)', fontSize: 12.5, lineHeight: 17 },
  progress: { width: '100%', gap: 4, marginTop: 2 },
  track: { height: 4, borderRadius: 2, overflow: 'hidden', backgroundColor: 'rgba(255,243,220,0.16)' },
  read: { height: 4, borderRadius: 2, backgroundColor: GOLD },
  button: {
    marginTop: 4,
    paddingHorizontal: 18,
    paddingVertical: 8,
    borderRadius: 18,
    backgroundColor: GOLD,
  },
  buttonText: { color: '#1B0320', fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
});
