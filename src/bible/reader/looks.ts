import { Platform, type TextStyle, type ViewStyle } from 'react-native';
import { accentOf, SERIF } from '#/bible/constants';
import { colorOf } from '#/bible/marks';
import type { MarkColour } from '#/bible/markTypes';
import type { ReaderSettings } from '#/bible/reader/state';
import type { Piece } from '#/bible/reader/versePieces';
import { useTheme } from '#/core/theme';

/** Text as wide as a line can be read with ease. */
export const column: ViewStyle = { width: '100%', maxWidth: 760, alignSelf: 'center' };

export const useAccent = (): string => accentOf(useTheme().dark);

/** A colour as the ground behind text. */
export const toneOf = (colour: MarkColour, dark: boolean): string => (dark ? colour.dark : colour.light);

/** A browser makes a line higher for every other text size in it, unless that text takes no height of its own. */
export const INLINE: TextStyle = Platform.select({ web: { lineHeight: 1 }, default: {} });

const underline = (ink: string): TextStyle => ({
  textDecorationLine: 'underline',
  textDecorationColor: ink,
});

export const letteringOf = ({ font }: Pick<ReaderSettings, 'font'>): TextStyle =>
  font === 'serif' ? { fontFamily: SERIF } : {};

/** How a piece of a verse is drawn; nothing for plain text. */
export function pieceStyle(
  piece: Piece,
  verse: MarkColour | undefined,
  underlined: boolean,
  { size, accent, dark }: { size: number; accent: string; dark: boolean },
): TextStyle | undefined {
  const own = colorOf(piece.span?.color);
  const style: TextStyle = {};
  if (own && piece.span?.style === 'line') Object.assign(style, underline(own.ink));
  else if (own) style.backgroundColor = toneOf(own, dark);
  else if (verse && underlined && piece.word) Object.assign(style, underline(verse.ink));
  if (piece.drop) {
    Object.assign(style, {
      fontFamily: SERIF,
      fontSize: 1.9 * size,
      color: accent,
      fontWeight: '700',
      ...INLINE,
    });
  }
  return Object.keys(style).length > 0 ? style : undefined;
}
