import { expect, test, vi } from 'vitest';
import { json } from '../_shared/answers.ts';
import { callHandler } from '../_shared/testCall.ts';
import { assistant } from './assistant.ts';

// This function keeps nothing and asks nobody's name: there is no backend to call.
const host = { url: 'http://backend.test', keys: { publishable: '', service: '', secret: new Uint8Array() } };

const spoken = { mode: 'find', audio: btoa('some speech'), mime: 'audio/m4a' };
const ask = async (body: object, more: Parameters<typeof callHandler>[2] = {}) => {
  const response = await callHandler(host, assistant, { body, ...more });
  return [response.status, await response.json()];
};

test('a recording goes to the transcription service as a file, and its words come back', async () => {
  const outside: typeof fetch = async (input, init) => {
    expect(String(input)).toBe('https://speech.test/v1/audio/transcriptions');
    expect(new Headers(init?.headers).get('authorization')).toBe('Bearer secret');
    const file = (init!.body as FormData).get('file') as File;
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
    expect(await ask({ ...spoken, mime }, { outside, settings })).toEqual([200, { heard }]);
  }
});

test('given words stand in for a speaker; everything else is said in a sentence', async () => {
  const settings = { SPOKEN_WORDS: 'the Lord is my shepherd' };
  expect(await ask(spoken, { settings })).toEqual([200, { heard: 'the Lord is my shepherd' }]);
  const unreadable = [400, { error: 'The recording could not be read. Try again.' }];
  expect(await ask({ ...spoken, audio: '%%%' }, { settings })).toEqual(unreadable);
  expect(await ask({ ...spoken, mime: 'text/html' }, { settings })).toEqual(unreadable);
  expect(await ask(spoken)).toEqual([503, { error: 'Finding a verse by voice is not set up yet.' }]);
  const later = [503, { error: 'The assistant isn’t available yet.' }];
  expect(await ask({ messages: [] })).toEqual(later);
  expect(await ask({ mode: 'live' })).toEqual(later);
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const broken = { outside: async () => json({}, 500), settings: { TRANSCRIBE_URL: 'https://speech.test' } };
  expect(await ask(spoken, broken)).toEqual([500, { error: 'Something went wrong. Try again.' }]);
  log.mockRestore();
});
