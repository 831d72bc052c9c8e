export const SIDE = 12;

interface Picture {
  label: string;
  emoji: string;
  /** Numbers of the cells to paint. */
  cells: ReadonlySet<number>;
}

const picture = (label: string, emoji: string, rows: readonly string[] = []): Picture => ({
  label,
  emoji,
  cells: new Set(
    rows.flatMap((row, y) => [...row].flatMap((cell, x) => (cell === '#' ? [y * SIDE + x] : []))),
  ),
});

export const PAINT_PICTURES: readonly Picture[] = [
  picture('Heart', '❤️', [
    '',
    '..##...##',
    '.####.####',
    '.#########',
    '.#########',
    '.#########',
    '..#######',
    '...#####',
    '....###',
    '.....#',
  ]),
  picture('Cross', '✝️', [
    '',
    '.....##',
    '.....##',
    '.....##',
    '..########',
    '..########',
    '.....##',
    '.....##',
    '.....##',
    '.....##',
    '.....##',
  ]),
  picture('Star', '⭐', [
    '',
    '.....##',
    '.....##',
    '....####',
    '.##########',
    '..########',
    '...######',
    '...######',
    '..###..###',
    '..##....##',
    '.#........#',
  ]),
  picture('Fish', '🐟', [
    '',
    '',
    '',
    '....#####',
    '.#.#######',
    '.##########',
    '.##########',
    '.#.#######',
    '....#####',
  ]),
  picture('Church', '⛪', [
    '.....##',
    '....####',
    '.....##',
    '....####',
    '...######',
    '..########',
    '..########',
    '..##.##.##',
    '..##.##.##',
    '..########',
    '..########',
  ]),
  picture('Flower', '🌸', [
    '',
    '....#..#',
    '...######',
    '..########',
    '...######',
    '..########',
    '...######',
    '....#..#',
    '.....##',
    '..##.##.##',
    '...######',
    '.....##',
  ]),
  picture('Free', '🎨'),
];

export const PAINT_COLOURS = [
  '#FF5D6C',
  '#FF9D2E',
  '#FFD93B',
  '#4CC36E',
  '#4A9BE8',
  '#9A6BFF',
  '#FF7EB3',
  '#8A5A35',
  '#2A1608',
  '#FFFFFF',
] as const;

/** The colours of the painted cells. */
export type Painted = Readonly<Record<number, string>>;

/** The number of the cell at a place on the grid, null beside it. */
export function cellAt(x: number, y: number, size: number): number | null {
  const [column, row] = [Math.floor(x / size), Math.floor(y / size)];
  const inside = column >= 0 && column < SIDE && row >= 0 && row < SIDE;
  return inside ? row * SIDE + column : null;
}

export const paint = (painted: Painted, cell: number, color: string): Painted =>
  painted[cell] === color ? painted : { ...painted, [cell]: color };

export function isDone({ cells }: Picture, painted: Painted): boolean {
  if (!cells.size) return Object.keys(painted).length >= 20;
  return [...cells].filter((cell) => painted[cell]).length / cells.size >= 0.7;
}
