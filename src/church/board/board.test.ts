import { expect, test } from 'vitest';
import { messageOf, notesOf, roomHtml } from '#/church/board/board';
import { arrows, between, ease, inside, lookingAt, pushOf, turnTo, walked } from '#/church/board/page/moving';
import { freePlaces, layOut, oldest, wrap } from '#/church/board/page/notes';
import { EYE, TABLE } from '#/church/board/page/places';
import type { BoardNote } from '#/church/board/page/protocol';
import type { WallPost } from '#/church/wall/data';

const post = (id: string, more: Partial<WallPost> = {}) =>
  ({
    id,
    body: id,
    board_slot: 4,
    created_at: '2026-11-02T10:00:00+00:00',
    hidden: false,
    answered: false,
    ...more,
  }) as WallPost;

test('each place shows its newest visible note', () => {
  const ids = (...rows: WallPost[]) => notesOf(rows).map(({ id }) => id);
  expect(ids(post('new'), post('old'))).toEqual(['new']);
  expect(ids(post('new', { hidden: true }), post('old'))).toEqual(['old']);
  expect(ids(post('wall', { board_slot: null as never }), post('old'))).toEqual(['old']);
  const rows = Array.from({ length: 40 }, (_, i) => post(String(i), { board_slot: i % 21 }));
  expect(ids(...rows)).toEqual(rows.slice(0, 21).map(({ id }) => id));
  const [note] = notesOf([post('a', { answered: true, kind: '' })]);
  expect(note).toMatchObject({ kind: 'prayer', stampedAt: Date.parse('2026-11-02T10:00:00Z') });
});

test('no word of a member leaves its place in the page', () => {
  const text = "</script><script>alert(1)</script> $' $& $` $$ <!--";
  const html = roomHtml(
    '<script>/*BOARD_DATA*/</script>',
    { notes: notesOf([post('a', { body: text })]), me: { name: '' }, leader: false },
    '{}',
  );
  expect(html.match(/</g)).toHaveLength(2);
  const page: { BOARD_INIT?: { notes: BoardNote[] } } = {};
  new Function('page', `with (page) {${html.slice(8, -9)}}`)(
    Object.assign(page, { BOARD_INIT: 0, BOARD_MURALS: 0 }),
  );
  expect(page.BOARD_INIT!.notes[0]!.text).toBe(text);
});

test('the page may ask for five things only', () => {
  const pin = { type: 'pin', tempId: 'n1', slot: 20, kind: 'hope', text: ' a ', anon: 1, tilt: 0.5 };
  expect(messageOf(pin)).toEqual({ ...pin, text: 'a', anon: true, tilt: 0.2 });
  expect(messageOf({ ...pin, tilt: 'x' })).toMatchObject({ tilt: 0 });
  for (const other of ['back', null, {}, { type: 'eval' }, { type: 'pray' }, { ...pin, slot: 21 }])
    expect(messageOf(other)).toBeNull();
});

test.each([
  ['through a wall', { x: 9, z: -9 }, { x: 4.5, z: -3.1 }],
  ['into the table from behind', { x: TABLE.x, z: TABLE.z + 0.1 }, { x: TABLE.x, z: TABLE.z + 0.8 }],
  [
    'into the table from the board',
    { x: TABLE.x + 1, z: TABLE.z - 0.1 },
    { x: TABLE.x + 1, z: TABLE.z - 0.8 },
  ],
  ['past the table', { x: TABLE.x + 1.2, z: TABLE.z }, { x: TABLE.x + 1.2, z: TABLE.z }],
])('nobody walks %s', (_, to, stands) => {
  const at = inside(to);
  expect(at.x).toBeCloseTo(stands.x);
  expect(at.z).toBeCloseTo(stands.z);
});

test('walking and looking follow the eyes', () => {
  const middle = { x: 0, z: 1 };
  // Yaw 0 looks at the board; a quarter turn to the left looks at the window.
  expect(walked(middle, 0, { x: 0, y: -1 }, 1).z).toBeCloseTo(0);
  expect(walked(middle, Math.PI / 2, { x: 0, y: -1 }, 1).x).toBeCloseTo(-1);
  expect(pushOf(0, -104, 52)).toEqual({ x: 0, y: -1 });
  expect(pushOf(13, 0, 52)).toEqual({ x: 0.25, y: 0 });
  expect(turnTo(3, -3)).toBeCloseTo(2 * Math.PI - 6);
  const eyes = { x: 0, y: EYE, z: 0 };
  const to = lookingAt(eyes, { x: 0, y: EYE, z: 3 });
  expect(Math.abs(between({ ...eyes, yaw: 0.1, pitch: 0 }, to, 0.5).yaw)).toBeLessThan(Math.PI);
  expect([0, 0.25, 0.5, 1].map(ease)).toEqual([0, 0.0625, 0.5, 1]);
  expect(arrows(middle, { x: 0, z: 0.3 })).toEqual([]);
  expect(arrows(middle, { x: 0, z: -1 }).map(({ z }) => z.toFixed(2))).toEqual(['0.30', '-0.25', '-0.80']);
});

test('a full board gives up its oldest note, and long words stay whole', () => {
  const note = (id: string, slot: number, at: number) => ({ id, slot, at }) as BoardNote;
  const notes = Array.from({ length: 21 }, (_, slot) =>
    note(`${slot}`, slot, slot === 3 || slot === 9 ? 1 : 5),
  );
  expect(freePlaces(notes)).toEqual([]);
  expect(oldest(notes)!.id).toBe('3');
  expect(freePlaces(notes.filter((each) => each !== oldest(notes)))).toEqual([3]);

  expect(wrap('  one two\n\nthree extraordinarily  four ', (line) => line.length <= 9)).toEqual([
    'one two',
    'three',
    'extraordinarily',
    'four',
  ]);
  const wide = (line: string, letter: number) => line.length * letter <= 480;
  expect(layOut('word '.repeat(8), wide)).toMatchObject({ size: 48, lines: { length: 4 } });
  expect(layOut('word '.repeat(99), wide)).toMatchObject({ size: 28, lines: { length: 7 } });
});
