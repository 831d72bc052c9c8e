import { crc32, deflateSync } from 'node:zlib';

export type Colour = readonly [red: number, green: number, blue: number];

/** A square picture that is painted point by point and written as PNG. */
export class Picture {
  private readonly rows: Buffer;
  private readonly stride: number;

  constructor(readonly side: number) {
    // Each row of a PNG begins with the number of its filter; 0 is none.
    this.stride = side * 3 + 1;
    this.rows = Buffer.alloc(side * this.stride);
  }

  /** Lays a colour over a point; `cover` from 0 to 1 softens edges. Points outside are ignored. */
  paint(x: number, y: number, colour: Colour, cover = 1) {
    if (x < 0 || y < 0 || x >= this.side || y >= this.side || cover <= 0) return;
    const at = y * this.stride + 1 + x * 3;
    for (let part = 0; part < 3; part++) {
      const below = this.rows[at + part]!;
      this.rows[at + part] = Math.round(below + (colour[part]! - below) * Math.min(cover, 1));
    }
  }

  png(): Buffer {
    const header = Buffer.alloc(13);
    header.writeUInt32BE(this.side, 0);
    header.writeUInt32BE(this.side, 4);
    header.set([8, 2, 0, 0, 0], 8);
    const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
    const data = deflateSync(this.rows, { level: 6 });
    return Buffer.concat([
      signature,
      piece('IHDR', header),
      piece('IDAT', data),
      piece('IEND', Buffer.alloc(0)),
    ]);
  }
}

function piece(name: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name), data]);
  const frame = Buffer.alloc(body.length + 8);
  frame.writeUInt32BE(data.length, 0);
  frame.set(body, 4);
  frame.writeUInt32BE(crc32(body), body.length + 4);
  return frame;
}

// Three points wide and five high, a bit each, from the upper left.
const glyphs: Record<string, number> = {
  0: 0b111_101_101_101_111,
  1: 0b010_110_010_010_111,
  2: 0b111_001_111_100_111,
  3: 0b111_001_111_001_111,
  4: 0b101_101_111_001_001,
  5: 0b111_100_111_001_111,
  6: 0b111_100_111_101_111,
  7: 0b111_001_010_010_010,
  8: 0b111_101_111_101_111,
  9: 0b111_101_111_001_111,
  '-': 0b000_000_111_000_000,
  '.': 0b000_000_000_000_010,
  ',': 0b000_000_000_010_100,
};

/** Writes figures with a light edge, so that they can be read on any ground. */
export function write(picture: Picture, text: string, left: number, top: number, ink: Colour, edge: Colour) {
  const size = 2;
  const points: [number, number][] = [];
  [...text].forEach((letter, place) => {
    const glyph = glyphs[letter] ?? 0;
    for (let bit = 0; bit < 15; bit++) {
      if (!((glyph >> (14 - bit)) & 1)) continue;
      const [column, row] = [place * 4 + (bit % 3), Math.floor(bit / 3)];
      for (let dot = 0; dot < size * size; dot++) {
        points.push([left + column * size + (dot % size), top + row * size + Math.floor(dot / size)]);
      }
    }
  });
  for (const [x, y] of points)
    for (let near = 0; near < 9; near++) {
      picture.paint(x - 1 + (near % 3), y - 1 + Math.floor(near / 3), edge, 0.5);
    }
  for (const [x, y] of points) picture.paint(x, y, ink);
}
