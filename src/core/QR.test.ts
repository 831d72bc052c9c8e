import read from 'jsqr';
import { expect, test } from 'vitest';
import { stretches } from '#/core/QR';

const decode = (read as unknown as { default?: typeof read }).default ?? read;

test.each(['profile:1', `https://church.example/functions/v1/updates?open=profile/${'a1'.repeat(18)}`])(
  'a camera reads back %s',
  (text) => {
    const lines = stretches(text);
    const cell = 3;
    const side = (lines.length + 4) * cell;
    const picture = new Uint8ClampedArray(side * side * 4).fill(255);
    lines.forEach((line, row) => {
      for (const { from, length } of line)
        for (let y = 0; y < cell; y++)
          for (let x = 0; x < length * cell; x++) {
            const at = ((row + 2) * cell + y) * side + (from + 2) * cell + x;
            picture.fill(0, at * 4, at * 4 + 3);
          }
    });
    expect(decode(picture, side, side)?.data).toBe(text);
  },
);
