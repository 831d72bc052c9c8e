import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { ON_GOLD, PLUM } from '#/bible/constants';
import { bookInfo } from '#/bible/intros';
import { sectionOf } from '#/bible/sections';
import { Fact } from '#/bible/widgets/Fact';
import { HeroImages } from '#/bible/widgets/HeroImages';
import { OfflineBadge } from '#/bible/widgets/OfflineBadge';
import { BOOKS, VERSIONS } from '#/core/books';
import { useFaces } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, size } from '#/core/theme';
import { FitText } from '#/platform/FitText';

interface Props {
  /** Book and chapter, counted from 0. */
  b: number;
  c: number;
  /** How many verses the chapter has. */
  count: number;
  /** How long the chapter takes to read. */
  minutes: number;
  mode: 'text' | 'orig';
  isOT: boolean;
  version: string;
  /** The chapter was read today. */
  readNow: boolean;
  onBadge(): void;
  onSpeak(): void;
}

/** The head of a chapter: where the reader is, and what the book is about. */
export function ChapterHero({ b, c, count, minutes, mode, isOT, version, readNow, onBadge, onSpeak }: Props) {
  const faces = useFaces();
  const wide = useWindowDimensions().width >= 600;
  const { name, chapters } = BOOKS[b]!;
  const testament = isOT ? 'OLD TESTAMENT' : 'NEW TESTAMENT';
  const versionName = VERSIONS.find(({ code }) => code === version)?.name ?? '';
  const badge =
    mode === 'text' ? `${version} · ${versionName}` : `${isOT ? 'Hebrew' : 'Greek'} · English interlinear`;
  return (
    <View style={styles.place}>
      <View style={styles.card}>
        <LinearGradient
          colors={['#4A0F50', PLUM, '#1B0320']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          style={styles.ground}
        />
        <HeroImages />
        <LinearGradient
          colors={['rgba(18,2,26,0.62)', 'rgba(18,2,26,0.12)']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={styles.ground}
        />
        <View style={styles.frame} />
        <View style={[styles.content, wide && styles.side]}>
          {wide && <About book={b} wide />}
          <View style={[styles.main, wide && styles.rest]}>
            <Text style={[styles.section, faces.condensed]}>
              {`${testament}  ·  ${sectionOf(b).toUpperCase()}`}
            </Text>
            <BookName name={name} />
            <Text style={[styles.chapter, faces.condensed]}>{`CHAPTER ${c + 1}  ·  ${chapters} IN ALL`}</Text>
            <View style={styles.facts}>
              <Press onPress={onBadge} style={styles.badge} held={styles.held}>
                <Text numberOfLines={1} style={styles.badgeText}>
                  {badge}
                </Text>
                <Icon
                  name={mode === 'text' ? 'chevron-down' : 'information-circle'}
                  size={15}
                  color={ON_GOLD}
                />
              </Press>
              {count > 0 && <Fact icon="list" text={`${count} verses`} />}
              {mode === 'text' ? <Fact icon="time-outline" text={`${minutes} min read`} /> : <OfflineBadge />}
              {readNow && <Fact icon="flame" text="Read today" />}
            </View>
            <Press
              aria-label="Detect a verse: say the words and find where they are. Works online"
              onPress={onSpeak}
              style={styles.speak}
              held={styles.held}
            >
              <View style={styles.disc}>
                <Icon name="mic" size={19} color={ON_GOLD} />
              </View>
              <View>
                <Text style={styles.speakTitle}>Detect a verse</Text>
                <Text style={styles.speakText}>Works online</Text>
              </View>
            </Press>
          </View>
          {!wide && <About book={b} />}
        </View>
      </View>
    </View>
  );
}

/** On one line, as large as it fits. */
function BookName({ name }: { name: string }) {
  const faces = useFaces();
  return (
    <FitText role="heading" style={[styles.name, faces.bold]}>
      {name}
    </FitText>
  );
}

function About({ book, wide }: { book: number; wide?: boolean }) {
  const faces = useFaces();
  const info = bookInfo(book);
  if (!info) return null;
  const lines = wide ? 4 : 3;
  return (
    <View style={[styles.about, wide && styles.aboutSide]}>
      <Text style={[styles.label, faces.condensed]}>WRITTEN BY</Text>
      <Text numberOfLines={2} style={[styles.author, faces.italic]}>
        {info.author}
      </Text>
      {info.bio ? (
        <Text numberOfLines={lines} style={[styles.prose, faces.regular]}>
          {info.bio}
        </Text>
      ) : null}
      <View style={styles.divider} />
      <Text style={[styles.label, faces.condensed]}>ABOUT THE BOOK</Text>
      <Text numberOfLines={lines} style={[styles.prose, faces.regular]}>
        {info.about}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { width: '100%', maxWidth: 760, alignSelf: 'center', paddingHorizontal: 14, paddingTop: 10 },
  card: {
    overflow: 'hidden',
    borderRadius: 26,
    backgroundColor: PLUM,
    boxShadow: '0px 10px 26px rgba(27,3,32,0.35)',
  },
  ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  frame: {
    position: 'absolute',
    top: 8,
    right: 8,
    bottom: 8,
    left: 8,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.4)',
    borderRadius: 19,
    pointerEvents: 'none',
  },
  content: { gap: 20, paddingHorizontal: 24, paddingVertical: 26 },
  side: { flexDirection: 'row', alignItems: 'center', gap: 28 },
  main: { alignItems: 'flex-start' },
  rest: { flex: 1 },
  section: { color: GOLD, fontSize: 12, lineHeight: 18, letterSpacing: 1.4 },
  name: { alignSelf: 'stretch', marginTop: 4, color: '#FFFFFF', fontSize: 42, lineHeight: 52 },
  chapter: {
    marginTop: 4,
    color: 'rgba(255,255,255,0.85)',
    fontSize: 14,
    lineHeight: 21,
    letterSpacing: 1.6,
  },
  facts: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 16 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    minHeight: 32,
    paddingHorizontal: 13,
    borderRadius: 16,
    backgroundColor: GOLD,
  },
  badgeText: { flexShrink: 1, color: ON_GOLD, fontSize: size.small, lineHeight: 17, fontWeight: '800' },
  held: { opacity: 0.75 },
  speak: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 11,
    marginTop: 16,
    paddingVertical: 6,
    paddingLeft: 6,
    paddingRight: 20,
    borderRadius: 28,
    backgroundColor: '#FFFFFF',
  },
  disc: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  speakTitle: { color: PLUM, fontSize: 14.5, lineHeight: 19, fontWeight: '800' },
  speakText: { color: '#74607A', fontSize: 11.5, lineHeight: 15 },
  about: {
    gap: 3,
    padding: 16,
    borderRadius: 16,
    backgroundColor: 'rgba(18,2,26,0.45)',
  },
  aboutSide: { width: '40%', maxWidth: 340 },
  label: { color: GOLD, fontSize: size.tiny, lineHeight: 16, letterSpacing: 1.4 },
  author: { color: '#FFFFFF', fontSize: size.strong, lineHeight: 23 },
  prose: { color: 'rgba(255,255,255,0.8)', fontSize: 13, lineHeight: 19 },
  divider: {
    width: 34,
    height: 2,
    marginVertical: 9,
    borderRadius: 1,
    backgroundColor: 'rgba(249,178,51,0.6)',
  },
});
