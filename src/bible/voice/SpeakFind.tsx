import { useEffect, useState } from 'react';
import { ActivityIndicator, Animated, ScrollView, Text, View } from 'react-native';
import { accentOf, ON_GOLD, SERIF } from '#/bible/constants';
import { search, warmUp } from '#/bible/voice/finder';
import { createListening, IDLE, type Listening } from '#/bible/voice/listening';
import type { VerseMatch } from '#/bible/voice/match';
import { Kicker } from '#/bible/widgets/Kicker';
import { Sheet, SheetScroll } from '#/bible/widgets/Sheet';
import { quietly } from '#/core/async';
import { BOOKS } from '#/core/books';
import { callFunction } from '#/core/functions';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { ease, useLoop } from '#/core/motion';
import { GOLD, RED, themed, useTheme } from '#/core/theme';
import { readPicked, removePicked } from '#/platform/files';
import { pulse, success, tick } from '#/platform/haptics';
import { micPermission, startRecording } from '#/platform/recorder';

const ears = {
  micPermission,
  startRecording,
  async take(uri: string) {
    try {
      return await readPicked(uri);
    } finally {
      removePicked(uri);
    }
  },
  ask: (body: object) => callFunction('assistant', body, 30_000),
  search,
  feel: (what: 'began' | 'ended' | 'found') => ({ began: pulse, ended: tick, found: success })[what](),
};

interface Props {
  visible: boolean;
  /** The version open in the reader. */
  version: string;
  onClose(): void;
  onPick(match: VerseMatch): void;
}

/** Finds a verse by words that the member remembers and says aloud. */
export function SpeakFind({ visible, version, onClose, onPick }: Props) {
  const styles = useStyles();
  const { dark } = useTheme();
  const [now, show] = useState(IDLE);
  const [listening] = useState(() => createListening(ears, show));
  useEffect(() => {
    if (!visible) return;
    // The first search needs a whole version in memory: it loads while the member thinks of the words.
    const timer = setTimeout(() => quietly(warmUp), 300);
    return () => {
      clearTimeout(timer);
      listening.reset();
    };
  }, [visible]);

  const acc = accentOf(dark);
  const press = () => listening.press(version);
  return (
    <Sheet visible={visible} onClose={onClose} label="Detect a verse">
      <View style={styles.head}>
        <Icon name="mic" size={18} color={acc} />
        <Kicker text="Detect a verse" acc={acc} style={styles.title} />
        <View style={styles.badge}>
          <Text style={styles.badgeText}>Works online</Text>
        </View>
        <IconButton icon="close" label="Close" onPress={onClose} style={styles.close} />
      </View>
      {now.stage === 'done' ? (
        <Results now={now} acc={acc} onPick={onPick} onAgain={press} />
      ) : (
        <SheetScroll>
          <Microphone now={now} acc={acc} onPress={press} />
        </SheetScroll>
      )}
    </Sheet>
  );
}

const EXAMPLE = 'For example: “all things work together for good”';
const START = 'Tap the microphone and say the words of the verse you remember';
const LEADS: Partial<Record<Listening['stage'], string>> = {
  listening: 'Listening… say the words you remember',
  finding: 'Finding the verse…',
};

function Microphone({ now, acc, onPress }: { now: Listening; acc: string; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { stage, error } = now;
  const listening = stage === 'listening';
  const finding = stage === 'finding';
  const ring = useLoop([{ to: 1, ms: 1100, ease: ease.quadOut }], listening);
  const grown = {
    opacity: ring.interpolate({ inputRange: [0, 1], outputRange: [0.55, 0] }),
    transform: [{ scale: ring.interpolate({ inputRange: [0, 1], outputRange: [1, 1.9] }) }],
  };
  return (
    <View style={styles.speak}>
      {/* Not `Heard`: the phone would listen to its own screen reader. */}
      <Text role="status" aria-live="polite" style={styles.lead}>
        {LEADS[stage] ?? START}
      </Text>
      <View style={styles.micPlace}>
        {listening && <Animated.View style={[styles.ring, grown]} />}
        <Press
          aria-label={finding ? 'Finding the verse' : listening ? 'Stop and find' : 'Start listening'}
          aria-busy={finding}
          disabled={finding}
          onPress={onPress}
          style={[styles.mic, listening && styles.micOn, finding && styles.micBusy]}
          held={styles.held}
        >
          {finding ? (
            <ActivityIndicator size="large" color={acc} />
          ) : (
            <Icon name={listening ? 'stop' : 'mic'} size={38} color={listening ? '#FFFFFF' : ON_GOLD} />
          )}
        </Press>
      </View>
      {stage === 'error' ? (
        <View role="alert" aria-live="assertive" style={styles.below}>
          <Text style={[ui.error, styles.centred]}>{error}</Text>
          <Text style={[ui.mute, styles.centred]}>Tap the microphone to try again</Text>
        </View>
      ) : (
        <Text style={[ui.mute, styles.below, styles.centred]}>
          {listening ? 'Tap again when you finish' : EXAMPLE}
        </Text>
      )}
    </View>
  );
}

interface ResultsProps {
  now: Listening;
  acc: string;
  onPick(match: VerseMatch): void;
  onAgain(): void;
}

function Results({ now: { heard, matches }, acc, onPick, onAgain }: ResultsProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <>
      <Heard role="status" style={styles.heard}>
        You said: <Text style={styles.words}>{`“${heard}”`}</Text>
      </Heard>
      {matches.length === 0 ? (
        <Text style={[ui.body, styles.none]}>
          No verse matches those words strongly enough. Try saying a little more of the verse, word for word.
        </Text>
      ) : (
        <ScrollView
          style={styles.list}
          contentContainerStyle={styles.cards}
          showsVerticalScrollIndicator={false}
        >
          {matches.map((match) => (
            <Match key={`${match.b}:${match.c}:${match.v}`} match={match} acc={acc} onPick={onPick} />
          ))}
        </ScrollView>
      )}
      <Button look="gold" title="Say it again" icon="mic" onPress={onAgain} />
    </>
  );
}

