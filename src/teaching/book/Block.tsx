import { memo } from 'react';
import { type LayoutChangeEvent, Pressable, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { menuKey } from '#/platform/focus';
import type { BookBlock, TextRun } from '#/teaching/book/book';
import { cutLead, isCapitals, plainOf } from '#/teaching/book/bookText';
import { LIT, type PageLook } from '#/teaching/book/looks';

interface Props {
  block: BookBlock;
  at: number;
  /** Opens the part: its first words stand out. */
  lead: boolean;
  /** The voice is reading it. */
  lit: boolean;
  look: PageLook;
  onTap(at: number): void;
  onHold(at: number): void;
  onPlace(at: number, place: { top: number; height: number }): void;
}

/** One paragraph, quotation or heading. A part has dozens, and few change while the voice reads. */
export const Block = memo(function Block(props: Props) {
  const { block, at, lit, look, onTap, onHold, onPlace } = props;
  const onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    onPlace(at, { top: layout.y, height: layout.height });
  const ground = lit && { backgroundColor: LIT[look.theme].text };
  if (block.k === 'h')
    return (
      <View onLayout={onLayout} style={[styles.band, styles.heading, ground]}>
        <Heading text={plainOf(block)} look={look} />
      </View>
    );
  const hold = () => onHold(at);
  const held = {
    onPress: () => onTap(at),
    onLongPress: hold,
    // Not a stop on the keyboard's way from button to button.
    tabIndex: -1 as const,
    onLayout,
    ...menuKey(hold),
  };
  const { colors, size } = look;
  if (block.k === 'q')
    return (
      <Pressable
        {...held}
        delayLongPress={450}
        style={[
          styles.quote,
          { borderLeftColor: colors.gold, backgroundColor: lit ? LIT[look.theme].quote : colors.quote },
        ]}
      >
        <Quotation block={block} look={look} />
      </Pressable>
    );
  return (
    <Pressable {...held} style={[styles.band, { marginBottom: Math.round(0.95 * size) }, ground]}>
      <Paragraph {...props} />
    </Pressable>
  );
});

function Heading({ text, look: { size, colors, letters } }: { text: string; look: PageLook }) {
  const loud = isCapitals(text);
  return (
    <Text
      role="heading"
      style={[
        { color: colors.accent, fontSize: (loud ? 0.92 : 1.22) * size, lineHeight: 1.6 * size },
        loud && styles.loud,
        letters.heavy,
      ]}
    >
      {text}
    </Text>
  );
}

function Quotation({ block, look }: { block: BookBlock; look: PageLook }) {
  const { size, colors, letters } = look;
  const text = { color: colors.ink, fontSize: 1.02 * size, lineHeight: Math.round(1.65 * size) };
  return (
    <>
      <Text selectable={false} style={[text, letters.italic]}>
        <Runs runs={block.r} styleOf={(style) => (style.startsWith('b') ? letters.boldItalic : undefined)} />
      </Text>
      {block.ref && (
        <Text selectable={false} style={[styles.source, { color: colors.accent }, letters.bold]}>
          — {block.ref}
        </Text>
      )}
    </>
  );
}

function Paragraph({ block, lead, look: { size, colors, letters } }: Props) {
  const text = { color: colors.ink, fontSize: size, lineHeight: Math.round(1.72 * size) };
  const [first, rest] = lead ? cutLead(plainOf(block)) : ['', ''];
  const styled: Record<string, TextStyle> = {
    b: letters.bold,
    i: letters.italic,
    bi: letters.boldItalic,
  };
  return (
    <Text selectable={false} style={[text, letters.plain]}>
      {lead ? (
        <>
          <Text style={[styles.lead, { color: colors.accent }, letters.bold]}>{first.toUpperCase()}</Text>
          {rest}
        </>
      ) : (
        <Runs runs={block.r} styleOf={(style) => styled[style]} />
      )}
    </Text>
  );
}

/** Most runs look like the text around them and need no element of their own. */
const Runs = ({ runs, styleOf }: { runs: TextRun[]; styleOf(style: string): TextStyle | undefined }) =>
  runs.map(([text, style], at) => {
    const own = styleOf(style);
    return own ? (
      <Text key={at} style={own}>
        {text}
      </Text>
    ) : (
      text
    );
  });

const styles = StyleSheet.create({
  band: { marginHorizontal: -8, paddingHorizontal: 8, borderRadius: 10 },
  heading: { marginTop: 18, marginBottom: 12 },
  loud: { letterSpacing: 1.2 },
  lead: { letterSpacing: 0.6 },
  quote: {
    marginTop: 8,
    marginBottom: 22,
    paddingVertical: 14,
    paddingHorizontal: 16,
    borderLeftWidth: 3,
    borderRadius: 12,
  },
  source: { marginTop: 8, fontSize: 13, lineHeight: 18, textAlign: 'right' },
});
