import { BOARD } from '#/church/board/page/places';
import { type BoardNote, COLUMNS, KINDS, type Kind, PLACES, ROWS } from '#/church/board/page/protocol';

interface Look {
  label: string;
  paper: string;
  ink: string;
  kicker: string;
}

export const LOOKS: Record<Kind, Look> = {
  prayer: { label: 'Prayer', paper: '#FFE9A8', ink: '#3A2A10', kicker: 'PRAYER REQUEST' },
  praise: { label: 'Testimony', paper: '#F7C35C', ink: '#3A2206', kicker: 'TESTIMONY 🙌' },
  hope: { label: 'Encourage', paper: '#BFE0FF', ink: '#13304A', kicker: 'ENCOURAGEMENT' },
  pink: { label: 'Family', paper: '#FFC9D6', ink: '#4A1424', kicker: 'PRAYER FOR FAMILY' },
};

export const lookOf = (kind: string): Look => LOOKS[KINDS.find((each) => each === kind) ?? 'prayer'];

/** The middle of a place on the board, before chance moves it a little. */
export const placeOf = (slot: number): { x: number; y: number } => ({
  x: (((slot % COLUMNS) + 0.5) / COLUMNS - 0.5) * BOARD.width,
  y: BOARD.y + (0.5 - (Math.floor(slot / COLUMNS) + 0.5) / ROWS) * BOARD.height,
});

const EVERY = Array.from({ length: PLACES }, (_, slot) => slot);
export const freePlaces = (notes: BoardNote[]): number[] =>
  EVERY.filter((slot) => !notes.some((note) => note.slot === slot));

/** The note that makes room on a full board. */
export const oldest = (notes: BoardNote[]): BoardNote | undefined =>
  notes.reduce<BoardNote | undefined>(
    (first, note) => (first && first.at <= note.at ? first : note),
    undefined,
  );

export const countLine = (notes: BoardNote[]): string =>
  `${notes.length} prayers on the board · ${notes.reduce((sum, { prayed }) => sum + prayed, 0)} times prayed`;

export const signed = ({ anon, name }: BoardNote, nobody: string): string => (anon || !name ? nobody : name);

/** The words of a text in lines; a word that is longer than a line stands alone. */
export function wrap(text: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = [];
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const longer = `${lines.at(-1)} ${word}`;
    if (lines.length && fits(longer)) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}

const LARGEST = 48;
const SMALLEST = 28;

/** The largest writing that takes six lines at most; what is longer still is cut after the seventh. */
export function layOut(text: string, fits: (line: string, size: number) => boolean) {
  for (let size = LARGEST; ; size -= 4) {
    const lines = wrap(text, (line) => fits(line, size));
    if (lines.length <= 6 || size <= SMALLEST) return { size, lines: lines.slice(0, 7) };
  }
}
