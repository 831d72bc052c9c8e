import { expect, test, vi } from 'vitest';
import { b64FromBytes, floatsFromPcm16, pcm16b64, rms, utf8 } from '#/core/bytes';
import { addDays, clip, clock12, clockText } from '#/core/format';
import { lineCutter } from '#/core/functions';
import { currentEvents, eventStatus } from '#/core/gatherings';
import { kv } from '#/core/kv';
import { layoutOf } from '#/core/layout';
import { readCache, writeCache } from '#/core/listCache';
import { LOOKS } from '#/core/theme';

test('bytes become text, and sound becomes text and back', () => {
  const text = 'Ukwagala kwa Katonda 🙏 – é';
  expect(utf8(new TextEncoder().encode(text))).toBe(text);
  expect(utf8(new Uint8Array([0xc3]))).toBe('À');
  expect(
    Array.from(floatsFromPcm16(pcm16b64([-1, 1, 0.5, -2])), (value) => Math.round(value * 32_768)),
  ).toEqual([-32_768, 32_767, 16_383, -32_768]);
  expect(floatsFromPcm16(b64FromBytes(new Uint8Array([0, 0x80, 7])))).toEqual(new Float32Array([-1]));
  expect(rms([])).toBe(0);
});

test('a streamed answer is cut at newlines only, whatever the pieces', () => {
  const lines: string[] = [];
  const cut = lineCutter((line) => lines.push(line));
  const bytes = new TextEncoder().encode('{"a":"🙏"}\n\n{"b":1}\n{"c"');
  for (let at = 0; at < bytes.length; at += 3) cut(bytes.subarray(at, at + 3));
  expect(lines).toEqual(['{"a":"🙏"}', '', '{"b":1}']);
});

const at = (time: string) => new Date(`2026-03-10T${time}:00`);
test.each([
  [{ date: '2026-03-10', start: '09:00', end: '11:00' }, '10:00', 'LIVE NOW'],
  [{ date: '2026-03-10', start: '09:00', end: '11:00' }, '11:00', 'ENDED'],
  [{ date: '2026-03-10', start: '22:00', end: '02:00' }, '20:00', 'TODAY'],
  [{ date: '2026-03-10', start: '22:00', end: '02:00' }, '23:30', 'LIVE NOW'],
  [{ date: '2026-03-10' }, '23:58', 'TODAY'],
  [{ date: '2026-03-11', start: '09:00' }, '23:00', 'TOMORROW'],
  [{ date: '2026-03-15' }, '10:00', 'IN 5 DAYS'],
  [{}, '10:00', 'NEXT GATHERING'],
])('%o at %s: %s', (event, time, badge) => {
  expect(eventStatus(event, at(time)).badge).toBe(badge);
});

test('gatherings to come stand in order, the undated last', () => {
  const list = [{}, { date: '2026-03-12', start: '18:00' }, { date: '2026-03-09' }, { date: '2026-03-12' }];
  expect(currentEvents(at('10:00'), list)).toEqual([list[3], list[1], list[0]]);
  // A night of prayer goes on after midnight.
  const night = { date: '2026-03-09', start: '21:00', end: '05:00' };
  expect([at('04:00'), at('06:00')].map((now) => currentEvents(now, [night]))).toEqual([[night], []]);
});

test.each([
  [800, 1280, { rail: false }],
  [1280, 800, { rail: true, content: 1184, wide: true }],
  [700, 400, { rail: true, content: 604, wide: false, short: true }],
  [1100, 1400, { rail: true }],
])('a window of %i × %i', (width, height, layout) => {
  expect(layoutOf(width, height)).toMatchObject(layout);
});

test('a raised surface of the light theme', () => {
  expect(LOOKS.light.soft.up().boxShadow).toBe(
    '5px 5px 11px rgba(110,130,175,0.30), -5px -5px 11px rgba(255,255,255,1)',
  );
});

test('days, times and cut texts', () => {
  expect(addDays('2026-12-31', 1)).toBe('2027-01-01');
  expect([clockText(59), clockText(3725)]).toEqual(['0:59', '1:02:05']);
  expect([clock12('2026-01-01T00:05'), clock12('2026-01-01T12:00')]).toEqual(['12:05 AM', '12:00 PM']);
  expect(clip('ab🙏', 3)).toBe('ab');
});

test('a list that never rests is kept all the same', async () => {
  vi.useFakeTimers();
  const kept = vi.spyOn(kv, 'setJson').mockResolvedValue();
  for (let count = 1; count <= 12; count++) {
    writeCache('church', [{ id: `${count}` }]);
    vi.advanceTimersByTime(500);
  }
  expect(kept.mock.calls).toEqual([['chat-cache-v1:church', [{ id: '10' }]]]);
  // Whoever opens the list again before that is done finds it as it was left.
  expect(await readCache('church')).toEqual([{ id: '12' }]);
  kept.mockRestore();
  vi.useRealTimers();
});
