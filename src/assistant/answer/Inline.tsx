import { type StyleProp, Text, type TextStyle } from 'react-native';
import { splitTags } from '#/assistant/answer/lines';
import { openLink } from '#/core/contact';
import { useGoTo } from '#/core/navigation';
import { splitRefs } from '#/core/scripture';
import { themed, useTheme } from '#/core/theme';
import { HIGHLIGHTS, type InlinePiece, inlinePieces, TEXT_COLORS } from '#/notes/inline';

const colourOf = <Key extends string>(
  table: Record<Key, { light: string; dark: string }>,
  key: string,
): { light: string; dark: string } | undefined => table[key as Key];

/** One paragraph with its marks; Bible references open the Bible. */
export function Inline({ text, style }: { text: string; style: StyleProp<TextStyle> }) {
  const styles = useStyles();
  const { dark, colors } = useTheme();
  const look = ({ b, i, u, s, h, c, big, sm }: InlinePiece): TextStyle[] => {
    const tone = dark ? 'dark' : 'light';
    const drawn: (TextStyle | false | undefined)[] = [
      b && styles.bold,
      i && styles.italic,
      s && { color: colors.mute },
      (u || s) && {
        textDecorationLine: u && s ? 'underline line-through' : u ? 'underline' : 'line-through',
        textDecorationColor: u ? colors.gold : undefined,
      },
      h ? { backgroundColor: (colourOf(HIGHLIGHTS, h) ?? HIGHLIGHTS.y)[tone] } : undefined,
      c ? { color: colourOf(TEXT_COLORS, c)?.[tone] } : undefined,
      big && styles.big,
      sm && styles.small,
    ];
    return drawn.filter((one): one is TextStyle => Boolean(one));
  };
  return (
    <Text selectable style={style}>
      {inlinePieces(text).map((piece, at) => {
        const { t, a } = piece;
        return a ? (
          <Text
            key={`${at}${t}`}
            role="link"
            onPress={() => openLink(a)}
            style={[...look(piece), styles.link]}
          >
            {t}
          </Text>
        ) : (
          <Text key={`${at}${t}`} style={look(piece)}>
            <Words text={t} />
          </Text>
        );
      })}
    </Text>
  );
}

function Words({ text }: { text: string }) {
  const styles = useStyles();
  const goTo = useGoTo();
  return splitTags(text).map(({ text: part, tag }, at) =>
    tag ? (
      <Text key={`${at}${part}`} style={styles.tag}>
        {part}
      </Text>
    ) : (
      splitRefs(part).map(({ text: words, ref }, place) =>
        ref ? (
          <Text key={`${at}${place}`} role="link" onPress={() => goTo('bible', ref)} style={styles.link}>
            {words}
          </Text>
        ) : (
          words
        ),
      )
    ),
  );
}

const useStyles = themed(({ colors }) => ({
  bold: { fontWeight: '800' },
  italic: { fontStyle: 'italic' },
  big: { fontSize: 22, lineHeight: 30 },
  small: { fontSize: 13 },
  link: { color: colors.link, fontWeight: '700', textDecorationLine: 'underline' },
  tag: { color: colors.link, fontWeight: '700' },
}));
