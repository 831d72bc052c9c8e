import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import type { Context } from '../_shared/serve.ts';
import { DANGER_ANSWER, inDanger } from './danger.ts';
import { answerOffline, type Message, OFFLINE_NOTE } from './offline/answer.ts';
import { library } from './offline/knowledge.ts';

/** Whatever thinks up the answers: a piece of text at a time. */
export type Model = (system: string, messages: Message[]) => AsyncIterable<string>;

const Piece = v.object({
  choices: v.array(v.object({ delta: v.optional(v.object({ content: v.nullish(v.string()) })) })),
});

/** The lines of an answer, cut at line ends whatever the network does. */
async function* linesOf(body: ReadableStream<Uint8Array>): AsyncIterable<string> {
  const decoder = new TextDecoder();
  const reader = body.getReader();
  let rest = '';
  for (;;) {
    const { done, value } = await reader.read();
    rest += done ? decoder.decode() : decoder.decode(value, { stream: true });
    const lines = rest.split('\n');
    rest = lines.pop() ?? '';
    yield* lines;
    if (!done) continue;
    if (rest) yield rest;
    return;
  }
}

/** Any service, or model on the church's own machine, that speaks the usual chat-completions form. */
const completions = (url: string, { setting, fetch }: Context): Model =>
  async function* answer(system, messages) {
    const key = setting('MODEL_KEY');
    const response = await fetch(url, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...(key && { authorization: `Bearer ${key}` }) },
      body: JSON.stringify({
        model: setting('MODEL_NAME') ?? 'default',
        stream: true,
        messages: [
          { role: 'system', content: system },
          ...messages.map(({ role, text }) => ({
            role: role === 'model' ? 'assistant' : 'user',
            content: text,
          })),
        ],
      }),
    });
    if (!response.ok || !response.body) throw new Error(`The model answered ${response.status}`);
    for await (const line of linesOf(response.body)) {
      const data = /^data:\s*(\{.*)/.exec(line)?.[1];
      if (!data) continue;
      const piece = v.safeParse(v.pipe(v.string(), v.parseJson(), Piece), data);
      // A service may fail in the middle, inside an answer that began well.
      if (!piece.success) throw new Error(`The model broke off: ${data.slice(0, 200)}`);
      const text = piece.output.choices[0]?.delta?.content;
      if (text) yield text;
    }
  };

const WORDS = /\S+\s*/g;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Without a model the assistant looks things up, and says so. */
const offline = (context: Context, spoken: boolean): Model =>
  async function* answer(_system, messages) {
    const found = answerOffline(await library(context), messages);
    const first = messages.filter(({ role }) => role === 'user').length <= 1;
    const text = spoken || !first ? found : found + OFFLINE_NOTE;
    if (spoken) return yield text;
    let piece = '';
    for (const [word] of text.matchAll(WORDS)) {
      piece += word;
      if (piece.length < 40) continue;
      yield piece;
      piece = '';
      await pause(25);
    }
    yield piece;
  };

/** Whoever may be in danger hears first what helps, whatever a model has to say. */
const careful = (model: Model): Model =>
  async function* answer(system, messages) {
    if (inDanger(messages.at(-1)?.text ?? '')) yield `${DANGER_ANSWER}\n\n`;
    yield* model(system, messages);
  };

/** `talks`: somebody speaks with it, and doesn't hand it a text to work on. */
export const modelOf = (context: Context, { spoken = false, talks = true } = {}): Model => {
  const url = context.setting('MODEL_URL');
  if (!url) return offline(context, spoken);
  const model = completions(url, context);
  return talks ? careful(model) : model;
};

export const hasModel = ({ setting }: Context): boolean => Boolean(setting('MODEL_URL'));

export async function whole(pieces: AsyncIterable<string>): Promise<string> {
  let text = '';
  for await (const piece of pieces) text += piece;
  if (!text.trim()) throw new Refused('Veyla found no words for that. Ask in another way.', 502);
  return text.trim();
}
