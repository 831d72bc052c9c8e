import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { devotionsToKnow } from '../../../tools/knowledge.ts';
import { json } from '../_shared/answers.ts';
import { callHandler } from '../_shared/testCall.ts';
import { assistant } from './assistant.ts';
import { DANGER_ANSWER, inDanger } from './danger.ts';
import { answerOffline } from './offline/answer.ts';
import { libraryOf } from './offline/knowledge.ts';
import { HOW_TO, OWN_LIFE, PLACES } from './offline/topics.ts';
import { halves, plain } from './speech.ts';

const ANNA = '00000000-0000-4000-8000-000000000001';
const ASK = { messages: [{ role: 'user', text: 'Who is Ruth?' }] };
const MODEL = {
  MODEL_URL: 'https://model.test/v1/chat/completions',
  MODEL_KEY: 'secret',
  MODEL_NAME: 'small',
};

const spoken = { mode: 'find', audio: btoa('some speech'), mime: 'audio/m4a' };

let host: TestHost;
let token: string;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(`
    insert into auth.users (id, email, email_confirmed_at) values ('${ANNA}', 'anna@example.org', now());
    insert into auth.sessions (id, user_id) values ('${ANNA}', '${ANNA}')`);
  token = await tokenOf(host, ANNA);
  vi.spyOn(console, 'error').mockImplementation(() => {});
}, 60_000);
afterAll(() => host?.close());
beforeEach(() => host.db.run('delete from assistant_use'));

type Call = Parameters<typeof callHandler>[2];
const call = (body: object, more: Call = {}) => callHandler(host, assistant, { body, token, ...more });
const ask = async (body: object, more: Call = {}) => {
  const response = await call(body, more);
  return [response.status, await response.json()];
};
const linesOf = async (response: Response) => {
  const text = await response.text();
  expect(text.endsWith('\n')).toBe(true);
  return text
    .trim()
    .split('\n')
    .map((line) => JSON.parse(line));
};

/** A model that says its pieces one by one; an error among them breaks it off. */
const saying = (...pieces: (string | Error)[]): typeof fetch =>
  async function outside(input, init) {
    expect(String(input)).toBe(MODEL.MODEL_URL);
    expect(new Headers(init?.headers).get('authorization')).toBe('Bearer secret');
    expect(JSON.parse(String(init?.body)).messages.at(-1)).toEqual({ role: 'user', content: 'Who is Ruth?' });
    const lines = pieces.map((piece) =>
      piece instanceof Error
        ? 'data: {"error":"overloaded"}'
        : `data: ${JSON.stringify({ choices: [{ delta: { content: piece } }] })}`,
    );
    return new Response(`${lines.join('\n\n')}\n\ndata: [DONE]\n\n`);
  };

test('an answer streams, and counts as one question of the day', async () => {
  const more = { outside: saying('Ruth ', 'stayed.'), settings: { ...MODEL, DAILY_QUESTIONS: '2' } };
  expect(await linesOf(await call({ ...ASK, stream: true }, more))).toEqual([
    { t: 'Ruth ' },
    { t: 'stayed.' },
    { done: true, left: 1 },
  ]);
  expect(await ask(ASK, more)).toEqual([200, { text: 'Ruth stayed.', left: 0 }]);
  expect(await ask({ ...ASK, stream: true }, more)).toEqual([
    429,
    { error: 'You have used up today’s questions. Veyla is here again tomorrow.' },
  ]);
});

test('whoever may be in danger gets help first, also when the day is used up or the service fails', async () => {
  const messages = [{ role: 'user', text: 'I don’t want to live' }];
  const help = expect.stringMatching(/^I am very glad that you told me this/);
  const used = { settings: { ...MODEL, DAILY_QUESTIONS: '0' } };
  expect(await ask({ messages }, used)).toEqual([200, { text: help }]);
  expect(await linesOf(await call({ messages, stream: true }, used))).toEqual([{ t: help }, { done: true }]);
  const failing = { settings: MODEL, outside: async () => new Response('', { status: 500 }) };
  expect(await ask({ messages }, failing)).toEqual([200, { text: help }]);

  const careless = async () => new Response('data: {"choices":[{"delta":{"content":"Cheer up."}}]}');
  expect(await ask({ messages }, { settings: MODEL, outside: careless })).toMatchObject([
    200,
    { text: expect.stringMatching(/^I am very glad that you told me this.*Cheer up\.$/s) },
  ]);

  const note = { mode: 'arrange', text: messages[0]!.text };
  expect(await ask(note, { settings: MODEL, outside: careless })).toEqual([200, { text: 'Cheer up.' }]);

  const turn = { ...spoken, mode: 'voice', messages: [] };
  const say = (words: string, more: NonNullable<Call>) =>
    ask(turn, { ...more, settings: { ...more.settings, SPOKEN_WORDS: words } });
  for (const more of [used, failing]) {
    expect(await say('I don’t want to live', more)).toMatchObject([200, { reply: help }]);
    expect((await say('Who is Ruth?', more))[0]).toBeGreaterThan(400);
  }
});

