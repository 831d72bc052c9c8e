import { expect, test, vi } from 'vitest';
import { contentOf } from '#/platform/stored.ts';

const stored = vi.hoisted(() => ({ film: Buffer.alloc(0) }));
vi.mock('#/platform/disk', () => ({}));
vi.mock('#/platform/staying', () => ({}));
vi.mock('expo-file-system', () => ({
  File: class {
    get size() {
      return stored.film.length;
    }
    open = () => ({
      offset: 0,
      readBytes(length: number) {
        return new Uint8Array(stored.film.subarray(this.offset, this.offset + length));
      },
      writeBytes(bytes: Uint8Array) {
        stored.film.set(bytes, this.offset);
      },
      close() {},
    });
  },
}));

const part = (name: string, ...inside: string[]) => {
  const [text, length] = [inside.join(''), Buffer.alloc(4)];
  length.writeUInt32BE(8 + text.length);
  return `${length.toString('latin1')}${name}${text}`;
};
const free = (told: string) => part('free', '\0'.repeat(told.length - 8));

const PLACE = '+00.3136+032.5811+1190.000/';
const APPLE = part('meta', part('keys', 'com.apple.quicktime.location.ISO6709'), part('ilst', PLACE));
const ANDROID = part('udta', part('\xa9xyz', `\0\x12\x15\xc7${PLACE}`));
/** What is shown and heard may look like anything. */
const SHOWN = `${PLACE}${APPLE}${ANDROID}`;
const LONG = `\0\0\0\x01mdat\0\0\0\0\0\0\0${String.fromCharCode(16 + PLACE.length)}${PLACE}`;

async function sent(film: string): Promise<string> {
  stored.film = Buffer.from(film, 'latin1');
  await contentOf('file:///film', 'video/mp4');
  return stored.film.toString('latin1');
}

const iphone = (told: string) => part('mdat', SHOWN) + part('moov', part('mvhd', SHOWN), told);
const android = (told: string) => LONG + part('moov', part('trak', part('mdia', SHOWN), told));
const browser = (told: string) => part('moov', part('mvex', SHOWN), told) + part('moof', SHOWN);

test.each([
  ['an iPhone', iphone, APPLE],
  ['an Android phone', android, ANDROID],
  ['a browser', browser, ANDROID],
])('a film of %s is sent without where it was made, and nothing in it moves', async (_, film, told) => {
  expect(await sent(film(told))).toBe(film(free(told)));
});

test('a film of another form is sent as it is', async () => {
  const film = `\x1a\x45\xdf\xa3${SHOWN}`;
  expect(await sent(film)).toBe(film);
});
