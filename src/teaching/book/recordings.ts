import * as v from 'valibot';
import { publicUrl } from '#/core/uploads';
import { within } from '#/platform/waiting';
import { NARRATION, type NarrationTiming } from '#/teaching/book/timing';

const addressOf = (book: string, file: string) => publicUrl('app-updates', `book-audio/${book}/${file}`)!;

/** Null while a part isn't recorded; fails when that can't be told. */
export async function getTiming(book: string, part: number): Promise<NarrationTiming | null> {
  // A recording that was just made shows within five minutes, whatever is cached on the way.
  const minutes = Math.floor(Date.now() / 300_000);
  return within(15_000, async (signal) => {
    const answer = await fetch(`${addressOf(book, `ch-${part}.json`)}?m=${minutes}`, { signal });
    // The storage answers either when it has no such file.
    if (answer.status === 404 || answer.status === 400) return null;
    return v.parse(NARRATION, await answer.json());
  });
}

export const recordingOf = (book: string, part: number, { hash }: NarrationTiming): string =>
  `${addressOf(book, `ch-${part}.mp3`)}?h=${hash}`;
