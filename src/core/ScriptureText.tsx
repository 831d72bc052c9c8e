import { Children, type ReactNode, useMemo } from 'react';
import { type StyleProp, Text, type TextProps, type TextStyle } from 'react-native';
import { useUi } from '#/core/kit';
import { useGoTo } from '#/core/navigation';
import { splitRefs, type TextPiece } from '#/core/scripture';
import { type Look, useTheme } from '#/core/theme';
import { textLink } from '#/platform/focus';

type Piece = TextPiece & { tag?: string };

const MENTION = /(@[A-Za-z0-9_.]{2,30})/;

function cut(text: string, mentions: boolean): Piece[] {
  if (!mentions) return splitRefs(text);
  // Splitting at a group keeps what it matched, at the odd places.
  return text
    .split(MENTION)
    .flatMap((part, at): Piece[] => (at % 2 ? [{ text: part, tag: part.slice(1) }] : splitRefs(part)));
}

interface Props {
  children?: ReactNode;
  style?: StyleProp<TextStyle>;
  linkStyle?: StyleProp<TextStyle>;
  /** Makes "@name" a link. */
  onMention?(tag: string): void;
  mentionStyle?: StyleProp<TextStyle>;
  /** Runs before a reference opens the Bible: a sheet closes itself here. */
  before?(): void;
  /** Links take the touch from what surrounds the text, so they also answer for holding it. */
  onLongPress?: TextProps['onLongPress'];
  numberOfLines?: number;
  selectable?: boolean;
}

/** Plain text in which Bible references, and mentions if wanted, can be tapped. */
export function ScriptureText({
  children,
  style,
  linkStyle,
  onMention,
  mentionStyle,
  before,
  onLongPress,
  numberOfLines,
  selectable,
}: Props) {
  const ui = useUi();
  const mentioned = mentionedIn(useTheme());
  const goTo = useGoTo();
  const text = Children.toArray(children).join('');
  const mentions = onMention !== undefined;
  const pieces = useMemo(() => cut(text, mentions), [text, mentions]);

  const open = (ref: NonNullable<Piece['ref']>) => {
    before?.();
    setTimeout(() => goTo('bible', { ...ref }), before ? 120 : 0);
  };

  return (
    <Text style={style} numberOfLines={numberOfLines} selectable={selectable}>
      {pieces.map(({ text: words, ref, tag }, at) => {
        if (ref)
          return (
            <Text
              key={at}
              {...textLink(() => open(ref))}
              onLongPress={onLongPress}
              style={[ui.link, linkStyle]}
            >
              {words}
            </Text>
          );
        if (tag)
          return (
            <Text key={at} {...textLink(() => onMention?.(tag))} style={[mentioned, mentionStyle]}>
              {words}
            </Text>
          );
        return words;
      })}
    </Text>
  );
}

// The purple of mentions can't be read on the dark theme's cards.
const mentionedIn = ({ dark, colors }: Look): TextStyle => ({
  color: dark ? colors.link : '#7B1E83',
  fontWeight: '800',
});
