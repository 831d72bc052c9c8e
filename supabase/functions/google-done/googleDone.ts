import * as v from 'valibot';
import { json, redirect } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import { body, type Context, type Handler } from '../_shared/serve.ts';
import { told, webOrigin } from '../_shared/told.ts';

const NONCE = /^[A-Za-z0-9_-]{48}$/;
const CODE = /^[\w./~-]{1,500}$/;
const WORD = /^[0-9a-f-]{36}$/;
// The app waits no longer than this.
const LIFE = 600_000;

const guard = limit(6000, 600);
const oldest = () => new Date(Date.now() - LIFE).toISOString();

/**
 * The browser comes back from Google: its code waits here for the phone that asked for it. Anybody can send the link of
 * their own sign-in to somebody else, so the church's page asks first whether the browser's owner began it.
 */
async function keep(query: URLSearchParams, context: Context): Promise<Response> {
  const nonce = query.get('n') ?? '';
  const code = query.get('code') ?? '';
  const refused = query.get('error');
  if (!NONCE.test(nonce) || !(CODE.test(code) || refused)) {
    return told(context, 'incomplete');
  }
  // Never the words of the address: whoever made the link could put anything there.
  const cancelled = refused === 'access_denied';
  const error = cancelled ? 'Google sign-in was cancelled.' : 'Google sign-in did not finish. Try again.';
  const cleared = await context.db.from('google_codes').delete().lt('created_at', oldest());
  if (cleared.error) throw cleared.error;
  const web = webOrigin(context);
  const word = web && !refused ? crypto.randomUUID() : null;
  const row = refused ? { code: null, error } : { code, error: null };
  const kept = await context.db
    .from('google_codes')
    .upsert({ nonce, ...row, word, created_at: new Date().toISOString() });
  if (kept.error) throw kept.error;
  if (word) {
    const own = new URLSearchParams({ n: nonce, word }).toString();
    return redirect(`${web}/told.html#${new URLSearchParams({ own })}`);
  }
  if (!refused) return told(context, 'signed-in');
  return told(context, cancelled ? 'cancelled' : 'unfinished');
}

/** The sign-in is the browser's owner's own: from now on the phone gets its code. A second tap says the same again. */
async function allow(nonce: string, word: string, context: Context): Promise<Response> {
  if (!WORD.test(word)) return told(context, 'incomplete');
  const { data, error } = await context.db
    .from('google_codes')
    .update({ word: null })
    .eq('nonce', nonce)
    .or(`word.eq.${word},word.is.null`)
    .gt('created_at', oldest())
    .select('nonce');
  if (error) throw error;
  return told(context, data.length ? 'signed-in' : 'incomplete');
}

/** The phone asks for its code. It stays until it is too old, since an answer can get lost on the way. */
async function take(request: Request, context: Context): Promise<Response> {
  const { take: nonce } = await body(request, v.object({ take: v.string() }), 1000);
  if (!NONCE.test(nonce)) return json({ error: 'bad' }, 400);
  const { data, error } = await context.db
    .from('google_codes')
    .select('code, error')
    .eq('nonce', nonce)
    .is('word', null)
    .gt('created_at', oldest())
    .maybeSingle();
  if (error) throw error;
  if (data?.code) return json({ code: data.code });
  return json(data?.error ? { error: data.error } : {});
}

export const googleDone: Handler = (request, context) => {
  guard(context.address);
  if (request.method === 'POST') return take(request, context);
  const query = new URL(request.url).searchParams;
  const word = query.get('word');
  return word ? allow(query.get('n') ?? '', word, context) : keep(query, context);
};
