import { LinearGradient } from 'expo-linear-gradient';
import { useMemo, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { KIDS_PLAYLIST, NAMED, PREFERRED } from '#/kids/cartoons/settings';
import { inOrder } from '#/kids/cartoons/titles';
import { Art } from '#/kids/kit/Art';
import { Clay, ClayText } from '#/kids/kit/Clay';
import { K, tileColour } from '#/kids/kit/palette';
import { StarPill, TopBar } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn, useStars } from '#/kids/stars';
import { Thumb } from '#/teaching/cards/Thumb';
import { usePlaylist } from '#/teaching/catalogue/useVideos';
import type { CatalogueVideo } from '#/teaching/catalogue/video';
import { VideoPlayer } from '#/teaching/player/VideoPlayer';

/** The cartoons of the church's playlist, and one of them in the player. */
export function Watch({ onBack }: { onBack(): void }) {
  const { stars } = useStars();
  const { column } = useKidsWidth();
  const { items, status, retry } = usePlaylist(KIDS_PLAYLIST);
  // Not its place: a playlist that is read again may have others before it.
  const [opened, setOpened] = useState<string | null>(null);
  const cartoons = useMemo(() => inOrder(items, PREFERRED, NAMED), [items]);
  const at = cartoons.findIndex(({ videoId }) => videoId === opened);
  const shown = cartoons[at];

  const open = (place: number) => {
    const { videoId } = cartoons[place]!;
    setOpened(videoId);
    earn(`watch:${videoId}`);
  };

  return (
    <LinearGradient colors={['#E3F1FF', '#FFE6F0']} style={styles.fill}>
      <TopBar title="Watch" onBack={shown ? () => setOpened(null) : onBack} right={<StarPill n={stars} />} />
      {shown ? (
        <>
          <View style={styles.frame}>
            <VideoPlayer
              video={shown}
              boxWidth={column - 32 - 8}
              closed
              onPrev={at > 0 ? () => open(at - 1) : undefined}
              onNext={at < cartoons.length - 1 ? () => open(at + 1) : undefined}
            />
          </View>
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
            {status === 'loading' && (
              <ActivityIndicator size="large" color={K.pink} accessibilityLabel="Loading" />
            )}
            {status === 'error' && <Failed again={retry} />}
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
    <View role="alert" aria-live="assertive" style={styles.failed}>
      <Text style={styles.hello}>The cartoons could not load 📡</Text>
      <Text style={styles.line}>Ask a grown-up to check the internet.</Text>
      <ClayText small title="Try again" icon="🔁" color={K.blue} onPress={again} />
    </View>
  );
}

interface CardProps {
  cartoon: CatalogueVideo;
  color: string;
  width: number;
  onPress(): void;
}

function CartoonCard({ cartoon, color, width, onPress }: CardProps) {
  const { videoId, title, length } = cartoon;
  const { earned } = useStars();
  return (
    <Clay label={`Watch ${title}`} color={color} radius={28} onPress={onPress}>
      <View style={styles.card}>
        <View style={[styles.picture, { width, height: (width * 9) / 16 }]}>
          <Thumb video={cartoon} style={styles.film} />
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

function Row({ cartoon, onPress }: { cartoon: CatalogueVideo; onPress(): void }) {
  return (
    <Clay label={cartoon.title} color="#fff" radius={22} onPress={onPress}>
      <View style={styles.row}>
        <Thumb video={cartoon} style={styles.small} />
        <Text maxFontSizeMultiplier={1.2} numberOfLines={3} style={styles.rowName}>
          {cartoon.title}
        </Text>
      </View>
    </Clay>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  frame: {
    alignSelf: 'center',
    overflow: 'hidden',
    borderRadius: 24,
    borderWidth: 4,
    borderColor: '#fff',
    backgroundColor: '#000',
  },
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
  film: { ...StyleSheet.absoluteFill, backgroundColor: '#DDF3FF' },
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
