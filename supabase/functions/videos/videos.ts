import * as v from 'valibot';
import { json, Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import { body, type Handler } from '../_shared/serve.ts';

/** The public pages that the app reads of the video site, and no others. */
const Asked = v.object({
  page: v.pipe(
    v.string(),
    v.maxLength(300),
    v.regex(
      /^\/(?:@[\w.-]+\/(?:videos|shorts|streams)\?[\w=&]*|playlist\?list=[\w=&-]+|feeds\/videos\.xml\?(?:channel|playlist)_id=[\w-]+)$/,
    ),
  ),
});

// The site answers other names with a page of another form.
const headers = {
  'user-agent':
    'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Safari/537.36',
  'accept-language': 'en-US,en;q=0.9',
};

const FRESH = 5 * 60_000;
const MOST = 20;
const kept = new Map<string, { at: number; text: string }>();
const guard = limit(300, 600);

/** Reads the church's video channel for browsers, which the site keeps from its pages. */
export const videos: Handler = async (request, { setting, address, fetch }) => {
  const { page } = await body(request, Asked);
  const known = kept.get(page);
  if (known && Date.now() - known.at < FRESH) return json({ text: known.text });
  // Only what reaches the site counts: a whole church can stand behind one address.
  guard(address);
  const answer = await fetch(`${setting('VIDEO_SITE') ?? 'https://www.youtube.com'}${page}`, { headers });
  if (!answer.ok) throw new Refused('The video site does not answer. Try again.', 502);
  const text = await answer.text();
  kept.delete(page);
  kept.set(page, { at: Date.now(), text });
  // Drops the oldest answers when there are too many.
  for (const old of kept.keys()) if (kept.size > MOST) kept.delete(old);
  return json({ text });
};
