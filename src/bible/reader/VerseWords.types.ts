import type { GestureResponderEvent, Text, TextStyle } from 'react-native';
import type { MarkSpan, OldSpan } from '#/bible/markTypes';
import type { Piece } from '#/bible/reader/versePieces';

export interface VerseWordsProps {
  text: string;
  spans?: readonly (MarkSpan | OldSpan)[];
  /** The first letter of the chapter is drawn large. */
  drop: boolean;
  /** The whole verse is underlined, word by word. */
  underlined: boolean;
  styleOf(piece: Piece): TextStyle | undefined;
}

/** The character of a verse under a finger; null where no word is. */
export type HeldCharacter = (event: GestureResponderEvent, verse: Text | null) => number | null;
