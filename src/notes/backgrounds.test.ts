import { beforeEach, expect, it, vi } from 'vitest';
import { backgroundFile, isSaved, loadBackgrounds } from '#/notes/backgrounds';
import { files } from '#/platform/files';

const HOUR = 3_600_000;
const asked: string[] = [];
let answer: () => Response;

beforeEach(() => {
  asked.length = 0;
  vi.stubGlobal('fetch', async (url: string) => {
    asked.push(String(url).replace(/.*notebg\//, ''));
    return answer();
  });
});

const picture = () => new Response(new Uint8Array(1001).fill(7).map((byte, at) => [0xff, 0xd8][at] ?? byte));

it('lists the pictures once an hour, and goes on with the last list', async () => {
  const items = [
    { id: 'dawn', name: 'Dawn', group: 'Sky', tone: 'dark' },
    { id: '../../notes', name: 'x' },
    { id: 'plain', name: 'Plain', group: 'Paper' },
  ];
  answer = () => Response.json({ items });
  const list = await loadBackgrounds(5 * HOUR + 7);
  expect(list.map(({ id, tone }) => [id, tone])).toEqual([
    ['dawn', 'dark'],
    ['plain', 'light'],
  ]);
  for (const broken of [() => Response.json({ items: 'none' }), () => new Response('', { status: 500 })]) {
    answer = broken;
    expect(await loadBackgrounds(6 * HOUR - 1)).toEqual(list);
  }
  expect(asked).toEqual(['index.json?t=5', 'index.json?t=5', 'index.json?t=5']);
});

it('keeps a picture once it came whole', async () => {
  answer = () => new Response('<html>Please sign in to this network</html>'.repeat(40));
  expect(await backgroundFile('dawn')).toBeNull();
  expect(isSaved('dawn')).toBe(false);
  answer = picture;
  expect(await backgroundFile('dawn')).not.toBeNull();
  answer = () => new Response('', { status: 500 });
  expect(await backgroundFile('dawn')).not.toBeNull();
  expect(asked).toEqual(['dawn.jpg', 'dawn.jpg']);
  expect(await backgroundFile('../x')).toBeNull();
  await files.remove('notebg/dawn.jpg');
});
