import { describe, expect, it, vi } from 'vitest';
import { locationOf, locationText, parseSticker, stickerCode } from '#/social/bodies';
import { findMapLink, searchLink } from '#/social/mapLinks';
import { dayLabel, preview } from '#/social/message';
import { isGif } from '#/social/stickers';
import { storyPeopleStore } from '#/social/storyPeople';
import { claims, claimsFirmly, shiftOf } from '#/social/swipes';

const LIVE = '0a1b2c3d-0000-4000-8000-0123456789ab';

describe('places', () => {
  it('reads back what it writes', () => {
    const plain = locationText({ title: 'Location', sub: '', lat: 0.5, lng: -32.25 });
    expect(plain.split('\n')).toEqual(['📍 Location', expect.stringMatching(/\?q=0\.500000,-32\.250000$/)]);
    expect(locationOf({ kind: 'text', body: plain })).toMatchObject({
      lat: 0.5,
      lng: -32.25,
      live: false,
      sub: '',
    });

    const body = locationText({
      title: 'Live location',
      sub: 'Sharing for 1 hour',
      lat: 1,
      lng: 2,
      liveId: LIVE,
    });
    expect(locationOf({ kind: 'text', body })).toMatchObject({
      title: 'Live location',
      sub: 'Sharing for 1 hour',
      live: true,
      liveId: LIVE,
      lat: 1,
      lng: 2,
    });
  });

  it.each([
    [
      'a pasted live link',
      '📍 Live location\nhttps://maps.app.goo.gl/Ab1',
      { live: true, liveId: null, lat: null },
    ],
    [
      'a search',
      `📍 The old mill\n${searchLink('The old mill')}`,
      { title: 'The old mill', live: false, lat: null },
    ],
    ['no title', '📍\nhttps://www.google.co.uk/maps?q=1.5,2.5', { title: 'Location', lat: 1.5 }],
    ['the words inside others', '📍 Olive Location\nhttps://goo.gl/maps/x', { live: true }],
    ['an id in capitals', `📍 Here\nhttps://goo.gl/maps/x\nlive:${LIVE.toUpperCase()}`, { live: false }],
  ])('reads %s', (_, body, found) => {
    expect(locationOf({ kind: 'text', body })).toMatchObject(found);
  });

  it('takes links of the map service alone', () => {
    const links = {
      'HTTPS://Maps.Google.com.au/?q=1.0,2.0 and more': 'HTTPS://Maps.Google.com.au/?q=1.0,2.0',
      'see http://google.de/maps/@1,2': 'http://google.de/maps/@1,2',
      'https://www.google.com.example.org/maps?q=1.0,2.0': null,
      'https://maps.google.evil/x': null,
      'https://maps.google.com.example.org/': null,
      'https://maps.app.goo.gl.example.org/x': null,
      'https://www.google.com/search?q=maps': null,
    };
    for (const [text, link] of Object.entries(links)) expect(findMapLink(text), text).toBe(link);
  });
});

it('knows a sticker only by its exact code', () => {
  expect(parseSticker(` \n${stickerCode('amen')} `)).toBe('amen');
  for (const text of [
    '[[sticker:Amen]]',
    '[[sticker:amen1]]',
    '[[sticker:nobody]]',
    '[[sticker:amen]] !',
    null,
  ])
    expect(parseSticker(text), String(text)).toBeNull();
});

it.each([
  [{ kind: 'text', body: '📍 Live location\nhttps://goo.gl/maps/x' }, '📍 Live location'],
  [{ kind: 'text', body: '📍 Under the tree' }, '📍 Under the tree'],
  [{ kind: 'text', body: '[[sticker:jesus]]' }, '\u2764\uFE0F Sticker'],
  [{ kind: 'text', body: '[[sticker:nobody]]' }, '[[sticker:nobody]]'],
  [{ kind: 'image', media_path: 'me/1.GIF' }, '\u{1F39E}\uFE0F GIF'],
  [{ kind: 'image', body: null }, '📷 Picture'],
  [{ kind: 'audio', media_name: '' }, '🎵 Audio'],
  [{ kind: 'file', media_name: 'Minutes' }, '📄 Minutes'],
  [{ kind: 'poll' }, ''],
])('says %o in one line', (row, line) => {
  expect(preview(row)).toBe(line);
});

it('names days by the calendar', () => {
  const now = new Date(2026, 0, 9, 0, 20).getTime();
  const at = (...parts: [number, number, number, number]) => dayLabel(new Date(...parts).getTime(), now);
  expect(at(2026, 0, 9, 0)).toBe('Today');
  expect(at(2026, 0, 8, 1)).toBe('Yesterday');
  expect(at(2026, 0, 7, 23)).toBe('Wed Jan 07');
});

it('knows yesterday also where the clocks are changed', () => {
  vi.stubEnv('TZ', 'Europe/London');
  // 25 October 2026 has 25 hours, 29 March has 23.
  expect(dayLabel('2026-10-24T12:00:00Z', Date.parse('2026-10-25T23:30:00Z'))).toBe('Yesterday');
  expect(dayLabel('2026-03-28T12:00:00Z', Date.parse('2026-03-29T23:30:00Z'))).toBe('Sat Mar 28');
  vi.unstubAllEnvs();
});

it('tells moving pictures', () => {
  expect(isGif({ mime: 'image/GIF' })).toBe(true);
  expect(isGif({ uri: 'https://x.org/a.gif?token=1' })).toBe(true);
  expect(isGif({ name: 'a.GIF' })).toBe(true);
  expect(isGif({ uri: 'https://x.org/a.gifv', name: 'a.jpg', mime: 'image/jpeg' })).toBe(false);
  expect(isGif(null)).toBe(false);
});

it('follows a swipe to the right, and leaves the others to the list', () => {
  expect([40, 64, 110, 400, -30].map(shiftOf)).toEqual([40, 64, 77.8, 77.8, 0]);
  expect([claims(13, 5), claims(20, 15), claims(-40, 0), claims(12, 0)]).toEqual([true, false, false, false]);
  expect([claimsFirmly(19, 9), claimsFirmly(18, 0), claimsFirmly(30, 15)]).toEqual([true, false, false]);
});

it('asks who has a story for all together, and not again for two minutes', async () => {
  let now = 1_000_000;
  const read = vi.fn(async (ids: string[]) => ids.filter((id) => id === 'ann'));
  const { ask, people } = storyPeopleStore(read, () => now);
  const asking = async (...ids: string[]) => {
    ids.forEach(ask);
    await new Promise((resolve) => setTimeout(resolve));
  };
  await asking('ann', 'ben', 'ann');
  now += 120_000;
  await asking('ann', 'eve');
  expect(read.mock.calls).toEqual([[['ann', 'ben']], [['eve']]]);
  expect([...people.get()]).toEqual(['ann']);
  now += 1;
  read.mockRejectedValueOnce(new Error('network'));
  await asking('ann');
  expect(people.get().size).toBe(1);
  read.mockResolvedValueOnce([]);
  await asking('ann');
  expect(people.get().size).toBe(0);
});
