/*
 * Checks the banner's plain functions and those behind the cards' faces and slots, without drawing
 * anything. The cases sit on the borders where an answer changes, such as midnight by the church's
 * clock or the last pixel of a tap.
 */
import { expect, test } from 'vitest';
import {
  BANNER_DECK,
  type BannerClip,
  chapterAt,
  deckOf,
  gatheringInfo,
  isTap,
  stepOf,
} from '#/home/banner/deck';
import { isNew } from '#/home/banner/sound';
import { facesOf, slotOf } from '#/home/cards/faces';

/**
 * The offset fixes the instant, 09:00 UTC, whatever zone the test runs in.
 */
const noon = new Date('2026-06-07T12:00:00+03:00');

test('the deck follows the day and the next gathering', () => {
  const party: BannerClip = { key: 'birthday', only: '2026-06-07', label: '', chapters: [] };
  const deck = [party, ...BANNER_DECK];
  // Six clips belong to a day with a gathering, five to one without, and the birthday makes seven.
  // The last two cases fall just after the church's midnight, into and out of the 7th.
  const sizes = [
    deckOf(true, new Date('2026-06-05T12:00:00Z'), deck),
    deckOf(false, new Date('2026-06-05T12:00:00Z'), deck),
    deckOf(true, noon, deck),
    // The church's day begins at 21:00 UTC.
    deckOf(true, new Date('2026-06-06T21:30:00Z'), deck),
    deckOf(true, new Date('2026-06-07T21:00:00Z'), deck),
  ].map((list) => list.length);
  expect(sizes).toEqual([6, 5, 7, 7, 6]);
});

test('captions, touches and slots', () => {
  const welcome = BANNER_DECK.find(({ key }) => key === 'welcome')!;
  // A report of 6.2 already reaches the chapter at 6.3 because of the 0.1 s allowance; 500 stays
  // in the last of 21.
  expect([0, 6.1, 6.2, 500].map((time) => chapterAt(welcome.chapters, time))).toEqual([0, 0, 1, 20]);
  expect([0.279, 0.28, 0.72, 0.721].map(stepOf)).toEqual([-1, 0, 0, 1]);
  expect([isTap(14, -14, 800), isTap(15, 0, 100), isTap(0, 0, 801)]).toEqual([true, false, false]);
  // Each row is one front clip, which gets slot 1, the middle.
  expect([0, 1, 2].map((front) => [0, 1, 2].map((clip) => slotOf(clip, front)))).toEqual([
    [1, 2, 0],
    [0, 1, 2],
    [2, 0, 1],
  ]);
});

test('the gathering says when and where', () => {
  const event = {
    title: 'Sunday Service',
    date: '2026-06-07',
    start: '10:00',
    end: '13:00',
    time: '10 to 1',
    place: 'Orvane House',
    area: 'Kikoni',
    when: '',
    where: 'Orvane House, Kikoni',
  };
  const facts = { title: 'Sunday Service', day: 'Sunday 7 June', time: '10 to 1', place: 'Orvane House' };
  expect(gatheringInfo(event, new Date(2026, 5, 6, 9))).toMatchObject({ ...facts, badge: 'TOMORROW' });
  expect(gatheringInfo(event, new Date(2026, 5, 7, 11))).toMatchObject({ state: 'live', badge: 'LIVE NOW' });
  // Without a date the day comes from `when`. Without a place, `where` steps in, and the area is
  // emptied because `where` already names it.
  expect(gatheringInfo({ ...event, date: null, when: 'Every night', place: '' }, noon)).toMatchObject({
    day: 'Every night',
    place: 'Orvane House, Kikoni',
    area: '',
  });
});

test('others with stories come first, drawn faces fill up', () => {
  const person = (user_id: string) => ({
    user_id,
    name: user_id,
    username: null,
    avatar_path: null,
    unseen: 1,
  });
  const rail = ['me', 'a', 'b', 'c'].map(person);
  const named = (me?: string, list = rail) =>
    facesOf(list, me).map((face) => (typeof face === 'number' ? face : face.user_id));
  // The member's own entry is dropped, and a number stands for a drawn face. Without a member
  // nobody is left out.
  expect(named('me')).toEqual(['a', 'b', 0]);
  expect(named()).toEqual(['me', 'a', 'b']);
  expect(named('me', [])).toEqual([0, 1, 2]);
});

test('the banner may sound only on a phone that never ran the app', () => {
  expect(isNew(['theme-v1', 'quiet-update-v1'])).toBe(true);
  // Each trace is tried alone beside a harmless name, so one is enough.
  for (const trace of ['banner-sound-v1', 'sb-church-auth-token', 'notes-v1-ruth', 'bible-place-v1']) {
    expect(isNew(['theme-v1', trace])).toBe(false);
  }
});
