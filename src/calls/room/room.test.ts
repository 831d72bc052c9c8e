import { expect, test } from 'vitest';
import { focusOf, gradientOf, initialsOf, metaOf, shownName, tileHeight } from '#/calls/room/people';
import { type Flying, handOf, reactionOf, withFlying } from '#/calls/room/signs';
import type { Participant } from '#/platform/room';

const person = (identity: string, change: Partial<Participant> = {}): Participant => ({
  identity,
  name: identity,
  metadata: '',
  isLocal: false,
  isSpeaking: false,
  mic: true,
  cam: true,
  camera: null,
  screen: null,
  ...change,
});

test('what strangers write about themselves can break nothing', () => {
  const plain = { role: 'member', verified: false, avatar: null };
  for (const text of ['', undefined, 'x', 'null', '[]', '7', '{"role":{},"avatar":"javascript:x"}']) {
    expect(metaOf(text), text).toEqual(plain);
  }
  expect(metaOf('{"role":"host","verified":1,"avatar":"https://a/b.jpg"}')).toEqual({
    role: 'host',
    verified: true,
    avatar: 'https://a/b.jpg',
  });
  for (const data of [null, 'x', {}, { r: {} }, { r: '' }, { r: 'x'.repeat(17) }]) {
    expect(reactionOf(data)).toBeNull();
  }
  expect([reactionOf({ r: 'Amen' }), handOf({ up: 1 }), handOf({}), handOf(null)]).toEqual([
    'Amen',
    true,
    false,
    null,
  ]);
});

test('names, initials and colours hold for everybody', () => {
  expect(['ann lule okot', ' 🌻 sun ', ''].map(initialsOf)).toEqual(['AL', '🌻S', '?']);
  expect([shownName(person('Ann')), shownName(person('')), shownName(person('', { isLocal: true }))]).toEqual(
    ['Ann', 'Guest', 'You (you)'],
  );
  expect(gradientOf('a-very-long-identity-0000-8000-000000000001')).toHaveLength(2);
});

test('the large tile follows the pin, then the speaker, then anybody else', () => {
  const me = person('me', { isLocal: true, isSpeaking: true });
  const [ann, ben] = [person('ann'), person('ben', { isSpeaking: true })];
  const cases: [people: Participant[], pinned: string | null, large?: string][] = [
    [[me, ann, ben], null, 'ben'],
    [[me, ann, ben], 'ann', 'ann'],
    [[me, ann, ben], 'gone', 'ben'],
    [[me, ann], null, 'ann'],
    [[me], null, 'me'],
    [[], null, undefined],
  ];
  for (const [people, pinned, large] of cases) expect(focusOf(people, pinned)?.identity).toBe(large);
  expect([1, 2, 4, 6, 7].map((count) => tileHeight(count, 600))).toEqual([560, 300, 300, 200, 220]);
});

test('at most thirteen reactions fly, the oldest goes first', () => {
  let flying: Flying[] = [];
  for (let id = 1; id <= 15; id++) flying = withFlying(flying, { id, text: '🙏', name: '', x: 0 });
  expect([flying.length, flying[0]!.id, flying.at(-1)!.id]).toEqual([13, 3, 15]);
});
