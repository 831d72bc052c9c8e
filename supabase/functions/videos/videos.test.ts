import { expect, test } from 'vitest';
import { callHandler } from '../_shared/testCall.ts';
import { videos } from './videos.ts';

const host = { url: 'http://church.test', keys: { publishable: 'p', secret: 's', service: 's' } };

test('reads pages of the video site for browsers, and nothing else', async () => {
  const asked: string[] = [];
  const ask = (page: string) =>
    callHandler(host as never, videos, {
      body: { page },
      outside: async (address) => {
        asked.push(String(address));
        return new Response('the page');
      },
    });
  const page = '/@church/shorts?hl=en&gl=UG&persist_hl=1';
  // A church full of phones asks for the same page.
  for (let phone = 0; phone < 400; phone++)
    expect(await (await ask(page)).json()).toEqual({ text: 'the page' });
  expect(asked).toEqual([`https://www.youtube.com${page}`]);

  for (const other of [
    '.evil.test/',
    '/@church/about?',
    '/watch?v=abc',
    '/@church/videos?a=b#/../',
    '/redirect?q=x',
  ])
    expect((await ask(other)).status).toBe(400);
  expect(asked).toHaveLength(1);
});
