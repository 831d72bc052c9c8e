import { expect, test } from 'vitest';
import { STILL } from '#/platform/audio.types';
import { draggedStart, fitStart, isOver, partOnTrack, partText } from '#/social/songs/part';
import { describeSong } from '#/social/songs/song';

test.each([
  [{ name: 'hymn' }, 'hymn', 'mp3', 'audio/mpeg'],
  [{ name: 'Psalm 23.OGG' }, 'Psalm 23', 'ogg', 'audio/ogg'],
  [{ name: 'Psalm 23.OGG', mime: 'application/ogg' }, 'Psalm 23', 'ogg', 'audio/ogg'],
  [{ name: 'a.b.m4a', mime: 'audio/x-m4a' }, 'a.b', 'm4a', 'audio/x-m4a'],
  [{}, 'Song', 'mp3', 'audio/mpeg'],
])('a song from the file %o', (file, name, ext, type) => {
  expect(describeSong({ uri: 'u', ...file })).toEqual({ uri: 'u', name, ext, type });
});

test('the part stays inside its song', () => {
  expect(fitStart(170, 30, 180)).toBe(150);
  expect(fitStart(4, 15, 12)).toBe(0);
  expect([-500, 25, 9000].map((dx) => draggedStart(60, dx, 30, 180, 300))).toEqual([0, 75, 150]);
  expect(partOnTrack(0, 15, 12, 300)).toEqual({ left: 0, width: 300 });
  expect(partOnTrack(90, 10, 1800, 300)).toEqual({ left: 15, width: 28 });
  expect(partText(0, 15, 12)).toBe('0:00 – 0:12 of 0:12');
});

test('it begins again at its end, or at the end of a shorter song', () => {
  const at = (position: number, ended = false) => isOver({ ...STILL, position, ended }, 40, 30);
  expect([at(69.9), at(69.95), at(52, true)]).toEqual([false, true, true]);
});
