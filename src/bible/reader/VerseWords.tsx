import type { Ref } from 'react';
import { Text } from 'react-native';
import type { HeldCharacter, VerseWordsProps } from '#/bible/reader/VerseWords.types';
import { pieceList } from '#/bible/reader/versePieces';

/** The words of a verse inside its paragraph. */
export function VerseWords({
  text,
  spans,
  drop,
  styleOf,
  onPress,
  onHold,
}: VerseWordsProps & { ref?: Ref<Text> }) {
  return pieceList(text, spans, drop).map((piece) => {
    const style = styleOf(piece);
    if (piece.word)
      return (
        <Text
          key={piece.a}
          suppressHighlighting
          style={style}
          onPress={onPress}
          onLongPress={() => onHold(piece.a)}
        >
          {piece.text}
        </Text>
      );
    // A screen of verses has hundreds of blanks: few need an element of their own.
    return style ? (
      <Text key={piece.a} style={style}>
        {piece.text}
      </Text>
    ) : (
      piece.text
    );
  });
}

export const heldCharacter: HeldCharacter = () => null;
