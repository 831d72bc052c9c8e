import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import type { Context } from '../_shared/serve.ts';

/** Speech as phones and browsers record it: at most some fourteen seconds, with room for less thrifty formats. */
export const Recording = {
  audio: v.pipe(v.string(), v.minLength(1), v.maxLength(2_000_000), v.base64()),
  mime: v.pipe(v.string(), v.regex(/^audio\/[a-z0-9.+-]{1,40}(;\s*codecs=[\w.,"-]{1,60})?$/i)),
};

const ENDINGS: Record<string, string> = { mpeg: 'mp3', 'x-m4a': 'm4a', mp4: 'm4a', 'x-wav': 'wav' };

/** What a failing speech service says about itself; only this machine's own stand-in speaks to members. */
async function said(response: Response): Promise<string | null> {
  const answer = v.safeParse(v.object({ sentence: v.string() }), await response.json().catch(() => null));
  return answer.success ? answer.output.sentence : null;
}

/** Writes down speech through a service with the common form for it (`TRANSCRIBE_URL`, `TRANSCRIBE_KEY`). */
export async function hear(audio: string, mime: string, context: Context, unset: string): Promise<string> {
  // In a test this setting stands in for somebody speaking.
  const given = context.setting('SPOKEN_WORDS');
  if (given !== undefined) return given;
  const url = context.setting('TRANSCRIBE_URL');
  if (!url) throw new Refused(unset, 503);
  const type = mime.split(';')[0]!.slice('audio/'.length).toLowerCase();
  const form = new FormData();
  const bytes = Uint8Array.from(atob(audio), (letter) => letter.charCodeAt(0));
  // The service tells the format by the name's ending.
  form.set('file', new Blob([bytes], { type: mime }), `speech.${ENDINGS[type] ?? type}`);
  form.set('model', context.setting('TRANSCRIBE_MODEL') ?? 'whisper-1');
  form.set('language', 'en');
  const key = context.setting('TRANSCRIBE_KEY');
  const response = await context.fetch(url, {
    method: 'POST',
    headers: key ? { authorization: `Bearer ${key}` } : {},
    body: form,
  });
  if (!response.ok) {
    const sentence = response.status === 501 ? await said(response) : null;
    if (sentence) throw new Refused(sentence, 503);
    throw new Error(`The transcription service answered ${response.status}`);
  }
  return v.parse(v.object({ text: v.string() }), await response.json()).text.trim();
}

const SLICE = 32_768;

/** Speaks a text through a service with the common form for it (`SPEAK_URL`, `SPEAK_KEY`); null where there is none. */
export async function speak(text: string, context: Context): Promise<string | null> {
  const url = context.setting('SPEAK_URL');
  if (!url) return null;
  const key = context.setting('SPEAK_KEY');
  const response = await context.fetch(url, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...(key && { authorization: `Bearer ${key}` }) },
    body: JSON.stringify({
      model: context.setting('SPEAK_MODEL') ?? 'tts-1',
      voice: context.setting('SPEAK_VOICE') ?? 'nova',
      input: text,
      response_format: 'wav',
    }),
  });
  if (response.status === 501) return null;
  if (!response.ok) throw new Error(`The speech service answered ${response.status}`);
  const bytes = new Uint8Array(await response.arrayBuffer());
  let binary = '';
  for (let at = 0; at < bytes.length; at += SLICE)
    binary += String.fromCharCode(...bytes.subarray(at, at + SLICE));
  return btoa(binary);
}

/** A text as one says it: without marks, and with quoted places read out. */
export const plain = (text: string): string =>
  text
    .replace(/^\s*(?:#{1,3}|>|[-*] \[.\]|[-*]|\d+\.|:::.*?(?:box \w+)?)\s+/gm, '')
    .replace(/^:::\s*$/gm, '')
    .replace(/\*\*|==|\+\+|~~|\^\^|,,|__|_/g, '')
    .replace(/\b(\d{1,3}):(\d{1,3})\b/g, '$1, verse $2')
    .replace(/\s*\n\s*/g, ' ')
    .trim();

/** The first sentences, which can be spoken while the rest is on its way, and that rest. */
export function halves(text: string): [first: string, rest: string] {
  const end = /^.{60,}?[.!?]["”’]?\s/s.exec(text);
  return end ? [text.slice(0, end[0].length).trim(), text.slice(end[0].length).trim()] : [text, ''];
}