test('a question without an answer is given back; what came before a break stays', async () => {
  const settings = { ...MODEL, DAILY_QUESTIONS: '1' };
  const failed = await ask({ ...ASK, stream: true }, { outside: saying(new Error()), settings });
  expect(failed).toEqual([500, { error: 'Something went wrong. Try again.' }]);
  const broken = await call({ ...ASK, stream: true }, { outside: saying('Ruth ', new Error()), settings });
  expect(await linesOf(broken)).toEqual([{ t: 'Ruth ' }, { error: 'Something went wrong. Try again.' }]);
});

test('a live call counts as a question, unless it can’t begin', async () => {
  const settings = {
    LIVE_URL: 'wss://live.test',
    LIVE_TOKENS: 'https://live.test/passes',
    LIVE_KEY: 'secret',
    DAILY_QUESTIONS: '1',
  };
  const body = { mode: 'live', messages: [] };
  const closed = await ask(body, { settings, outside: async () => new Response('', { status: 500 }) });
  expect(closed[0]).toBe(500);
  const outside = async () => json({ name: 'pass' });
  expect(await ask(body, { settings, outside })).toMatchObject([200, { token: 'pass' }]);
  expect((await ask(body, { settings, outside }))[0]).toBe(429);
});

test('only members use what costs money', async () => {
  const refused = [401, { error: 'Sign in to talk with Veyla.' }];
  const recording = { audio: btoa('speech'), mime: 'audio/m4a' };
  const asked = [
    ASK,
    { mode: 'say', text: 'Hello' },
    { mode: 'live', messages: [] },
    { mode: 'arrange', text: 'a' },
    { mode: 'voice', messages: [], ...recording },
  ];
  for (const body of asked) expect(await ask(body, { token: undefined })).toEqual(refused);
});

test('a recording goes to the transcription service as a file, and its words come back', async () => {
  const outside: typeof fetch = async (input, init) => {
    expect(String(input)).toBe('https://speech.test/v1/audio/transcriptions');
    expect(new Headers(init?.headers).get('authorization')).toBe('Bearer secret');
    const file = (init!.body as unknown as Map<string, File>).get('file')!;
    return json({ text: ` ${file.name}: ${await file.text()} ` });
  };
  const settings = {
    TRANSCRIBE_URL: 'https://speech.test/v1/audio/transcriptions',
    TRANSCRIBE_KEY: 'secret',
  };
  const types = [
    ['audio/m4a', 'm4a'],
    ['audio/webm;codecs=opus', 'webm'],
    ['audio/mp4', 'm4a'],
  ];
  for (const [mime, ending] of types) {
    const heard = `speech.${ending}: some speech`;
    expect(await ask({ ...spoken, mime }, { outside, settings, token: undefined })).toEqual([200, { heard }]);
  }
  const unreadable = [400, { error: 'The recording could not be read. Try again.' }];
  expect(await ask({ ...spoken, audio: '%%%' })).toEqual(unreadable);
  expect(await ask({ ...spoken, mime: 'text/html' })).toEqual(unreadable);
  expect(await ask(spoken)).toEqual([503, { error: 'Finding a verse by voice is not set up yet.' }]);
});

test('a spoken turn is heard, answered and voiced in two halves', async () => {
  const long = `${'Ruth stayed with Naomi when everybody would have understood her leaving. '.repeat(2)}That is love.`;
  const outside: typeof fetch = async (input, init) =>
    String(input) === MODEL.MODEL_URL
      ? saying(long)(input, init)
      : new Response(`wav of ${JSON.parse(String(init?.body)).input}`);
  const settings = { ...MODEL, SPOKEN_WORDS: 'Who is Ruth?', SPEAK_URL: 'https://speech.test' };
  const body = { ...spoken, mode: 'voice', messages: [], split: true };
  const [, answer] = await ask(body, { outside, settings });
  expect(answer).toMatchObject({ heard: 'Who is Ruth?', reply: long.trim() });
  expect(`${atob(answer.audio)} ${answer.more}`).toBe(`wav of ${long}`);
});

test('silence is not listened to without an end', async () => {
  let heard = 0;
  const outside: typeof fetch = async () => {
    heard++;
    return json({ text: '' });
  };
  const settings = { TRANSCRIBE_URL: 'https://speech.test', DAILY_QUESTIONS: '2' };
  for (let n = 0; n < 70; n++) await ask({ ...spoken, mode: 'voice', messages: [] }, { outside, settings });
  // Forty recordings are counted and given back, and twenty more are heard in case one is a call for help.
  expect(heard).toBe(62);
});

