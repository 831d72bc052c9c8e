import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Enter } from '#/assistant/motion/Enter';
import { Network } from '#/assistant/motion/Network';
import { Ripples } from '#/assistant/motion/Ripples';
import { RozuOrb } from '#/assistant/motion/RozuOrb';
import { ScanRing } from '#/assistant/motion/ScanRing';
import { RiseTitle, Typer } from '#/assistant/motion/Words';
import type { Turn } from '#/assistant/turns';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { radius, size, themed, useTheme } from '#/core/theme';

const LINES = [
  'Explains the Bible',
  'Prepares with you',
  'Prays with you',
  'Encourages you',
  'Talks with you, live',
];
const PROMISES: [IconName, string][] = [
  ['book', 'Scripture first'],
  ['time', 'Any time'],
  ['lock-closed', 'Private'],
];
const STARTERS: [icon: IconName, title: string, question: string, colours: [string, string]][] = [
  ['book', 'Understand a verse', 'Explain John 3:16 in simple words', ['#5B1260', '#8A2A91']],
  ['heart', 'Prayer', 'How do I pray when I feel far from God?', ['#9C2450', '#C9406F']],
  ['leaf', 'Peace', 'Give me 3 verses about peace and explain each', ['#1D6146', '#2E8B66']],
  ['calendar', 'Reading plan', 'A 7-day plan to read the Gospel of John', ['#1F4E8C', '#3372BD']],
  ['people', 'Church life', 'How can I join a ministry at Halvo Orvane?', ['#8A4A08', '#B56A16']],
  [
    'phone-portrait',
    'Using the app',
    'How do I message someone privately in the app?',
    ['#4A3A7A', '#6B57A8'],
  ],
];

interface Props {
  busy: boolean;
  last: Turn[];
  onAsk(question: string): void;
  onCall(): void;
  onGoOn(): void;
}

/** What Veyla is there for, before anything was asked. */
export function StartPage({ busy, last, onAsk, onCall, onGoOn }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [card, setCard] = useState({ width: 0, height: 0 });
  const before = last.findLast(({ role }) => role === 'user')?.text;
  return (
    <View style={styles.page}>
      <View
        style={styles.card}
        onLayout={({ nativeEvent: { layout } }) => setCard({ width: layout.width, height: layout.height })}
      >
        <LinearGradient colors={['#1B0320', '#3A0A3E', '#22042A']} style={StyleSheet.absoluteFill} />
        <Network {...card} />
        <ScanRing size={140}>
          <RozuOrb size={140} busy={busy} />
        </ScanRing>
        <RiseTitle text="VEYLA" style={styles.title} />
        <Text style={styles.under}>YOUR BIBLE & FAITH COMPANION</Text>
        <Typer lines={LINES} style={styles.typed} />
        <Text style={styles.about}>
          Ask about Scripture, prayer, life with God, the church, or how to use the app. Every answer points
          you back to the Word.
        </Text>
        <View>
          <Ripples radius={26} />
          <Press
            aria-label="Start a voice call with Veyla"
            onPress={onCall}
            style={styles.talk}
            held={ui.pressed}
          >
            <Icon name="call" size={19} color={colors.onGold} />
            <Text style={styles.talkText}>Talk to Veyla</Text>
            <View style={styles.live}>
              <View style={styles.dot} />
              <Text style={styles.liveText}>LIVE VOICE</Text>
            </View>
          </Press>
        </View>
        <View style={styles.promises}>
          {PROMISES.map(([icon, text]) => (
            <View key={text} style={styles.promise}>
              <Icon name={icon} size={13} color={colors.gold} />
              <Text style={styles.promiseText}>{text}</Text>
            </View>
          ))}
        </View>
      </View>
      {last.length > 0 && (
        <Press
          aria-label="Continue your last conversation with Veyla"
          onPress={onGoOn}
          style={styles.last}
          held={ui.pressed}
        >
          <Icon name="time" size={20} color={colors.primary} />
          <View style={styles.fill}>
            <Text style={ui.strong}>Continue last conversation</Text>
            {before && (
              <Text numberOfLines={1} style={ui.mute}>
                “{before}”
              </Text>
            )}
          </View>
          <Icon name="chevron-forward" size={18} color={colors.mute} />
        </Press>
      )}
      <Text role="heading" style={styles.heading}>
        START WITH
      </Text>
      <View style={styles.grid}>
        {STARTERS.map(([icon, title, question, shades], at) => (
          <Enter key={title} delay={250 + 90 * at} style={styles.cell}>
            <Press
              aria-label={question}
              onPress={() => onAsk(question)}
              style={styles.starter}
              held={styles.held}
            >
              <LinearGradient colors={shades} start={[0, 0]} end={[1, 1]} style={StyleSheet.absoluteFill} />
              <Icon name={icon} size={20} color="#FFE0A3" />
              <Text style={styles.starterTitle}>{title}</Text>
              <Text style={styles.question}>{question}</Text>
            </Press>
          </Enter>
        ))}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  page: { gap: 14 },
  card: {
    minHeight: 430,
    alignItems: 'center',
    gap: 10,
    overflow: 'hidden',
    paddingTop: 16,
    paddingBottom: 20,
    paddingHorizontal: 20,
    borderRadius: 26,
  },
  title: { color: '#FFFFFF', fontSize: 40, lineHeight: 48, fontWeight: '900', letterSpacing: 8 },
  under: {
    color: colors.gold,
    fontSize: size.tiny,
    fontWeight: '800',
    letterSpacing: 2,
    textAlign: 'center',
  },
  typed: { color: '#FFFFFF', fontSize: size.title, lineHeight: 25, fontWeight: '600' },
  about: { maxWidth: 420, color: '#DCC6E0', fontSize: size.note, lineHeight: 20, textAlign: 'center' },
  talk: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    minHeight: 52,
    marginVertical: 8,
    paddingHorizontal: 20,
    borderRadius: radius.pill,
    backgroundColor: colors.gold,
  },
  talkText: { color: colors.onGold, fontSize: size.strong, fontWeight: '800' },
  live: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 3,
    paddingHorizontal: 7,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(27,3,32,0.85)',
  },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.live },
  liveText: { color: '#FFFFFF', fontSize: 9.5, fontWeight: '800', letterSpacing: 0.8 },
  promises: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  promise: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingVertical: 5,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  promiseText: { color: '#FFFFFF', fontSize: size.small },
  last: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  fill: { flex: 1 },
  heading: { color: colors.mute, fontSize: size.small, fontWeight: '800', letterSpacing: 1.6 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  cell: { flexGrow: 1, flexBasis: '45%' },
  starter: {
    flexGrow: 1,
    minHeight: 118,
    gap: 5,
    overflow: 'hidden',
    padding: 14,
    borderRadius: radius.card,
  },
  held: { opacity: 0.9 },
  starterTitle: { color: '#FFFFFF', fontSize: size.body, fontWeight: '800' },
  question: { color: 'rgba(255,255,255,0.88)', fontSize: size.small, lineHeight: 17 },
}));
