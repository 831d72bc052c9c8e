import * as v from 'valibot';
import { json, Refused } from '../_shared/answers.ts';
import type { Context } from '../_shared/serve.ts';

/** At most twelve seconds of speech, with room for browsers' less thrifty formats. */
export const Find = v.object({
  mode: v.literal('find'),
  audio: v.pipe(v.string(), v.minLength(1), v.maxLength(2_000_000), v.base64()),
  mime: v.pipe(v.string(), v.regex(/^audio\/[a-z0-9.+-]{1,40}(;\s*codecs=[\w.,"-]{1,60})?$/i)),
});

const ENDINGS: Record<string, string> = { mpeg: 'mp3', 'x-m4a': 'm4a', mp4: 'm4a', 'x-wav': 'wav' };

/** Writes down speech through a service with the common form for it (`TRANSCRIBE_URL`, `TRANSCRIBE_KEY`). */
async function transcribe(audio: string, mime: string, context: Context): Promise<string> {
  const url = context.setting('TRANSCRIBE_URL');
  if (!url) throw new Refused('Finding a verse by voice is not set up yet.', 503);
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
  if (!response.ok) throw new Error(`The transcription service answered ${response.status}`);
  return v.parse(v.object({ text: v.string() }), await response.json()).text.trim();
}

/** The spoken words of a recording. The phone itself looks for the verse that holds them. */
export async function find(asked: v.InferOutput<typeof Find>, context: Context): Promise<Response> {
  // On a development machine this setting stands in for somebody speaking.
  const given = context.setting('SPOKEN_WORDS');
  return json({ heard: given ?? (await transcribe(asked.audio, asked.mime, context)) });
}
