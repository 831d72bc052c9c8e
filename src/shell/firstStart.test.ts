import { expect, test, vi } from 'vitest';
import { isFestive } from '#/core/FestiveLogo';
import { needsPopUps, putOff, startOf } from '#/notices/setup';
import { installedBuild, offered } from '#/shell/appPackage';

test('the season runs from 1 December to 6 January', () => {
  const days = [
    [10, 30, false],
    [11, 1, true],
    [11, 31, true],
    [0, 1, true],
    [0, 6, true],
    [0, 7, false],
    [5, 6, false],
  ] as const;
  for (const [month, day, festive] of days) {
    expect(isFestive(new Date(2026, month, day, 23, 59)), `${day}.${month + 1}.`).toBe(festive);
  }
});

test('work waits for the intro, runs once and in order, and one failure stops nothing', async () => {
  vi.useFakeTimers();
  const { afterIntro, introFinished } = await import('#/core/intro');
  const done: string[] = [];
  afterIntro(() => done.push('first'));
  afterIntro(() => {
    throw new Error('a broken screen');
  });
  afterIntro(() => done.push('second'));
  expect(done).toEqual([]);
  introFinished();
  introFinished();
  expect(done).toEqual(['first', 'second']);
  afterIntro(() => done.push('late'));
  expect(done).toEqual(['first', 'second', 'late']);
  expect(() => vi.runAllTimers()).toThrow('a broken screen');
  vi.useRealTimers();
});

test('the guide shows until notices and pop-ups are seen to', () => {
  const now = 1_000_000_000_000;
  const later = { snoozed: true, snooze: now + 1 };
  const cases = [
    // granted, needs pop-ups, remembered -> shows, pop-ups count as seen to
    [false, true, {}, true, false],
    [false, true, { done: true }, true, true],
    [false, true, later, true, false],
    [false, false, {}, true, true],
    [true, true, {}, true, false],
    [true, true, later, false, false],
    [true, true, { snoozed: true, snooze: now }, true, false],
    [true, true, { done: true }, false, false],
    [true, false, {}, false, true],
  ] as const;
  for (const [granted, needed, kept, show, popUps] of cases) {
    const name = JSON.stringify({ granted, needed, kept });
    expect(startOf({ granted, needed, kept, now }), name).toEqual({ show, popUps });
  }
  const first = putOff({}, now);
  expect(first).toEqual({ snoozed: true, snooze: now + 3 * 86_400_000 });
  expect(putOff(first, now)).toEqual({ done: true });
  expect(['Google', 'samsung', 'TECNO', '', null].map(needsPopUps)).toEqual([false, true, true, true, false]);
});

test('a package is offered only when it is newer, and not again within 12 hours unless it must be', () => {
  const now = 1_000_000_000_000;
  const hours = (count: number) => now - count * 3_600_000;
  const cases = [
    // answer, installed, put off at -> offered
    [{ versionCode: 1301 }, 1300, 0, true],
    [{ versionCode: '1301', sizeMB: 48.2 }, 1300, 0, true],
    [{ versionCode: 1300 }, 1300, 0, false],
    [{ versionCode: '999' }, 1300, 0, false],
    [{ versionCode: 1301 }, 1300, hours(11.9), false],
    [{ versionCode: 1301 }, 1300, hours(12), true],
    [{ versionCode: 1301, required: true }, 1300, hours(1), true],
    [{ versionCode: 0, required: true }, 0, 0, false],
    [{ versionCode: '../../evil' }, 1, 0, false],
    [{}, 1, 0, false],
    [null, 1, 0, false],
  ] as const;
  for (const [answer, installed, later, shows] of cases) {
    expect(offered(answer, installed, later, now) !== null, JSON.stringify(answer)).toBe(shows);
  }
  const builds = [
    ['1312', true, 1312],
    [null, true, 1280],
    ['0', true, 1280],
    [null, false, 1],
    ['1312', false, 1312],
  ] as const;
  for (const [reported, installs, number] of builds) expect(installedBuild(reported, installs)).toBe(number);
});
