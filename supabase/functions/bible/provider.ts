import * as v from 'valibot';
import type { Context } from '../_shared/serve.ts';
import { CANON } from './canon.ts';

export interface Chapter {
  verses: string[];
  copyright: string;
}

/** A piece of a chapter: a paragraph, a verse's number, or words. Other fields don't matter here. */
export interface Node {
  text?: string | undefined;
  attrs?: { verseId?: string | undefined } | undefined;
  items?: Node[] | undefined;
}
const Node: v.GenericSchema<Node> = v.object({
  text: v.optional(v.string()),
  attrs: v.optional(v.object({ verseId: v.optional(v.string()) })),
  items: v.optional(v.array(v.lazy(() => Node))),
});
const Answer = v.object({
  data: v.object({ content: v.array(Node), copyright: v.optional(v.string(), '') }),
});
const Ids = v.pipe(v.string(), v.parseJson(), v.record(v.string(), v.string()));

/** Verse texts in order. Paragraphs and lines of poetry part words; a verse that a version omits stays empty. */
export function versesOf(paragraphs: Node[]): string[] {
  const verses: string[] = [];
  const collect = (node: Node) => {
    const verse = Number(/\.(\d+)$/.exec(node.attrs?.verseId ?? '')?.[1] ?? 0);
    if (verse > 0 && node.text) verses[verse - 1] = (verses[verse - 1] ?? '') + node.text;
    node.items?.forEach(collect);
  };
  for (const paragraph of paragraphs) {
    collect(paragraph);
    for (const verse of verses.keys()) verses[verse] = `${verses[verse] ?? ''} `;
  }
  return verses.map((text) => text.replace(/\s+/g, ' ').trim());
}

/**
 * The provider of licensed texts (API.Bible), for a version that the church has there: `BIBLE_API_KEY`, and
 * `BIBLE_API_IDS` as JSON from our code to the provider's id. Null when it isn't set up.
 */
export function providerOf(code: string, context: Context) {
  const key = context.setting('BIBLE_API_KEY');
  const ids = v.safeParse(Ids, context.setting('BIBLE_API_IDS'));
  const id = ids.success ? ids.output[code] : undefined;
  if (!key || !id) return null;
  return async (book: number, chapter: number): Promise<Chapter> => {
    const query = 'content-type=json&include-notes=false&include-titles=false&include-verse-numbers=false';
    const response = await context.fetch(
      `https://rest.api.bible/v1/bibles/${encodeURIComponent(id)}/chapters/${CANON[book]!.id}.${chapter}?${query}`,
      { headers: { 'api-key': key } },
    );
    if (!response.ok) throw new Error(`The Bible provider answered ${response.status}`);
    const { data } = v.parse(Answer, await response.json());
    const verses = versesOf(data.content);
    if (!verses.some(Boolean)) throw new Error('The Bible provider sent a chapter without verses');
    return { verses, copyright: data.copyright.replace(/\s+/g, ' ').trim() };
  };
}
