import { callFunction } from '#/core/functions';
import { sameWords } from './plainText';
import { arrange } from './tidy';

const PATIENCE = 60_000;

export interface Arranged {
  /** Null when there is nothing to change. */
  body: string | null;
  /** Veyla did it; else it was done on this phone, by rules. */
  byVeyla: boolean;
}

/** The text without the fence that writing machines like to put around it. */
const unfenced = (text: string): string =>
  text
    .replace(/^```[a-z]*\n?/, '')
    .replace(/```\s*$/, '')
    .trim();

/** Lays a note out with headings and lists, by Veyla where she answers with the same words. */
export async function arranged(body: string): Promise<Arranged> {
  const { data } = await callFunction('assistant', { mode: 'arrange', text: body }, PATIENCE);
  const answer = typeof data?.text === 'string' ? unfenced(data.text) : '';
  const byVeyla = answer !== '' && sameWords(answer, body);
  const text = byVeyla ? answer : arrange(body);
  return { body: text === body ? null : text, byVeyla };
}
