import { memo, useRef } from 'react';
import { type GestureResponderEvent, Pressable, Text, type TextStyle, View } from 'react-native';
import { FireBadge } from '#/bible/FireBadge';
import { colorOf } from '#/bible/marks';
import { type LiveMark, markKey } from '#/bible/markTypes';
import { INLINE, letteringOf, pieceStyle, toneOf, useAccent } from '#/bible/reader/looks';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { Cited, Links, NoteBadge } from '#/bible/reader/VerseTail';
import { heldCharacter, VerseWords } from '#/bible/reader/VerseWords';
import { spanChars, wordAt, wordsOf } from '#/bible/reader/versePieces';
import { WordChooser } from '#/bible/widgets/WordChooser';
import { Icon } from '#/core/Icon';
import { useMeant } from '#/core/taps';
import { GOLD, themed, useTheme } from '#/core/theme';
import { phoneMarks } from '#/platform/focus';
import { pulse } from '#/platform/haptics';

interface VerseProps {
  n: number;
  text: string;
  mark: LiveMark | null;
}

/** One verse of the text. It follows the reader's state itself, so that a tap redraws only the verses it concerns. */
export const VerseRow = memo(function VerseRow({ n, text, mark }: VerseProps) {
  const choosing = useReaderState(({ words }) => words?.n === n);
  return (
    <>
      {mark?.title && <Tag n={n} mark={mark} />}
      {choosing ? <Chooser n={n} text={text} mark={mark} /> : <Verse n={n} text={text} mark={mark} />}
    </>
  );
});

const inkOf = (mark: LiveMark | null, accent: string): string => colorOf(mark?.color)?.ink ?? accent;

