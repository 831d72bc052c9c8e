import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { Animated, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Icon, type IconName } from '#/core/Icon';
import { Button, IconButton } from '#/core/kit';
import { useInsets, useWide } from '#/core/layout';
import { ease, useTrack } from '#/core/motion';
import { Picture } from '#/core/Picture';
import { GOLD, Theme } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { Book3D } from '#/teaching/book/Book3D';
import {
  type BookData,
  type BookProgress,
  type BuiltinBook,
  chaptersOf,
  readingTime,
  wordsOf,
} from '#/teaching/book/book';
import { Sparks } from '#/teaching/book/Sparks';

export const NIGHT = '#140C0B';

interface Props {
  book: BuiltinBook;
  data: BookData;
  saved: BookProgress | null;
  /** The saved place has been read: before that, a start would write over it. */
  ready: boolean;
  onRead(): void;
  onListen(): void;
  onContents(): void;
  onClose(): void;
}

/** The cover page: the book in the hand, the ways into it, and what it is about. */
export function CoverScreen(props: Props) {
  const { book, data, saved, ready } = props;
  const insets = useInsets();
  const window = useWide();
  const faces = useFaces();
  const width = Math.min(0.56 * window.width, 270);
  const opened = useTrack(1, 1100, ease.cubicOut, 0);
  const between = (from: number, to: number) =>
    opened.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  const reading = saved && Math.round(100 * saved.pct);
  return (
    <Theme name="night">
      <LinearGradient colors={['#3B2113', '#21130F', NIGHT]} locations={[0, 0.45, 1]} style={styles.page}>
        <Glow from={0.35} to={0.75} style={styles.light}>
          <LinearGradient colors={['rgba(249,178,51,0.34)', 'rgba(249,178,51,0)']} style={styles.fill} />
        </Glow>
        <Sparks />
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[
            styles.column,
            { paddingTop: insets.top + 8, paddingBottom: insets.bottom + 30 },
          ]}
        >
          <View style={styles.top}>
            <IconButton icon="chevron-down" label="Close" onPress={props.onClose} style={styles.round} />
            <FitText style={[styles.kicker, styles.house]}>HALVO ORVANE BOOKS</FitText>
            <IconButton icon="list" label="Contents" onPress={props.onContents} style={styles.round} />
          </View>
          <Animated.View
            style={[
              styles.stage,
              { opacity: opened, transform: [{ translateY: between(40, 0) }, { scale: between(0.86, 1) }] },
            ]}
          >
            <Glow from={0.35} to={0.7} style={[styles.halo, haloOf(width)]} />
            <Book3D book={book} w={width} />
          </Animated.View>
          <Animated.View style={[styles.words, { opacity: opened }]}>
            <Text style={styles.hint}>Swipe to turn the book · tap to open it</Text>
            <Text role="heading" style={[styles.title, faces.bold]}>
              {book.title}
            </Text>
            <Text style={styles.subtitle}>{book.subtitle.toUpperCase()}</Text>
            <Text style={styles.by}>by {book.speaker}</Text>
            <View style={styles.stats}>
              <Stat icon="albums-outline" text={`${chaptersOf(data.parts)} chapters`} />
              <Text style={styles.dot}>·</Text>
              <Stat icon="time-outline" text={`${readingTime(wordsOf(data.parts))} read`} />
            </View>
            <Button
              look="gold"
              icon={saved ? 'book' : 'book-outline'}
              title={saved ? 'Continue reading' : 'Start reading'}
              disabled={!ready}
              onPress={props.onRead}
              style={styles.button}
            />
            <Button
              look="plain"
              icon="headset"
              title="Listen · Veyla reads it to you"
              label="Listen to the book"
              disabled={!ready}
              onPress={props.onListen}
              style={[styles.button, styles.quiet]}
            />
            {saved && (
              <View style={styles.progress}>
                <View style={styles.track}>
                  <View style={[styles.read, { width: `${Math.max(2, reading!)}%` }]} />
                </View>
                <Text style={styles.place}>
                  {reading}% read · {saved.label}
                </Text>
              </View>
            )}
            <Button outline icon="list" title="Contents" onPress={props.onContents} style={styles.contents} />
            <Section title="ABOUT THIS BOOK">
              {data.blurb.map((text, at) => (
                <Text key={at} style={[styles.text, at === data.blurb.length - 1 && styles.closing]}>
                  {text}
                </Text>
              ))}
            </Section>
            <Section title="ABOUT THE AUTHOR">
              <View style={styles.author}>
                <Picture source={book.author} style={styles.portrait} />
                <View style={styles.names}>
                  <Text style={styles.name}>{book.speaker}</Text>
                  <Text style={styles.church}>Halvo Orvane Fellowship</Text>
                </View>
              </View>
              {data.author_bio.map((text, at) => (
                <Text key={at} style={styles.text}>
                  {text}
                </Text>
              ))}
            </Section>
            <Text style={styles.rights}>{data.rights}</Text>
          </Animated.View>
        </ScrollView>
      </LinearGradient>
    </Theme>
  );
}

