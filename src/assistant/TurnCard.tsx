import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { NoteView } from '#/assistant/answer/NoteView';
import { Enter } from '#/assistant/motion/Enter';
import { RozuOrb } from '#/assistant/motion/RozuOrb';
import type { Turn } from '#/assistant/turns';
import { quietly } from '#/core/async';
import { clip } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, radius, size, themed, useTheme } from '#/core/theme';
import { copyText } from '#/platform/clipboard';
import { shareText } from '#/platform/share';

const CURSOR = ' ▍';
const TICK = 24;

interface Props {
  turn: Turn;
  streaming: boolean;
  revealing: boolean;
  onRevealed(): void;
  onSave(text: string): void;
}

/** One turn of the conversation: the member's bubble, or Veyla's card with what can be done with it. */
export const TurnCard = memo(function TurnCard({ turn, streaming, revealing, onRevealed, onSave }: Props) {
  const styles = useStyles();
  const { text } = turn;
  if (turn.role === 'user')
    return (
      <Enter from={10} style={styles.bubble}>
        <LinearGradient colors={['#FFD98A', GOLD]} style={StyleSheet.absoluteFill} />
        <Text selectable style={styles.said}>
          {text}
        </Text>
      </Enter>
    );
  return (
    <Enter from={14} style={styles.card}>
      <View style={styles.stripe} />
      <View style={styles.head}>
        <RozuOrb size={22} />
        <Text style={styles.name}>VEYLA</Text>
        <View style={styles.tag}>
          <Icon name="book" size={10} color="#8F6410" />
          <Text style={styles.tagText}>SCRIPTURE-BASED</Text>
        </View>
      </View>
      {revealing ? (
        <Reveal text={text} onDone={onRevealed} />
      ) : (
        <NoteView body={streaming ? text + CURSOR : text} />
      )}
      {!streaming && (
        <View style={styles.acts}>
          <Act icon="copy-outline" text="Copy" onPress={() => quietly(() => copyText(text))} />
          <Act
            icon="share-outline"
            text="Share"
            onPress={() => quietly(() => shareText(`${text}\n\nFrom Veyla in the Halvo Orvane app`))}
          />
          <Act icon="bookmark-outline" text="Save" onPress={() => onSave(text)} />
        </View>
      )}
    </Enter>
  );
});

/** Writes an answer out that came in one piece. */
function Reveal({ text, onDone }: { text: string; onDone(): void }) {
  const [count, setCount] = useState(0);
  const step = Math.max(3, Math.ceil(text.length / 70));
  useEffect(() => {
    if (count >= text.length) return onDone();
    const timer = setTimeout(setCount, TICK, count + step);
    return () => clearTimeout(timer);
  }, [count]);
  return <NoteView body={count < text.length ? clip(text, count) + CURSOR : text} />;
}

function Act({ icon, text, onPress }: { icon: IconName; text: string; onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press aria-label={`${text} answer`} onPress={onPress} style={styles.act} held={styles.held}>
      <Icon name={icon} size={16} color={colors.mute} />
      <Text style={styles.actText}>{text}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  bubble: {
    alignSelf: 'flex-end',
    maxWidth: '86%',
    overflow: 'hidden',
    paddingVertical: 10,
    paddingHorizontal: 15,
    borderRadius: 20,
    borderBottomRightRadius: 6,
  },
  said: { color: colors.onGold, fontSize: size.strong, lineHeight: 23 },
  card: {
    gap: 12,
    overflow: 'hidden',
    paddingVertical: 14,
    paddingLeft: 18,
    paddingRight: 14,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  stripe: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4, backgroundColor: '#B5358F' },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { color: colors.ink, fontSize: size.small, fontWeight: '900', letterSpacing: 1.4 },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 3,
    paddingHorizontal: 7,
    borderRadius: radius.pill,
    backgroundColor: '#FDEFC8',
  },
  tagText: { color: '#6B4A08', fontSize: 9, fontWeight: '800', letterSpacing: 0.6 },
  acts: { flexDirection: 'row', gap: 6, marginLeft: -8 },
  act: { flexDirection: 'row', alignItems: 'center', gap: 5, minHeight: 40, paddingHorizontal: 8 },
  held: { opacity: 0.6 },
  actText: { color: colors.mute, fontSize: size.note, fontWeight: '600' },
}));
