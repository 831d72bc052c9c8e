import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import type { Context } from '../_shared/serve.ts';
import type { Message } from './offline/answer.ts';
import { PROMPT, SPOKEN } from './prompt.ts';

const Token = v.object({ name: v.pipe(v.string(), v.minLength(1)) });

/**
 * A pass for one call to the realtime speech service. `LIVE_TOKENS` is where it gives such passes for the church's key,
 * `LIVE_URL` the address of its socket.
 */
export async function live(messages: Message[], greeted: string, context: Context): Promise<object> {
  const [url, tokens, key] = ['LIVE_URL', 'LIVE_TOKENS', 'LIVE_KEY'].map(context.setting);
  if (!url || !tokens || !key) throw new Refused('Live calls are not set up yet.', 503);
  const until = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
  const response = await context.fetch(tokens, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-goog-api-key': key },
    body: JSON.stringify({ uses: 1, expireTime: until(30), newSessionExpireTime: until(1) }),
  });
  if (!response.ok) throw new Error(`The live service answered ${response.status}`);
  const { name } = v.parse(Token, await response.json());
  const before = messages
    .map(({ role, text }) => `${role === 'user' ? 'Member' : 'Veyla'}: ${text}`)
    .join('\n');
  const told = greeted ? `You have just greeted the member with: "${greeted}". Don't greet again.` : '';
  return {
    url,
    token: name,
    setup: {
      model: context.setting('LIVE_MODEL') ?? 'default',
      generationConfig: { responseModalities: ['AUDIO'] },
      systemInstruction: {
        parts: [
          { text: [PROMPT, SPOKEN, told, before && `So far:\n${before}`].filter(Boolean).join('\n\n') },
        ],
      },
      inputAudioTranscription: {},
      outputAudioTranscription: {},
    },
  };
}
