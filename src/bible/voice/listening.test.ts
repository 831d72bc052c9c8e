import { expect, test, vi } from 'vitest';
import { createListening, type Ears, type Listening, SENTENCES } from '#/bible/voice/listening';
import type { VerseMatch } from '#/bible/voice/match';
import type { RecordingOptions } from '#/platform/recorder';

const match = { b: 42, c: 3, v: 16, score: 0.9 } as VerseMatch;
const file = { uri: 'blob:speech', mime: 'audio/webm', ms: 3000, extension: 'webm' };

/** A listening with everything going well, but for what a test changes. */
function begin(change: Partial<Ears> = {}, recorded: typeof file | null = file) {
  const seen: Listening[] = [];
  const recording = {
    stop: vi.fn(async () => recorded),
    cancel: vi.fn(async () => {}),
    elapsed: () => 0,
  };
  let options: RecordingOptions = {};
  const ears = {
    micPermission: async () => true,
    startRecording: async (given: RecordingOptions) => {
      options = given;
      return recording;
    },
    take: async () => new Uint8Array(4000),
    ask: vi.fn<Ears['ask']>(async () => ({
      data: { heard: ' for God so loved ', refs: [{ book: 'John' }] },
    })),
    search: vi.fn(async () => [match]),
    feel: vi.fn(),
    ...change,
  };
  const listening = createListening(ears, (now) => seen.push(now));
  return { ...listening, seen, ears, recording, limit: () => options.onLimit?.(), now: () => seen.at(-1)! };
}

/** Lets everything happen that is ready to. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

test('a verse is heard and found, by a tap or when the time is up', async () => {
  for (const end of ['tap', 'limit']) {
    const { press, limit, seen, ears } = begin();
    press('ASV');
    await settle();
    if (end === 'tap') press('ASV');
    else limit();
    press('ASV');
    await settle();
    expect(seen.map(({ stage }) => stage)).toEqual(['listening', 'finding', 'done']);
    expect(seen.at(-1)).toMatchObject({ heard: 'for God so loved', matches: [match] });
    expect(ears.ask).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ mode: 'find', mime: 'audio/webm' }),
    );
    expect(ears.search).toHaveBeenCalledWith('for God so loved', [{ book: 'John' }], 'ASV');
  }
});

const fails = async (): Promise<never> => {
  throw new Error('broken');
};

test.each<[string, Partial<Ears>, string, (typeof file | null)?]>([
  ['no permission', { micPermission: async () => false }, SENTENCES.refused],
  ['the question for it failed', { micPermission: fails }, SENTENCES.refused],
  ['no microphone', { startRecording: fails }, SENTENCES.start],
  ['no recording', {}, SENTENCES.other, null],
  ['a recording of nothing', { take: async () => new Uint8Array(1497) }, SENTENCES.silent],
  ['the server refuses', { ask: async () => ({ error: 'Not set up yet.' }) }, 'Not set up yet.'],
  ['no words', { ask: async () => ({ data: { heard: ' ' } }) }, SENTENCES.unclear],
  ['an answer of another form', { ask: async () => ({ data: { heard: 7, refs: 'x' } }) }, SENTENCES.unclear],
  ['the search breaks', { search: fails }, SENTENCES.other],
])('%s has its sentence, and the next tap tries again', async (_, change, sentence, recorded = file) => {
  const { press, now, seen } = begin(change, recorded);
  press('KJV');
  await settle();
  if (now().stage === 'listening') press('KJV');
  await settle();
  expect(now()).toMatchObject({ stage: 'error', error: sentence });
  const before = seen.length;
  press('KJV');
  await settle();
  expect(seen.length).toBeGreaterThan(before);
});

test('closing ends what is under way at every step, and nothing of it shows later', async () => {
  const asked = begin({ micPermission: () => new Promise((allow) => setTimeout(allow, 5, true)) });
  asked.press('KJV');
  asked.reset();
  await new Promise((resolve) => setTimeout(resolve, 15));
  expect(asked.now().stage).toBe('idle');

  let start = () => {};
  const starting = begin();
  const { startRecording } = starting.ears;
  starting.ears.startRecording = (options) =>
    new Promise((resolve) => {
      start = () => resolve(startRecording(options));
    });
  starting.press('KJV');
  await settle();
  starting.reset();
  start();
  await settle();
  expect(starting.recording.cancel).toHaveBeenCalledOnce();

  const open = begin();
  open.press('KJV');
  await settle();
  open.reset();
  expect(open.recording.cancel).toHaveBeenCalledOnce();
  open.limit();
  await settle();
  expect(open.now().stage).toBe('idle');

  const finding = begin();
  finding.press('KJV');
  await settle();
  finding.press('KJV');
  finding.reset();
  await settle();
  expect(finding.now().stage).toBe('idle');
  expect(finding.ears.ask).not.toHaveBeenCalled();
});
