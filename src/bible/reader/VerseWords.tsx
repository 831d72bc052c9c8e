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
  return pieceList(text, spans, drop).map((piece) =>
    piece.word ? (
      <Text
        key={piece.a}
        suppressHighlighting
        style={styleOf(piece)}
        onPress={onPress}
        onLongPress={() => onHold(piece.a)}
      >
        {piece.text}
      </Text>
    ) : (
      <Text key={piece.a} style={styleOf(piece)}>
        {piece.text}
      </Text>
    ),
  );
}

export const heldCharacter: HeldCharacter = () => null;