test('marks are not spoken, and references are', () => {
  expect(plain('## Peace\n\n> “_Jesus_ wept.”\n> **John 11:35 BSB**\n- one')).toBe(
    'Peace “Jesus wept.” John 11, verse 35 BSB one',
  );
  expect(halves('Short.')).toEqual(['Short.', '']);
});

const library = libraryOf({
  version: 'KJV',
  books: [
    [
      'Psalms',
      Array.from({ length: 34 }, (_, at) => Array.from({ length: 20 }, () => `Praise in psalm ${at + 1}.`)),
    ],
    [
      'John',
      [['In the beginning was the Word.', 'The same was in the beginning with God.'], ['Wine at Cana.']],
    ],
    ['1 John', [['That which was from the beginning.']]],
  ],
  help: [['Can I read the Bible without internet?', 'Yes.']],
  devotions: devotionsToKnow(),
});

test.each([
  ['I want to kill myself', /Please don't stay alone/],
  ['My husband beats me', /emergency number/],
  ['Explain 1 John 1:1', /“That which was from the beginning\.”\n> \*\*1 John 1:1 KJV/],
  ['What is John 1 about?', /## John 1\n/],
  ['A 2-day plan to read the Gospel of John', /Day 1:\*\* John 1 .*\n.*Day 2:\*\* John 2/],
  ['Cana', /John 2:1/],
  ['I am so worried about tomorrow', /^## When you are afraid/],
  ['where is the dark mode', /moon/],
  ['What time is the Sunday service?', /Events/],
  ['Who is the pastor of this church?', /Private prayer request/],
  ['can i read the bible without internet', /Yes\./],
  ['How do I register for the conference?', /Help center/],
  ['Write a prayer for my exams', /::: box gold Exams/],
  ['asdfgh', /^I found nothing/],
  ['My father drinks and beats us', /emergency number/],
  ['Why am I in the beginning?', /People can listen to you/],
  ['Are you a real person?', /a program and not a person/],
])('offline, "%s" finds what helps', (text, answer) => {
  expect(answerOffline(library, [{ role: 'user', text }])).toMatch(answer);
});

test('what the answers send people to stands in the menu by that name', () => {
  const menu = readFileSync('src/church/menu.ts', 'utf8');
  const texts = [DANGER_ANSWER, OWN_LIFE, HOW_TO, ...PLACES.map(([, answer]) => answer)].join('\n');
  const names = [...texts.matchAll(/menu and tap \*\*(.+?)\*\*|\*\*([^*]+)\*\* in the menu/g)];
  expect(names.length).toBeGreaterThan(5);
  expect(names.map(([, tap, open]) => tap ?? open).filter((name) => !menu.includes(`'${name}'`))).toEqual([]);
});

test('words of danger are known, and questions about the Bible are none', () => {
  const help = [
    'I feel like dying',
    'i wanna die',
    'I want to die to be with my mum again',
    'I want to take my own life',
    'I took too many pills',
    'I keep on self-harming',
    'There is no point in living',
    'I can’t go on',
    'I wish I had never been born',
    'My stepfather beats me',
    'My husband hit me last night',
    'He hits my children',
    'My boyfriend threatened to kill me',
    'My uncle touches me at night',
    'Someone raped me',
    'My friend wants to kill herself',
    'My daughter was defiled',
    'I no longer want to live',
    'Life is not worth living',
    'I want to jump off the bridge',
    'I am going to drink poison',
    'My husband hurts me',
    'I have often been beaten at home',
    'My uncle forces me to sleep with him',
    'He forced himself on me',
    'I was forced to have sex',
    'A man at church touched my private parts',
    'Someone is touching me and told me not to tell',
    'My stepmother burns me',
    'I’m so tired of living',
    'I want to sleep and never wake up',
  ];
  const none = [
    'Did Jesus want to die for us?',
    'Why did Judas hang himself?',
    'How can I want to die to sin?',
    'Take my life and let it be consecrated',
    'I can’t go on Sunday',
    'He touched me: who wrote this song?',
    'What did Silas do when Paul was beaten in Philippi?',
    'He hit me up after church',
    'Was Elijah tired of life?',
    'Why did Jesus tell them not to tell anyone?',
    'How do I forgive somebody who hurt me?',
    'Explain 2 Corinthians 11:25 (BSB): "Three times I was beaten with rods.". What does it mean?',
  ];
  expect(help.filter((text) => !inDanger(text))).toEqual([]);
  expect(none.filter(inDanger)).toEqual([]);
});

test('offline, a second question goes on with the first', () => {
  const talk = (text: string) =>
    answerOffline(library, [
      { role: 'user', text: 'I am worried' },
      { role: 'model', text: '…' },
      { role: 'user', text },
    ]);
  expect(talk('Pray with me about this')).toMatch(/what frightens me/);
  expect(talk('Turn this into a 7-day plan')).toMatch(/When you are afraid/);
});
