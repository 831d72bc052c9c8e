import type { Ref } from 'react';
import { type GestureResponderEvent, Text } from 'react-native';
import type { HeldCharacter, VerseWordsProps } from '#/bible/reader/VerseWords.types';
import { pieceList } from '#/bible/reader/versePieces';

/** The word under the newest finger: its element, and where it begins in its verse. */
let touched = { target: '', at: 0 };

/** The words of a verse inside its paragraph. */
export function VerseWords({ text, spans, drop, styleOf }: VerseWordsProps & { ref?: Ref<Text> }) {
  return pieceList(text, spans, drop).map((piece) => {
    const style = styleOf(piece);
    // A screen of verses has hundreds of blanks: few need an element of their own.
    if (!piece.word && !style) return piece.text;
    // It only tells where the finger is, and its verse hears the press: a press of its own costs as much as the rest.
    const onTouchStart = ({ nativeEvent: { target } }: GestureResponderEvent) => {
      touched = { target, at: piece.a };
    };
    return (
      <Text key={piece.a} {...(piece.word && { onTouchStart })} style={style}>
        {piece.text}
      </Text>
    );
  });
}

export const heldCharacter: HeldCharacter = ({ nativeEvent: { target } }) =>
  target === touched.target ? touched.at : null;
