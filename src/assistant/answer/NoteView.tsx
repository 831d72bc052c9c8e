import { useMemo } from 'react';
import { Pressable, Text, View } from 'react-native';
import { Inline } from '#/assistant/answer/Inline';
import { type Line, readLines } from '#/assistant/answer/lines';
import { useFaces } from '#/core/fonts';
import { themed } from '#/core/theme';

interface Props {
  body: string | null | undefined;
  onToggleCheck?(line: number): void;
}

/** Draws the text of notes as text of the screen. */
export function NoteView({ body, onToggleCheck }: Props) {
  const styles = useStyles();
  const lines = useMemo(() => readLines(body), [body]);
  return (
    <View style={styles.lines}>
      {lines.map((line, at) => (
        <Drawn key={at} line={line} onCheck={onToggleCheck && (() => onToggleCheck(at))} />
      ))}
    </View>
  );
}

function Drawn({ line, onCheck }: { line: Line; onCheck?: () => void }) {
  const styles = useStyles();
  const { bold } = useFaces();
  if (!line) return null;
  switch (line.kind) {
    case 'gap':
      return <View style={{ height: line.height }} />;
    case 'title':
      return <Inline text={line.text} style={[styles.title, bold]} />;
    case 'head':
      return (
        <View style={styles.head}>
          <View style={styles.bar} />
          <Inline text={line.text} style={styles.headText} />
        </View>
      );
    case 'label':
      return <Inline text={line.text} style={styles.label} />;
    case 'rule':
      return <View style={styles.rule} />;
    case 'check':
      return (
        <Pressable
          role="checkbox"
          aria-checked={line.done}
          disabled={!onCheck}
          onPress={onCheck}
          style={[styles.item, { marginLeft: 22 * line.level }]}
        >
          <View style={[styles.box, line.done && styles.boxDone]}>
            {line.done && <Text style={styles.tick}>✓</Text>}
          </View>
          <Inline text={line.text} style={[styles.itemText, line.done && styles.done]} />
        </Pressable>
      );
    case 'bullet':
      return (
        <View style={[styles.item, { marginLeft: 22 * line.level }]}>
          <View style={[styles.dot, line.level % 2 === 1 && styles.ring]} />
          <Inline text={line.text} style={styles.itemText} />
        </View>
      );
    case 'number':
      return (
        <View style={[styles.item, { marginLeft: 22 * line.level }]}>
          <Text style={styles.count}>{line.count}.</Text>
          <Inline text={line.text} style={styles.itemText} />
        </View>
      );
    case 'quote': {
      const { above, below } = line.joined;
      return (
        <View style={[styles.quote, above && styles.joinedAbove, below && styles.joinedBelow]}>
          <Inline text={line.text} style={[styles.text, styles.quoted]} />
        </View>
      );
    }
    default:
      return <Inline text={line.text} style={styles.text} />;
  }
}

const useStyles = themed(({ colors }) => ({
  lines: { gap: 4 },
  text: { color: colors.ink, fontSize: 16.5, lineHeight: 26 },
  title: { marginTop: 10, color: colors.ink, fontSize: 27, lineHeight: 34 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 9, marginTop: 10 },
  bar: { width: 5, height: 18, borderRadius: 2, backgroundColor: colors.gold },
  headText: { flex: 1, color: colors.ink, fontSize: 21, lineHeight: 27, fontWeight: '800' },
  label: {
    marginTop: 10,
    color: colors.primary,
    fontSize: 12.5,
    fontWeight: '900',
    letterSpacing: 1.6,
    textTransform: 'uppercase',
  },
  rule: { height: 1, marginVertical: 14, marginHorizontal: 8, backgroundColor: colors.gold, opacity: 0.6 },
  item: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  itemText: { flex: 1, color: colors.ink, fontSize: 16.5, lineHeight: 26 },
  done: { color: colors.mute, textDecorationLine: 'line-through' },
  box: {
    width: 20,
    height: 20,
    marginTop: 3,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    borderWidth: 2,
    borderColor: colors.mute,
  },
  boxDone: { borderColor: '#2EBD6B', backgroundColor: '#2EBD6B' },
  tick: { color: '#FFFFFF', fontSize: 12, lineHeight: 15, fontWeight: '900' },
  dot: { width: 7, height: 7, marginTop: 10, borderRadius: 4, backgroundColor: colors.gold },
  ring: { borderWidth: 1.5, borderColor: colors.gold, backgroundColor: 'transparent' },
  count: { minWidth: 20, color: colors.primary, fontSize: 16.5, lineHeight: 26, fontWeight: '800' },
  quote: {
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderLeftWidth: 4,
    borderLeftColor: colors.gold,
    borderTopRightRadius: 12,
    borderBottomRightRadius: 12,
    backgroundColor: colors.raised,
  },
  joinedAbove: { marginTop: -4, paddingTop: 2, borderTopRightRadius: 0 },
  joinedBelow: { paddingBottom: 2, borderBottomRightRadius: 0 },
  quoted: { fontStyle: 'italic' },
}));
