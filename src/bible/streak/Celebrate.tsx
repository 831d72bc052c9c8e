import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { Animated, Pressable, Text, View } from 'react-native';
import { ON_GOLD } from '#/bible/constants';
import { Flame } from '#/bible/streak/Flame';
import { Medal } from '#/bible/streak/Medal';
import type { ChapterCredit } from '#/bible/streak/rules';
import { useFaces } from '#/core/fonts';
import { Press } from '#/core/kit';
import { Ground } from '#/core/Layer';
import { NATIVE } from '#/core/motion';
import { FadeLayer } from '#/core/sheets';
import { GOLD, themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

interface Props {
  event: ChapterCredit | null;
  onClose(): void;
}

/** A moment of joy after a chapter: the day's flame, or a new medal. */
export function Celebrate({ event, onClose }: Props) {
  const styles = useStyles();
  if (!event) return null;
  return (
    <FadeLayer onClose={onClose} ms={260} style={styles.dim}>
      <Ground onPress={onClose} />
      <Card event={event} onClose={onClose} />
    </FadeLayer>
  );
}

function Card({ event, onClose }: { event: ChapterCredit; onClose(): void }) {
  const styles = useStyles();
  const inside = useFocusInside<View>(
    event.medals[0] ? `New medal: ${event.medals[0].title}` : 'Today is done',
  );
  const [grown] = useState(() => new Animated.Value(0));
  useEffect(() => {
    grown.setValue(0);
    const spring = Animated.spring(grown, { toValue: 1, friction: 5, tension: 70, useNativeDriver: NATIVE });
    spring.start();
    return () => spring.stop();
  }, [event]);
  return (
    <View ref={inside} role="dialog" aria-modal style={styles.card}>
      <LinearGradient colors={['#5B1260', '#2E0836', '#150320']} style={styles.night}>
        <Pressable tabIndex={-1} onPress={onClose} style={styles.inner}>
          <Rays />
          <Animated.View style={[styles.content, { transform: [{ scale: grown }] }]}>
            {event.medals.length > 0 ? <NewMedal event={event} /> : <TodayDone streak={event.streak} />}
          </Animated.View>
        </Pressable>
        <Press onPress={onClose} style={styles.amen} held={styles.held}>
          <Text style={styles.amenText}>Amen</Text>
        </Press>
      </LinearGradient>
    </View>
  );
}

function NewMedal({ event }: { event: ChapterCredit }) {
  const styles = useStyles();
  const { bold, italic } = useFaces();
  const [medal, ...others] = event.medals;
  return (
    <>
      <View style={styles.heart}>
        <Medal m={medal!} earned size={110} bare />
      </View>
      <Text style={styles.kicker}>NEW MEDAL</Text>
      <Text role="heading" style={[styles.title, bold]}>
        {medal!.title}
      </Text>
      <Text style={[styles.verse, italic]}>{medal!.verse}</Text>
      {others.length > 0 && (
        <Text style={styles.more}>{`+${others.length} more medal${others.length > 1 ? 's' : ''}`}</Text>
      )}
    </>
  );
}

function TodayDone({ streak }: { streak: number }) {
  const styles = useStyles();
  const { bold } = useFaces();
  return (
    <>
      <View style={styles.heart}>
        <Flame size={80} />
      </View>
      <Text style={styles.kicker}>TODAY IS DONE</Text>
      <Text role="heading" style={[styles.title, bold]}>
        {`${streak} day${streak === 1 ? '' : 's'} in the Word`}
      </Text>
      <Text style={styles.line}>
        {streak === 1
          ? 'A new streak begins. Come back tomorrow to keep the flame burning.'
          : 'Your flame is lit for today. See you tomorrow.'}
      </Text>
    </>
  );
}

const RAYS = Array.from({ length: 12 }, (_, i) => `${30 * i}deg`);
const ROUND = [
  { to: 1, ms: 9000 },
  { to: 0, ms: 0 },
];

function Rays() {
  const styles = useStyles();
  return (
    <Moving steps={ROUND} repeat turn={ramp(0, 360)} style={styles.rays}>
      {RAYS.map((angle) => (
        <View key={angle} style={[styles.turned, { transform: [{ rotate: angle }] }]}>
          <View style={styles.ray} />
        </View>
      ))}
    </Moving>
  );
}

const HEART = 150;
/** Length of a ray: from the heart to beyond the card's furthest corner. */
const REACH = 480;
const SPREAD = 56;

const useStyles = themed(() => ({
  dim: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(20,3,28,0.88)' },
  card: {
    width: '86%',
    maxWidth: 350,
    borderRadius: 32,
    boxShadow: '0px 18px 60px rgba(155,60,196,0.45)',
  },
  night: {
    alignItems: 'center',
    overflow: 'hidden',
    paddingBottom: 26,
    borderRadius: 32,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.35)',
  },
  inner: { alignSelf: 'stretch', alignItems: 'center', paddingTop: 30, paddingHorizontal: 24 },
  rays: { position: 'absolute', top: 30 + HEART / 2 - REACH, width: 2 * REACH, height: 2 * REACH },
  turned: { position: 'absolute', left: REACH - SPREAD, width: 2 * SPREAD, height: 2 * REACH },
  // A triangle with its point in the middle.
  ray: {
    width: 0,
    height: 0,
    borderTopWidth: REACH,
    borderTopColor: 'rgba(249,178,51,0.1)',
    borderLeftWidth: SPREAD,
    borderLeftColor: 'transparent',
    borderRightWidth: SPREAD,
    borderRightColor: 'transparent',
  },
  content: { alignItems: 'center' },
  heart: { height: HEART, alignItems: 'center', justifyContent: 'center' },
  kicker: { marginTop: 10, color: GOLD, fontSize: 13, lineHeight: 18, fontWeight: '800', letterSpacing: 2.4 },
  title: { marginTop: 6, color: '#FFFFFF', fontSize: 27, lineHeight: 34, textAlign: 'center' },
  verse: { marginTop: 4, color: '#E7CFEA', fontSize: 16, lineHeight: 23, textAlign: 'center' },
  line: { marginTop: 8, color: '#E7CFEA', fontSize: 15, lineHeight: 22, textAlign: 'center' },
  more: { marginTop: 10, color: GOLD, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  amen: {
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 22,
    minWidth: 150,
    minHeight: 48,
    paddingHorizontal: 34,
    borderRadius: 24,
    backgroundColor: GOLD,
  },
  held: { opacity: 0.75 },
  amenText: { color: ON_GOLD, fontSize: 16, lineHeight: 21, fontWeight: '800' },
}));
