import type { TextStyle } from 'react-native';
import type { Faces } from '#/core/fonts';
import type { phone } from '#/core/keys';
import { GOLD } from '#/core/theme';

export type ReaderSettings = (typeof phone.bookLook)['empty'];

/** The paper and ink of the reader, which the app's own light and dark leave alone. */
export const READER_THEMES = {
  light: {
    bg: '#FFFFFF',
    ink: '#2A2320',
    soft: '#6F625A',
    line: '#E1E7F2',
    quote: '#F3F6FB',
    accent: '#8A4B12',
    gold: GOLD,
    bar: 'rgba(255,253,248,0.97)',
  },
  sepia: {
    bg: '#F3E9D4',
    ink: '#3A2D22',
    soft: '#7A6650',
    line: '#E0D1B4',
    quote: '#EADCBF',
    accent: '#7A3E10',
    gold: '#A8711A',
    bar: 'rgba(243,233,212,0.97)',
  },
  night: {
    bg: '#15110E',
    ink: '#E8DED2',
    soft: '#A3968A',
    line: '#2E2722',
    quote: '#211A15',
    accent: '#F2B45A',
    gold: GOLD,
    bar: 'rgba(21,17,14,0.97)',
  },
} satisfies Record<ReaderSettings['theme'], Record<string, string>>;
export type ReaderPalette = (typeof READER_THEMES)['light'];

/** Behind what the voice reads: text, and quotations with their own ground. */
export const LIT = {
  light: { text: 'rgba(242,169,59,0.20)', quote: 'rgba(242,169,59,0.24)' },
  sepia: { text: 'rgba(242,169,59,0.20)', quote: 'rgba(242,169,59,0.24)' },
  night: { text: 'rgba(249,178,51,0.16)', quote: 'rgba(249,178,51,0.18)' },
};

type Letters = Record<'plain' | 'italic' | 'bold' | 'boldItalic' | 'heavy', TextStyle>;

const SYSTEM: Letters = {
  plain: {},
  italic: { fontStyle: 'italic' },
  bold: { fontWeight: '700' },
  boldItalic: { fontWeight: '700', fontStyle: 'italic' },
  heavy: { fontWeight: '800' },
};

/** The book's own letters, or the phone's until those have loaded and for whoever prefers them. */
export const lettersOf = (faces: Faces, serif: boolean): Letters =>
  serif && faces.ready
    ? {
        plain: faces.regular,
        italic: faces.italic,
        bold: faces.bold,
        boldItalic: faces.boldItalic,
        heavy: faces.bold,
      }
    : SYSTEM;

/** All that drawing a page reads of the member's choice. */
export interface PageLook {
  size: number;
  theme: ReaderSettings['theme'];
  colors: ReaderPalette;
  letters: Letters;
}