const SWELL = [
  { to: 1, ms: 2600, ease: ease.sineInOut },
  { to: 0, ms: 2600, ease: ease.sineInOut },
];

function Glow({
  from,
  to,
  style,
  children,
}: {
  from: number;
  to: number;
  style: object;
  children?: ReactNode;
}) {
  return (
    <Moving aria-hidden repeat steps={SWELL} opacity={ramp(from, to)} style={style}>
      {children}
    </Moving>
  );
}

/** Soft to its edge: a small disc, and a shadow that makes it one and a half books wide. */
const haloOf = (width: number) => ({
  width: 0.5 * width,
  height: 0.5 * width,
  borderRadius: 0.25 * width,
  boxShadow: `0px 0px ${Math.round(0.25 * width)}px ${Math.round(0.25 * width)}px rgba(249,178,51,0.55)`,
});

const Stat = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.stat}>
    <Icon name={icon} size={16} color={GOLD} />
    <Text style={styles.figure}>{text}</Text>
  </View>
);

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text role="heading" style={styles.kicker}>
      {title}
    </Text>
    {children}
  </View>
);

const CREAM = '#FFF3DC';
const SOFT = 'rgba(255,243,220,0.74)';

const styles = StyleSheet.create({
  page: { flex: 1 },
  fill: { flex: 1 },
  light: { position: 'absolute', top: 0, left: 0, right: 0, height: 260, pointerEvents: 'none' },
  column: { width: '100%', maxWidth: 560, alignSelf: 'center', paddingHorizontal: 22 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  house: { flex: 1, textAlign: 'center' },
  round: { backgroundColor: 'rgba(255,243,220,0.1)', boxShadow: 'none' },
  kicker: { color: GOLD, fontSize: 12, lineHeight: 17, fontWeight: '800', letterSpacing: 2 },
  stage: { alignItems: 'center', justifyContent: 'center', paddingTop: 34, paddingBottom: 26 },
  halo: { position: 'absolute', backgroundColor: 'rgba(249,178,51,0.55)' },
  words: { gap: 10 },
  hint: { color: 'rgba(255,243,220,0.6)', fontSize: 12.5, lineHeight: 17, textAlign: 'center' },
  title: { marginTop: 10, color: CREAM, fontSize: 32, lineHeight: 40, textAlign: 'center' },
  subtitle: {
    color: GOLD,
    fontSize: 12.5,
    lineHeight: 18,
    fontWeight: '700',
    letterSpacing: 1.8,
    textAlign: 'center',
  },
  by: { color: SOFT, fontSize: 14.5, lineHeight: 20, textAlign: 'center' },
  stats: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: 10,
    marginTop: 2,
    marginBottom: 8,
  },
  stat: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { color: SOFT, fontSize: 14, lineHeight: 19 },
  figure: { color: CREAM, fontSize: 13.5, lineHeight: 19, fontWeight: '600' },
  button: { boxShadow: 'none' },
  quiet: { backgroundColor: 'rgba(255,243,220,0.11)' },
  progress: { gap: 7, marginTop: 6 },
  track: { height: 5, borderRadius: 3, overflow: 'hidden', backgroundColor: 'rgba(255,243,220,0.16)' },
  read: { height: 5, borderRadius: 3, backgroundColor: GOLD },
  place: { color: SOFT, fontSize: 13, lineHeight: 18, textAlign: 'center' },
  contents: { alignSelf: 'center', borderColor: 'rgba(255,243,220,0.28)', boxShadow: 'none' },
  section: { gap: 12, marginTop: 26 },
  text: { color: SOFT, fontSize: 15, lineHeight: 24 },
  closing: { color: GOLD, fontWeight: '700' },
  author: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  portrait: { width: 64, height: 64, borderRadius: 32 },
  names: { flex: 1, minWidth: 0 },
  name: { color: CREAM, fontSize: 16, lineHeight: 22, fontWeight: '800' },
  church: { color: SOFT, fontSize: 13, lineHeight: 18 },
  rights: {
    marginTop: 26,
    color: 'rgba(255,243,220,0.5)',
    fontSize: 11.5,
    lineHeight: 17,
    textAlign: 'center',
  },
});
