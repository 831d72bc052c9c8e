import { memo } from 'react';
import { Pressable, Text, View } from 'react-native';
import { ON_GOLD, SERIF } from '#/bible/constants';
import { strongLabel, type Word } from '#/bible/interlinear';
import { useHebrewFace } from '#/bible/widgets/hebrewFace';
import { Press } from '#/core/kit';
import { size, themed } from '#/core/theme';

interface Props {
  /** The verse's number. */
  n: number;
  words?: Word[];
  english?: string;
  hebrew: boolean;
  /** Reading text size in points. */
  size: number;
  acc: string;
  focused: boolean;
  onWord(word: Word, n: number): void;
  onLong(n: number): void;
}

/** A verse in Hebrew or Greek, each word over its sound and meaning. Only changed values draw it again. */
export const IlVerse = memo(function IlVerse(props: Props) {
  const styles = useStyles();
  const { n, words = [], english, hebrew, size, acc, focused, onWord, onLong } = props;
  const big = Math.round(size * (hebrew ? 1.35 : 1.15));
  const wordSize = { fontSize: big, lineHeight: Math.round(big * 1.45) };
  const hebrewFace = useHebrewFace();
  const hold = () => onLong(n);
  return (
    // Not one button for screen readers: the words inside it are.
    <Pressable
      accessible={false}
      tabIndex={-1}
      onLongPress={hold}
      style={[styles.card, focused && styles.focused]}
    >
      <View style={styles.top}>
        <View style={styles.pill}>
          <Text style={styles.number}>{n}</Text>
        </View>
        {english ? <Text style={styles.english}>{english}</Text> : null}
      </View>
      <View style={[styles.words, hebrew && styles.leftwards]}>
        {words.map((word, i) => (
          <Press
            key={i}
            onPress={() => onWord(word, n)}
            onLongPress={hold}
            style={styles.cell}
            held={styles.held}
          >
            <Text style={[styles.word, wordSize, hebrew && [styles.hebrew, hebrewFace]]}>{word[0]}</Text>
            <Text numberOfLines={1} style={styles.sound}>
              {word[1]}
            </Text>
            <Text numberOfLines={2} style={[styles.gloss, { color: acc }]}>
              {word[2]}
            </Text>
            {strongLabel(word[3]) ? <Text style={styles.strong}>{strongLabel(word[3])}</Text> : null}
          </Press>
        ))}
      </View>
    </Pressable>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  card: {
    gap: 12,
    padding: 14,
    borderRadius: 18,
    borderWidth: 1.5,
    borderColor: 'transparent',
    backgroundColor: colors.card,
    userSelect: 'none',
    cursor: 'auto',
    ...soft.up(3),
  },
  focused: { borderColor: colors.gold },
  top: { flexDirection: 'row', gap: 11 },
  pill: {
    alignSelf: 'flex-start',
    alignItems: 'center',
    minWidth: 30,
    marginTop: 1,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 12,
    backgroundColor: colors.gold,
  },
  number: { color: ON_GOLD, fontSize: 13, lineHeight: 19, fontWeight: '800' },
  english: {
    flex: 1,
    color: colors.mute,
    fontFamily: SERIF,
    fontStyle: 'italic',
    fontSize: size.body,
    lineHeight: 23,
  },
  words: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  leftwards: { flexDirection: 'row-reverse' },
  cell: {
    alignItems: 'center',
    minWidth: 52,
    paddingHorizontal: 7,
    paddingVertical: 6,
    borderRadius: 12,
  },
  held: { backgroundColor: colors.mark },
  word: { color: colors.ink, textAlign: 'center' },
  hebrew: { writingDirection: 'rtl' },
  sound: { color: colors.mute, fontSize: 12, lineHeight: 17, fontStyle: 'italic' },
  gloss: { maxWidth: 120, fontSize: 13, lineHeight: 17, fontWeight: '700', textAlign: 'center' },
  strong: { marginTop: 2, color: colors.mute, fontSize: 10.5, lineHeight: 14 },
}));
