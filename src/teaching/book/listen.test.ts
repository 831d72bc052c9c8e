import { beforeEach, expect, test, vi } from 'vitest';
import { type PlayState, STILL } from '#/platform/audio.types';
import type { BookPart, BuiltinBook } from '#/teaching/book/book';
import { createListen } from '#/teaching/book/listen';

/** A phone's one player, as the test moves it. */
const phone = vi.hoisted(() => ({
  source: '',
  did: [] as string[],
  tell: (_: object) => {},
}));
vi.mock('#/platform/audio', () => ({
  setAudioMode: async () => {},
  createPlayer(source: string) {
    let state: PlayState = STILL;
    let listener = (_: PlayState) => {};
    phone.source = source;
    phone.tell = (change) => {
      state = { ...state, ...change };
      listener(state);
    };
    const note = (what: string) => () => void phone.did.push(what);
    return {
      get state() {
        return state;
      },
      load(next: string) {
        phone.source = next;
        phone.tell(STILL);
      },
      play: note('play'),
      pause: note('pause'),
      seek: (to: number) => void phone.did.push(`seek ${to}`),
      setRate: (rate: number) => void phone.did.push(`rate ${rate}`),
      lockScreen: () => {},
      subscribe(fn: typeof listener) {
        listener = fn;
      },
      remove: note('remove'),
    };
  },
}));

const segs = [
  { t: 0, d: 5, b: [-1] },
  { t: 5, d: 10, b: [0] },
  { t: 15, d: 5, b: [1] },
];
/** The parts that are recorded. */
let recorded: number[];
let asked: Promise<void> | null;
const parts = [0, 1, 2].map((n) => ({ n, title: `Part ${n}` }) as BookPart);
const book = { id: 'night', title: 'Night', speaker: 'We' } as BuiltinBook;
const shown: number[] = [];
const open = () => createListen(book, parts, (part) => shown.push(part));

beforeEach(() => {
  recorded = [0, 1, 2];
  asked = null;
  phone.did = [];
  shown.length = 0;
  vi.stubGlobal('fetch', async (url: string) => {
    await asked;
    const part = Number(/ch-(\d)\.json/.exec(url)?.[1]);
    return recorded.includes(part)
      ? Response.json({ hash: `h${part}`, segs })
      : new Response('', { status: 404 });
  });
});

test('begins at a block, and the page never follows a place that the phone has already left', async () => {
  const { now, start } = open();
  await start(1, 1);
  expect(phone.source).toMatch(/book-audio\/night\/ch-1\.mp3\?h=h1$/);
  phone.tell({ loaded: true });
  expect(phone.did).toEqual(['seek 15', 'rate 1', 'play']);
  phone.tell({ playing: true, position: 0.2 });
  expect(now.get().blocks).toEqual([1]);
  phone.tell({ position: 15.3 });
  phone.tell({ position: 5 });
  expect(now.get()).toMatchObject({ on: true, ach: 1, playing: true, seg: 1, blocks: [0] });
});

test('goes on with the next part, and is silent after the last', async () => {
  const { now, start, speed } = open();
  await start(1);
  speed();
  phone.tell({ loaded: true, playing: true, position: 20 });
  phone.tell({ playing: false, ended: true });
  phone.tell({ position: 20.1 });
  expect(shown).toEqual([2]);
  await expect.poll(() => phone.source).toContain('ch-2');
  phone.did = [];
  phone.tell({ loaded: true });
  expect(phone.did).toEqual(['rate 1.25', 'play']);
  phone.tell({ ended: true });
  expect(now.get()).toMatchObject({ on: false, ach: null, blocks: [] });
  expect(shown).toEqual([2]);
});

test('a part without a recording leaves the one that plays', async () => {
  recorded = [1];
  const { now, start } = open();
  await start(1);
  phone.tell({ loaded: true, playing: true });
  await start(2);
  expect(now.get()).toMatchObject({ on: true, ach: 1, playing: true, busy: false });
  expect(now.get().msg).toMatch(/still being recorded/);
});

test('without a network nobody is told that a part isn’t recorded', async () => {
  vi.stubGlobal('fetch', async () => Promise.reject(new TypeError('Failed to fetch')));
  const { now, start } = open();
  await start(0);
  expect(now.get()).toMatchObject({
    on: false,
    busy: false,
    msg: expect.stringMatching(/needs the internet/),
  });
});

test('whoever stops or chooses anew in time hears nothing of the first choice', async () => {
  const { now, start, stop } = open();
  let answer = () => {};
  asked = new Promise((resolve) => {
    answer = resolve;
  });
  const first = start(0);
  const second = start(2);
  answer();
  await Promise.all([first, second]);
  expect(now.get().ach).toBe(2);
  const late = start(1);
  stop();
  await late;
  expect(now.get()).toMatchObject({ on: false, busy: false });
});

test('a recording that can’t be loaded is said, not shown as playing', async () => {
  const { now, start } = open();
  await start(0);
  phone.tell({ failed: true });
  expect(now.get()).toMatchObject({ on: false, playing: false });
  expect(now.get().msg).toMatch(/needs the internet/);
});
