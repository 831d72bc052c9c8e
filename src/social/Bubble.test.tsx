// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Bubble, type BubbleProps, type BubbleRow } from '#/social/Bubble';
import { tapped } from '#/social/bubble/doubleTap';
import { callParts, isCallLog } from '#/social/players/calls';
import { extOf, fileTypeOf, previewPage, savedAs } from '#/social/players/fileTypes';
import { boxOf } from '#/social/players/MediaBox';

afterEach(cleanup);

const row = (more: Partial<BubbleRow> = {}): BubbleRow => ({
  id: 'm1',
  kind: 'text',
  body: 'Good morning',
  created_at: '2026-01-04T09:05:00',
  ...more,
});

it('pairs quick taps, and begins anew with the third', () => {
  const pairs = (...times: number[]) => {
    let last = 0;
    return times.filter((time) => {
      const tap = tapped(last, time);
      last = tap.last;
      return tap.twice;
    }).length;
  };
  expect([
    pairs(1000, 1279),
    pairs(1000, 1280),
    pairs(1000, 1200, 1400),
    pairs(1000, 1200, 1400, 1600),
  ]).toEqual([1, 0, 1, 2]);
});

describe('a message', () => {
  const done = { onDoubleTap: vi.fn(), onSelect: vi.fn(), onOpenMedia: vi.fn() };
  beforeEach(() => vi.clearAllMocks());
  const show = (m: BubbleRow, more: Partial<BubbleProps<BubbleRow>> = {}) =>
    render(<Bubble m={m} {...done} {...more} />);

  it.each<[string, Partial<BubbleRow>, Partial<BubbleProps<BubbleRow>>, string]>([
    ['a sticker', { body: '[[sticker:amen]]' }, {}, 'Sticker: AMEN!'],
    [
      'a picture whatever its body says',
      { kind: 'image', media_path: 'a.jpg', body: '[[sticker:amen]]' },
      {},
      'Open picture',
    ],
    ['a voice note', { kind: 'voice', seconds: 5 }, {}, 'Play voice note'],
    ['a document', { kind: 'file', media_name: 'Minutes' }, {}, 'Open Minutes'],
    ['one tick', {}, { mine: true, read: false }, 'Sent'],
    ['two ticks', {}, { mine: true, read: true }, 'Read'],
    [
      'the clock',
      { pending: true },
      { mine: true, read: false },
      'Waiting for internet, it will send by itself',
    ],
    ['a refusal', { pending: true, failed: 'Too fast.' }, { mine: true }, 'Not sent'],
  ])('shows %s', (_, m, more, label) => {
    show(row(m), more);
    expect(screen.getByLabelText(label)).toBeTruthy();
  });

  it('shows unknown stickers and places without a link as they were written', () => {
    show(row({ body: '[[sticker:nobody]]' }));
    show(row({ body: '📍 Somewhere' }));
    expect(screen.getByText('[[sticker:nobody]]')).toBeTruthy();
    expect(screen.getByText('📍 Somewhere')).toBeTruthy();
  });

  it('takes no reaction and no selection before it is stored', () => {
    const { rerender } = show(row({ pending: true }));
    const twice = () => {
      fireEvent.click(screen.getByText('Good morning'));
      fireEvent.click(screen.getByText('Good morning'));
    };
    twice();
    rerender(<Bubble m={row({ pending: true })} {...done} selecting />);
    twice();
    expect([done.onDoubleTap, done.onSelect].map((fn) => fn.mock.calls.length)).toEqual([0, 0]);
    rerender(<Bubble m={row()} {...done} />);
    twice();
    expect(done.onDoubleTap).toHaveBeenCalledOnce();
  });

  it('selects a picture instead of opening it while messages are selected', () => {
    show(row({ kind: 'image', media_path: 'a.jpg' }), { selecting: true });
    fireEvent.click(screen.getByLabelText('Open picture'));
    expect([done.onSelect.mock.calls.length, done.onOpenMedia.mock.calls.length]).toEqual([1, 0]);
  });
});

describe('media', () => {
  it.each([
    [4000, 1000, 280 / 1.8],
    [1000, 4000, 280 / 0.6],
    [1000, 0, 210],
    [1000, 1000, 280],
  ])('draws %i by %i points %d high', (media_w, media_h, height) =>
    expect(boxOf({ media_w, media_h }, 800).height).toBeCloseTo(height),
  );

  it('knows documents by their ending', () => {
    expect(extOf('u/1.PDF')).toBe('pdf');
    expect([extOf('u/1.tar.gz'), fileTypeOf('gz').label, fileTypeOf('constructor').label]).toEqual([
      'gz',
      'File',
      'File',
    ]);
    expect(previewPage('pdf', 'https://a/b?c=d&e')).toMatch(
      /\?embedded=1&url=https%3A%2F%2Fa%2Fb%3Fc%3Dd%26e$/,
    );
    expect([previewPage('zip', 'x'), previewPage('epub', 'x')]).toEqual([null, null]);
    expect([savedAs('Minutes', 'pdf'), savedAs('Minutes.pdf', 'pdf'), savedAs('Minutes', '')]).toEqual([
      'Minutes.pdf',
      'Minutes.pdf',
      'Minutes.file',
    ]);
  });

  it.each<[string, boolean, string, string, string]>([
    ['📞 Missed voice call', true, 'Voice call', 'No answer', '#FFFFFF'],
    [
      '📞 Missed voice call',
      false,
      'Missed voice call',
      'Tap the call button at the top to call back',
      '#E5484D',
    ],
    ['📹 Video call · 12:05', false, 'Video call', '12:05', '#22B862'],
  ])('reads "%s" from both sides (%s)', (body, mine, title, second, color) => {
    expect(isCallLog(body)).toBe(true);
    expect(callParts(body, mine)).toMatchObject({ title, second, color });
    expect(isCallLog(body.replace(' ', ''))).toBe(false);
  });
});