function Match({ match, acc, onPick }: { match: VerseMatch; acc: string; onPick(match: VerseMatch): void }) {
  const styles = useStyles();
  const { soft } = useTheme();
  const { b, c, v, end, from, score, text } = match;
  const pick = () => {
    tick();
    onPick(match);
  };
  return (
    <Press onPress={pick} style={styles.card} held={soft.down()}>
      <View style={styles.cardHead}>
        <Text style={styles.ref}>
          {`${BOOKS[b]!.name} ${c}:${v}${end ? `–${end}` : ''}`}
          <Text style={styles.version}>{`  ${from}`}</Text>
        </Text>
        <View style={[styles.score, score >= 0.85 && { backgroundColor: GREEN }]}>
          <Text style={[styles.scoreText, score >= 0.85 && { color: '#FFFFFF' }]}>
            {`${Math.round(score * 100)}% match`}
          </Text>
        </View>
      </View>
      <Text numberOfLines={4} style={styles.text}>
        {text}
      </Text>
      <Text style={[styles.open, { color: acc }]}>Open this verse ›</Text>
    </Press>
  );
}

const GREEN = '#1E7B4A';

const useStyles = themed(({ colors, soft }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  title: { flex: 1 },
  badge: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 12, backgroundColor: colors.mark },
  badgeText: { color: colors.ink, fontSize: 11.5, lineHeight: 16, fontWeight: '700' },
  close: { backgroundColor: colors.card },
  speak: { alignItems: 'center', paddingTop: 8, paddingBottom: 12 },
  lead: {
    maxWidth: 320,
    minHeight: 54,
    color: colors.ink,
    fontFamily: SERIF,
    fontSize: 19,
    lineHeight: 27,
    textAlign: 'center',
  },
  micPlace: { width: 176, height: 176, alignItems: 'center', justifyContent: 'center' },
  mic: {
    width: 92,
    height: 92,
    borderRadius: 46,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
    ...soft.up(5),
  },
  micOn: { backgroundColor: RED, boxShadow: 'none' },
  micBusy: { backgroundColor: colors.card },
  ring: { position: 'absolute', width: 92, height: 92, borderRadius: 46, backgroundColor: RED },
  held: { opacity: 0.8 },
  below: { maxWidth: 340, minHeight: 44, gap: 4 },
  centred: { textAlign: 'center' },
  heard: { color: colors.mute, fontSize: 14.5, lineHeight: 22 },
  words: { color: colors.ink, fontStyle: 'italic' },
  none: { paddingVertical: 22, textAlign: 'center' },
  list: { flexGrow: 0, flexShrink: 1, maxHeight: 460, marginHorizontal: -20 },
  cards: { gap: 12, paddingHorizontal: 20, paddingTop: 4, paddingBottom: 12 },
  card: { gap: 8, padding: 15, borderRadius: 16, backgroundColor: colors.card, ...soft.up(3) },
  cardHead: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  ref: { flex: 1, color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '800' },
  version: { color: colors.mute, fontSize: 12.5, fontWeight: '700' },
  score: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: 11, backgroundColor: colors.mark },
  scoreText: { color: colors.ink, fontSize: 12, lineHeight: 17, fontWeight: '800' },
  text: { color: colors.ink, fontFamily: SERIF, fontSize: 16, lineHeight: 25 },
  open: { fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
}));
