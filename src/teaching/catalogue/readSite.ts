import { within } from '#/platform/waiting';
import { VIDEO_SITE } from '#/teaching/catalogue/site';

const LONGEST = 30_000;
// The site answers a phone's own name with a page of another form.
const HEADERS = {
  'User-Agent':
    'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Safari/537.36',
  'Accept-Language': 'en-US,en;q=0.9',
};

/** The text of one of the site's pages; fails when there is none. */
export const readSite = (page: string): Promise<string> =>
  within(LONGEST, async (signal) => {
    const answer = await fetch(VIDEO_SITE + page, { headers: HEADERS, signal });
    if (!answer.ok) throw new Error(String(answer.status));
    return answer.text();
  });
