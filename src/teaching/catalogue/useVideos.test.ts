// @vitest-environment happy-dom
import { renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { readSite } from '#/teaching/catalogue/readSite';
import { PAGES } from '#/teaching/catalogue/site';
import { useVideos } from '#/teaching/catalogue/useVideos';

vi.mock('#/teaching/catalogue/readSite', () => ({ readSite: vi.fn() }));

const FEED = '<feed><entry><yt:videoId>a</yt:videoId><title>One more seat</title></entry></feed>';
const MINUTE = 60_000;

afterEach(() => vi.useRealTimers());

test('the channel is read again after an hour, and soon when the page with what is live was missing', async () => {
  let broken = true;
  const site = vi.mocked(readSite).mockImplementation(async (page) => {
    if (broken && page === PAGES.tab('streams')) throw new Error('Too slow');
    return page === PAGES.feed() ? FEED : '<html></html>';
  });
  vi.useFakeTimers({ toFake: ['Date'] });
  const { result } = renderHook(useVideos);
  await waitFor(() => expect(result.current.all).toHaveLength(1));
  const readsAfter = async (minutes: number) => {
    site.mockClear();
    vi.setSystemTime(Date.now() + minutes * MINUTE);
    renderHook(useVideos).unmount();
    // What was read has been taken up.
    await new Promise((done) => setTimeout(done, 10));
    return site.mock.calls.length > 0;
  };
  broken = false;
  expect(await readsAfter(0.5)).toBe(false);
  expect(await readsAfter(2)).toBe(true);
  expect(await readsAfter(50)).toBe(false);
  expect(await readsAfter(15)).toBe(true);
});
