import { callFunction } from '#/core/functions';

/** The site closes its pages to other sites: the church's own backend reads them for a browser. */
export async function readSite(page: string): Promise<string> {
  const { data, error } = await callFunction<{ text: string }>('videos', { page }, 30_000);
  if (!data) throw new Error(error);
  return data.text;
}
