import { callFunction } from '#/core/functions';
import { sameWords } from '#/notes/plainText';
import { arrange } from '#/notes/tidy';

const PATIENCE = 60_000;

/** The text without the fence that writing machines like to put around it. */
const unfenced = (text: string): string =>
  text
    .replace(/^```[a-z]*\n?/, '')
    .replace(/```\s*$/, '')
    .trim();

/** The note laid out with headings and lists, by Veyla where she keeps its words; null when it looks neat already. */
export async function arranged(body: string): Promise<string | null> {
  const { data } = await callFunction('assistant', { mode: 'arrange', text: body }, PATIENCE);
  const answer = typeof data?.text === 'string' ? unfenced(data.text) : '';
  const text = answer !== '' && sameWords(answer, body) ? answer : arrange(body);
  return text === body ? null : text;
}
