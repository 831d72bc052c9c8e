import type { Ref } from 'react';
import { Text } from 'react-native';
import type { HeldCharacter, VerseWordsProps } from '#/bible/reader/VerseWords.types';
import { joinPieces, pieceList } from '#/bible/reader/versePieces';

/** A browser tells which character lies under a finger, so words need no element of their own. */
export function VerseWords({
  text,
  spans,
  drop,
  underlined,
  styleOf,
  ref,
}: VerseWordsProps & { ref?: Ref<Text> }) {
  // Most verses are plain, and a chapter has many.
  if (!spans && !drop && !underlined) return <Text ref={ref}>{text}</Text>;
  return (
    <Text ref={ref}>
      {joinPieces(pieceList(text, spans, drop), underlined).map((piece) => (
        <Text key={piece.a} style={styleOf(piece)}>
          {piece.text}
        </Text>
      ))}
    </Text>
  );
}

interface Caret {
  offsetNode: Node;
  offset: number;
}

function caretAt(x: number, y: number): Caret | null {
  const page = document as Document & { caretPositionFromPoint?(x: number, y: number): Caret | null };
  if (page.caretPositionFromPoint) return page.caretPositionFromPoint(x, y);
  const range = document.caretRangeFromPoint?.(x, y);
  return range ? { offsetNode: range.startContainer, offset: range.startOffset } : null;
}

export const heldCharacter: HeldCharacter = (event, verse) => {
  const words = verse as unknown as HTMLElement | null;
  if (!words) return null;
  const x = event.nativeEvent.pageX - window.scrollX;
  // Safari finds no place where words can't be marked, as in a button.
  words.style.webkitUserSelect = 'text';
  const caret = caretAt(x, event.nativeEvent.pageY - window.scrollY);
  words.style.webkitUserSelect = '';
  if (!caret || !words.contains(caret.offsetNode)) return null;
  const range = document.createRange();
  // The caret stands behind a character whose right half was held.
  range.setStart(caret.offsetNode, Math.max(0, caret.offset - 1));
  range.setEnd(caret.offsetNode, caret.offset);
  const behind = caret.offset > 0 && x < range.getBoundingClientRect().right;
  range.setStart(words, 0);
  return range.toString().length - (behind ? 1 : 0);
};
