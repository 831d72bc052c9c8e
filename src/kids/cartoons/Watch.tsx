import { LinearGradient } from 'expo-linear-gradient';
import { useMemo, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useLoad } from '#/core/async';
import { Picture } from '#/core/Picture';
import { Art } from '#/kids/kit/Art';
import { Clay, ClayText } from '#/kids/kit/Clay';
import { K, tileColour } from '#/kids/kit/palette';
import { StarPill, TopBar } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn, useStars } from '#/kids/stars';
import { CartoonPlayer } from './CartoonPlayer';
import { type Cartoon, readCartoons } from './playlist';
import { NAMED, PREFERRED, pictureOf } from './settings';
import { inOrder } from './titles';

/** The cartoons of the church's playlist, and one of them in the player. */
export function Watch({ onBack }: { onBack(): void }) {
  const { stars } = useStars();
  const { column } = useKidsWidth();
  const { data, error, loading, reload } = useLoad(readCartoons, []);
  const [at, setAt] = useState<number | null>(null);
  const cartoons = useMemo(() => inOrder(data ?? [], PREFERRED, NAMED), [data]);
  const shown = at === null ? undefined : cartoons[at];

  const open = (place: number) => {
    setAt(place);
    earn(`watch:${cartoons[place]!.videoId}`);
  };

  return (
    <LinearGradient colors={['#E3F1FF', '#FFE6F0']} style={styles.fill}>
      <TopBar title="Watch" onBack={shown ? () => setAt(null) : onBack} right={<StarPill n={stars} />} />
      {shown && at !== null ? (
        <>
          <CartoonPlayer
            key={shown.videoId}
            cartoon={shown}
            width={column - 32 - 8}
            onPrev={at > 0 ? () => open(at - 1) : undefined}
            onNext={at < cartoons.length - 1 ? () => open(at + 1) : undefined}
          />
          <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.scrolled}>
            <View style={[styles.column, { width: column }]}>
              <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.title}>
                {shown.title}
              </Text>
              <Text role="heading" style={styles.next}>
                Up next
              </Text>
              {cartoons.map((cartoon, i) =>
                i === at ? null : <Row key={cartoon.videoId} cartoon={cartoon} onPress={() => open(i)} />,
              )}
            </View>
          </ScrollView>
        </>
      ) : (
        <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.scrolled}>
          <View style={[styles.column, { width: column }]}>
            <View style={styles.intro}>
              <Art name="kid_boy2" size={92} />
              <View style={styles.bubble}>
                <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.hello}>
                  The King of Kings 👑
                </Text>
                <Text maxFontSizeMultiplier={1.2} style={styles.line}>
                  The story of Jesus. Watch a cartoon and earn a star!
                </Text>
              </View>
            </View>
            {loading && <ActivityIndicator size="large" color={K.pink} accessibilityLabel="Loading" />}
            {!loading && error && <Failed again={reload} />}
            {cartoons.map((cartoon, i) => (
              <CartoonCard
                key={cartoon.videoId}
                cartoon={cartoon}
                color={tileColour(i)}
                width={column - 32 - 16}
                onPress={() => open(i)}
              />
            ))}
          </View>
        </ScrollView>
      )}
    </LinearGradient>
  );
}

function Failed({ again }: { again(): void }) {
  return (
    <View role="alert" style={styles.failed}>
      <Text style={styles.hello}>The cartoons could not load 📡</Text>
      <Text style={styles.line}>Ask a grown-up to check the internet.</Text>
      <ClayText small title="Try again" icon="🔁" color={K.blue} onPress={again} />
    </View>
  );
}

interface CardProps {
  cartoon: Cartoon;
  color: string;
  width: number;
  onPress(): void;
}

function CartoonCard({ cartoon: { videoId, title, length }, color, width, onPress }: CardProps) {
  const { earned } = useStars();
  return (
    <Clay label={`Watch ${title}`} color={color} radius={28} onPress={onPress}>
      <View style={styles.card}>
        <View style={[styles.picture, { width, height: (width * 9) / 16 }]}>
          <Picture source={{ uri: pictureOf(videoId) }} style={StyleSheet.absoluteFill} />
          <View style={styles.disc}>
            <Text allowFontScaling={false} style={styles.sign}>
              ▶
            </Text>
          </View>
          {length !== '' && <Text style={styles.length}>{length}</Text>}
          {earned[`watch:${videoId}`] && (
            <Text allowFontScaling={false} style={styles.star}>
              ⭐
            </Text>
          )}
        </View>
        <Text maxFontSizeMultiplier={1.2} numberOfLines={2} style={styles.name}>
          {title}
        </Text>
      </View>
    </Clay>
  );
}

function Row({ cartoon: { videoId, title }, onPress }: { cartoon: Cartoon; onPress(): void }) {
  return (
    <Clay label={title} color="#fff" radius={22} onPress={onPress}>
      <View style={styles.row}>
        <Picture source={{ uri: pictureOf(videoId) }} style={styles.small} />
        <Text maxFontSizeMultiplier={1.2} numberOfLines={3} style={styles.rowName}>
          {title}
        </Text>
      </View>
    </Clay>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  scrolled: { alignItems: 'center', paddingTop: 8, paddingBottom: 28 },
  column: { gap: 16, paddingHorizontal: 16 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '900', color: K.ink },
  next: { fontSize: 16, fontWeight: '900', color: K.rose },
  intro: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bubble: {
    flex: 1,
    gap: 4,
    padding: 16,
    borderRadius: 22,
    borderBottomLeftRadius: 6,
    backgroundColor: '#fff',
  },
  hello: { fontSize: 18, lineHeight: 24, fontWeight: '900', color: K.ink },
  line: { fontSize: 15, lineHeight: 21, fontWeight: '700', color: K.soft },
  failed: { alignItems: 'center', gap: 10, padding: 22, borderRadius: 28, backgroundColor: '#fff' },
  card: { gap: 8, padding: 8, paddingBottom: 12 },
  picture: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 22,
    backgroundColor: 'rgba(255, 255, 255, 0.4)',
  },
  disc: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
    backgroundColor: 'rgba(255, 255, 255, 0.92)',
  },
  sign: { marginLeft: 4, fontSize: 28, color: K.pink },
  length: {
    position: 'absolute',
    right: 10,
    bottom: 10,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 9,
    overflow: 'hidden',
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
    color: '#fff',
    fontSize: 13,
    fontWeight: '800',
  },
  star: { position: 'absolute', top: 8, left: 10, fontSize: 26, color: '#000' },
  name: { paddingHorizontal: 8, fontSize: 17, lineHeight: 22, fontWeight: '900', color: '#fff' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 8 },
  small: { width: 120, height: 68, borderRadius: 14, backgroundColor: '#E9DDE6' },
  rowName: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '800', color: K.ink },
});