function Tag({ n, mark }: { n: number; mark: LiveMark }) {
  const styles = useStyles();
  const ink = inkOf(mark, useAccent());
  return (
    <View style={styles.tagPlace}>
      <View
        aria-label={`Your tag: ${mark.title}`}
        style={[styles.tag, { backgroundColor: `${ink}22`, borderColor: `${ink}66` }]}
      >
        <Icon name="pricetag" size={12} color={ink} />
        <Text numberOfLines={1} style={styles.tagText}>
          {mark.title}
        </Text>
        {mark.to ? (
          <Text style={styles.tagRange}>
            · v{n}–{mark.to}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

function useVerseText() {
  const { colors } = useTheme();
  const size = useReaderState((now) => now.size);
  const font = useReaderState((now) => now.font);
  return { color: colors.ink, fontSize: size, lineHeight: 1.7 * size, ...letteringOf({ font }) };
}

/** The number before a verse. Verse 1 has none: its first letter is drawn large. */
function VerseNumber({ n, size, style }: { n: number; size: number; style: TextStyle }) {
  const accent = useAccent();
  if (n === 1) return null;
  return (
    <Text style={[{ color: accent, fontWeight: '800', fontSize: Math.max(11, 0.6 * size) }, style]}>
      {`${n}  `}
    </Text>
  );
}

function Verse({ n, text, mark }: VerseProps) {
  const styles = useStyles();
  const { colors, dark } = useTheme();
  const accent = useAccent();

  const { toggleVerse, put, state, rowRef } = useReader();
  const look = useVerseText();
  const selected = useReaderState(({ selection }) => selection.includes(n));
  const tinted = useReaderState(({ tint }) => tint !== null && tint.from <= n && n <= tint.to);
  const bursting = useReaderState(
    ({ burst, book, chapter }) => burst !== null && burst === markKey(book, chapter, n),
  );
  const words = useRef<Text>(null);
  const size = look.fontSize;
  const colour = colorOf(mark?.color);
  const underlined = colour !== undefined && mark?.style === 'line';

  const press = () => {
    if (state.get().words) put({ words: null });
    else toggleVerse(n);
  };
  const hold = (event: GestureResponderEvent) => {
    const at = heldCharacter(event, words.current);
    if (at === null) return;
    pulse();
    const word = wordAt(text, at);
    put({ selection: [], words: { n, start: word, end: word } });
  };

  const marks = { 'aria-pressed': selected };
  const ground = selected
    ? styles.selected
    : colour && !underlined
      ? { backgroundColor: toneOf(colour, dark) }
      : tinted && !colour
        ? { backgroundColor: colors.mark }
        : null;
  return (
    <Pressable
      ref={rowRef(n)}
      role="button"
      aria-label={`Verse ${n}. ${text}${mark?.fire ? '. On fire' : ''}${mark?.note ? '. Has a note' : ''}`}
      accessibilityHint="Tap to select this verse. Press and hold a word to choose exact words"
      {...marks}
      {...phoneMarks(marks)}
      onPress={useMeant(press)}
      onLongPress={hold}
      style={[styles.verse, n === 1 && styles.first, ground, mark?.fire && styles.besideFlame]}
    >
      <Text selectable={false} style={look}>
        <VerseNumber n={n} size={size} style={INLINE} />
        <VerseWords
          ref={words}
          text={text}
          spans={mark?.spans}
          drop={n === 1}
          underlined={underlined}
          styleOf={(piece) => pieceStyle(piece, colour, underlined, { size, accent, dark })}
        />
        {mark?.mark && <Text style={{ color: inkOf(mark, accent) }}>{'  ✦'}</Text>}
        <Cited n={n} size={size} />
        {mark?.note && <NoteBadge n={n} size={size} ink={inkOf(mark, accent)} />}
        <Links n={n} size={size} />
      </Text>
      {underlined && <View style={[styles.bar, { backgroundColor: colour.ink }]} />}
      {selected && <View style={styles.rule} />}
      {mark?.fire && (
        <View style={styles.flame}>
          <FireBadge key={bursting ? 'lit' : 'burning'} size={17} burst={bursting} />
        </View>
      )}
    </Pressable>
  );
}

function Chooser({ n, text, mark }: VerseProps) {
  const styles = useStyles();
  const { dark } = useTheme();
  const { put, rowRef } = useReader();
  const look = useVerseText();
  const words = useReaderState((now) => now.words);
  const colour = colorOf(mark?.color);
  const spans = (mark?.spans ?? []).map((span) => {
    const [s, e] = spanChars(text, span);
    return { s, e, color: span.color, style: span.style };
  });
  return (
    <View
      ref={rowRef(n)}
      style={[styles.verse, colour && mark?.style !== 'line' && { backgroundColor: toneOf(colour, dark) }]}
    >
      <WordChooser
        words={wordsOf(text).map((word) => ({
          ...word,
          span: spans.find(({ s, e }) => s < word.e && e > word.s),
        }))}
        text={text}
        start={words?.start ?? 0}
        end={words?.end ?? 0}
        onChange={({ start, end }) => put({ words: { n, start, end } })}
        onDrag={(dragging) => put({ dragging })}
        textStyle={look}
        colorOf={colorOf}
        dark={dark}
        number={<VerseNumber n={n} size={look.fontSize} style={{ lineHeight: look.lineHeight }} />}
      />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  verse: {
    marginHorizontal: 10,
    paddingVertical: 5,
    paddingHorizontal: 12,
    borderRadius: 10,
  },
  first: { paddingTop: 12 },
  bar: { position: 'absolute', left: 0, top: 5, bottom: 5, width: 3, borderRadius: 2 },
  selected: { backgroundColor: `${GOLD}24` },
  rule: {
    position: 'absolute',
    left: 12,
    right: 12,
    bottom: 0,
    borderBottomWidth: 2,
    borderStyle: 'dotted',
    borderColor: GOLD,
  },
  besideFlame: { paddingRight: 34 },
  flame: { position: 'absolute', top: 4, right: 5, pointerEvents: 'none' },
  tagPlace: { alignItems: 'flex-start', marginTop: 12, marginBottom: 2, marginHorizontal: 20 },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    paddingHorizontal: 11,
    paddingVertical: 5,
    borderWidth: 1,
    borderRadius: 999,
  },
  tagText: { flexShrink: 1, color: colors.ink, fontSize: 13, lineHeight: 17, fontWeight: '700' },
  tagRange: { flexShrink: 0, color: colors.mute, fontSize: 12, lineHeight: 17, fontWeight: '600' },
}));
