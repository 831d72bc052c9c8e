import * as v from 'valibot';
import { json, lines, Refused } from '../_shared/answers.ts';
import { clip } from '../_shared/clip.ts';
import { limit } from '../_shared/limit.ts';
import { body, type Context, type Handler } from '../_shared/serve.ts';
import { DANGER_ANSWER, inDanger } from './danger.ts';
import { live } from './live.ts';
import { hasModel, modelOf, whole } from './model.ts';
import { ARRANGE, PROMPT, SPOKEN } from './prompt.ts';
import { halves, hear, plain, Recording, speak } from './speech.ts';

const LONGEST = 6000;
const text = v.pipe(
  v.string(),
  // Long texts are cut, not refused: a question about a verse can carry a whole chapter.
  v.transform((value) => clip(value, LONGEST)),
);
const messages = v.pipe(
  v.array(v.object({ role: v.picklist(['user', 'model']), text })),
  v.transform((list) => list.slice(-12)),
);

const Asked = v.union([
  v.object({ mode: v.literal('find'), ...Recording }),
  v.object({ mode: v.literal('voice'), ...Recording, messages, split: v.optional(v.boolean()) }),
  v.object({ mode: v.literal('say'), text }),
  v.object({ mode: v.literal('live'), messages, greeted: v.optional(text, '') }),
  v.object({ mode: v.literal('arrange'), text: v.pipe(v.string(), v.maxLength(200_000)) }),
  v.object({ mode: v.optional(v.literal('chat')), messages, stream: v.optional(v.boolean()) }),
]);
type Of<Mode> = Extract<v.InferOutput<typeof Asked>, { mode: Mode }>;
type Chat = Extract<v.InferOutput<typeof Asked>, { mode?: 'chat' }>;

// Finding a verse is open to signed-out phones, and every recording costs the church money.
const guard = limit(120, 600);
// What members say aloud again and again is no question, but costs money too.
const spoken = limit(300, 600);

const signIn = async (context: Context) => {
  const member = await context.caller();
  if (!member) throw new Refused('Sign in to talk with Veyla.', 401);
  return member;
};

const allowanceOf = (context: Context) => Number(context.setting('DAILY_QUESTIONS') ?? 40);
/** How often a day somebody without a question left is still listened to. */
const LAST_RESORT = 20;

/** Counts a question and answers what is left of the day; null when nothing was. */
async function count(context: Context, member: string, allowance: number): Promise<number | null> {
  const { data, error } = await context.db.rpc('count_question', { member, allowance });
  if (error) throw error;
  return data;
}

/** Takes one question off the member's day, and gives it back when nothing comes of it. */
async function counted<Result>(
  context: Context,
  member: string,
  work: (left: number) => Promise<Result | null>,
): Promise<Result | null> {
  const left = await count(context, member, allowanceOf(context));
  if (left === null) {
    throw new Refused('You have used up today’s questions. Veyla is here again tomorrow.', 429);
  }
  let result: Result | null = null;
  try {
    result = await work(left);
  } finally {
    if (result === null) await context.db.rpc('return_question', { member });
  }
  return result;
}

async function chat({ messages: said, stream }: Chat, context: Context): Promise<Response> {
  const { id } = await signIn(context);
  const last = said.at(-1);
  if (last?.role !== 'user') throw new Refused('Ask Veyla something first.');
  const answer = await counted(context, id, async (left) => {
    const pieces = modelOf(context)(PROMPT, said);
    if (!stream) return json({ text: await whole(pieces), left });
    // Nothing is sent before the first words are there: until then a failure has an answer of its own.
    const reader = pieces[Symbol.asyncIterator]();
    const first = await reader.next();
    if (first.done) return null;
    return lines(context.signal, async (send, signal) => {
      let next: IteratorResult<string> = first;
      while (!next.done && !signal.aborted) {
        send({ t: next.value });
        next = await reader.next();
      }
      await reader.return?.();
      send({ done: true, left });
    });
  }).catch((error) => {
    // No used-up day and no failing service may leave somebody in danger without an answer.
    if (!inDanger(last.text)) throw error;
    if (!stream) return json({ text: DANGER_ANSWER });
    return lines(context.signal, async (send) => {
      send({ t: DANGER_ANSWER });
      send({ done: true });
    });
  });
  if (!answer) throw new Refused('Veyla found no words for that. Ask in another way.', 502);
  return answer;
}

async function voice(asked: Of<'voice'>, context: Context): Promise<Response> {
  const { id } = await signIn(context);
  const unset = 'Veyla can’t hear yet: no speech service is set up.';
  let listening: Promise<string> | undefined;
  const words = () => (listening ??= hear(asked.audio, asked.mime, context, unset));
  const reply = await counted(context, id, async () => {
    const heard = await words();
    if (!heard) return null;
    const said = [...asked.messages, { role: 'user' as const, text: heard }];
    return plain(await whole(modelOf(context, { spoken: true })(`${PROMPT}\n\n${SPOKEN}`, said)));
  }).catch(async (error) => {
    // Whoever has no question left is heard all the same: they may be in danger.
    if (!listening && (await count(context, id, allowanceOf(context) + LAST_RESORT)) === null) throw error;
    if (!inDanger(await words())) throw error;
    return plain(DANGER_ANSWER);
  });
  if (reply === null) return json({ reply: 'I did not hear any words. Say it once more?' });
  const [first, more] = asked.split ? halves(reply) : [reply, ''];
  // An answer without a voice can be read.
  const audio = await speak(first, context).catch(() => null);
  return json({ heard: await words(), reply, ...(audio && { audio, ...(more && { more }) }) });
}

/** A call costs the church more than any question: each connection counts as one. */
async function call({ messages: said, greeted }: Of<'live'>, context: Context): Promise<Response> {
  const { id } = await signIn(context);
  return json((await counted(context, id, () => live(said, greeted, context)))!);
}

async function say({ text: words }: Of<'say'>, context: Context): Promise<Response> {
  const { id } = await signIn(context);
  spoken(id);
  const audio = await speak(words, context);
  if (!audio) throw new Refused('Veyla can’t speak yet: no speech service is set up.', 503);
  return json({ audio });
}

async function arrange({ text: note }: Of<'arrange'>, context: Context): Promise<Response> {
  const member = await signIn(context);
  // The app lays notes out by itself when nobody here can.
  if (!hasModel(context)) throw new Refused('Veyla can’t arrange notes yet.', 503);
  const arranged = await counted(context, member.id, () =>
    whole(modelOf(context, { talks: false })(ARRANGE, [{ role: 'user', text: note }])),
  );
  return json({ text: arranged ?? note });
}

/** Everything that the app asks of its assistant. */
export const assistant: Handler = async (request, context) => {
  const given = await body(request, v.looseObject({ mode: v.optional(v.string()) }), 2_400_000);
  const read = v.safeParse(Asked, given);
  if (!read.success) {
    throw new Refused(
      given.mode === 'find' || given.mode === 'voice'
        ? 'The recording could not be read. Try again.'
        : 'The app sent something the church server does not know.',
    );
  }
  const asked = read.output;
  switch (asked.mode) {
    case 'find':
      guard((await context.caller())?.id ?? context.address);
      // The phone itself looks for the verse that holds these words.
      return json({
        heard: await hear(asked.audio, asked.mime, context, 'Finding a verse by voice is not set up yet.'),
      });
    case 'voice':
      return voice(asked, context);
    case 'say':
      return say(asked, context);
    case 'live':
      return call(asked, context);
    case 'arrange':
      return arrange(asked, context);
    default:
      return chat(asked, context);
  }
};
