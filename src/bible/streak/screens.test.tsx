// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { loadStreak, recordChapter } from '#/bible/streak';
import { Celebrate } from '#/bible/streak/Celebrate';
import { MEDALS } from '#/bible/streak/medals';
import { medalProgress, nextChapter, statusOf, weekOf } from '#/bible/streak/progress';
import { NEW_RECORD, type StreakRecord } from '#/bible/streak/record';
import { StreakChip } from '#/bible/streak/StreakChip';
import { StreakPage } from '#/bible/streak/StreakPage';
import { LayerHost } from '#/core/Layer';
import { monthCells } from '#/core/months';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const on = (...days: string[]): StreakRecord => ({
  ...NEW_RECORD,
  days: Object.fromEntries(days.map((day) => [day, { ch: 1, sec: 0, refs: [] }])),
});

test('weeks begin on Sunday, also across months', () => {
  expect(weekOf('2026-08-01')).toEqual(expect.arrayContaining(['2026-07-26', '2026-08-01']));
  expect(weekOf('2026-08-02')[0]).toBe('2026-08-02');
  const february = monthCells(new Date(2028, 1, 1));
  expect([february.indexOf('2028-02-01'), february.at(-1)]).toEqual([2, '2028-02-29']);
});

test.each([
  ['Today is done. Your flame is burning. 🔥', on('2026-05-04')],
  ['Read a chapter today to make it 2.', on('2026-05-03')],
  ['His mercies are new every morning. Start again today.', on('2026-05-01')],
  ['Read your first chapter to light the flame.', NEW_RECORD],
])('%s', (line, record) => {
  expect(statusOf(record, '2026-05-04')).toBe(line);
});

test('a book carries on at its first open chapter, and begins again when it is done', () => {
  const read = { '7:0': 'x', '7:1': 'x', '7:3': 'x' };
  expect(nextChapter({ ...NEW_RECORD, read }, 7)).toBe(2);
  expect(nextChapter({ ...NEW_RECORD, read: { ...read, '7:2': 'x' } }, 7)).toBe(0);
});

test('only medals that can be measured have a bar', () => {
  const bar = (id: string) => medalProgress(MEDALS.find((medal) => medal.id === id)!, NEW_RECORD, 3);
  expect([bar('s7'), bar('s3'), bar('c50'), bar('book1'), bar('dawn')]).toEqual([
    3 / 7,
    1,
    0,
    undefined,
    undefined,
  ]);
});

test('the page follows the record, and a spine opens the book', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 4, 12) });
  const open = vi.fn();
  await loadStreak();
  render(<StreakPage onOpen={open} />);
  screen.getByText('0 of 1189 chapters · 0 days read');
  act(() => void recordChapter(42, 0, 120));
  screen.getByText('0.1%');
  screen.getByText('day in a row');
  screen.getByText('1 of 22');
  fireEvent.click(screen.getByLabelText('John, 5 percent read'));
  expect(open).toHaveBeenCalledWith(42, 1);
  fireEvent.click(screen.getByText('Habits'));
  expect(screen.queryByText('First chapter')).toBeNull();
  screen.getByText('Night watch');
});

test('an app that stays open asks for a chapter again on the next day', async () => {
  vi.useFakeTimers({ now: new Date(2026, 5, 1, 21) });
  await loadStreak();
  render(<StreakChip onPress={() => {}} />);
  act(() => void recordChapter(42, 1));
  screen.getByLabelText('Bible streak 1 days');
  act(() => void vi.advanceTimersByTime(12 * 3_600_000));
  screen.getByLabelText('Bible streak 1 days. Read a chapter today to keep it');
});

test('celebrates the first new medal, or the day', () => {
  const close = vi.fn();
  const draw = (streak: number, ids: string[]) => {
    const medals = MEDALS.filter(({ id }) => ids.includes(id));
    return render(
      <>
        <Celebrate event={{ firstToday: true, streak, medals }} onClose={close} />
        <LayerHost />
      </>,
    );
  };
  const { unmount } = draw(7, ['first', 's7', 'night']);
  screen.getByText('A full week');
  screen.getByText('+2 more medals');
  fireEvent.click(screen.getByText('Amen'));
  expect(close).toHaveBeenCalledTimes(1);
  unmount();
  draw(1, []);
  screen.getByText('1 day in the Word');
  screen.getByText(/^A new streak begins/);
});

test('a day missed while the app stays open is covered by a grace day', async () => {
  vi.useFakeTimers({ now: new Date(2026, 6, 1, 21) });
  const { grace } = await loadStreak();
  expect(grace).toBeGreaterThan(0);
  recordChapter(42, 2);
  vi.setSystemTime(new Date(2026, 6, 3, 21));
  expect(recordChapter(42, 3)?.streak).toBe(2);
  const after = await loadStreak();
  expect([after.grace, after.graced['2026-07-02']]).toEqual([grace - 1, true]);
});
