import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import * as v from 'valibot';
import { failure, json, Refused, within } from './answers.ts';

export interface Member {
  id: string;
  name: string;
  email: string | undefined;
  /** A church leader. */
  leader: boolean;
  /** The member was stopped from posting. */
  banned: boolean;
}

export interface Context {
  setting(name: string): string | undefined;
  /** The network address of the phone, for limits. */
  address: string;
  /** Set when the function's time is up. */
  signal: AbortSignal;
  fetch: typeof fetch;
  /** The backend with the rights of the server: every check is the function's own. */
  db: SupabaseClient;
  /** Who asks: null for a signed-out phone; a forged or expired token is refused. */
  caller(): Promise<Member | null>;
  /** A signed-in member, refused otherwise. */
  member(): Promise<Member>;
  /** Whether the request carries the server's own key, as the church's other machines do. */
  fromServer: boolean;
}

export type Handler = (request: Request, context: Context) => Response | Promise<Response>;

const crossOrigin = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'authorization, apikey, content-type, x-client-info, x-region',
  'access-control-allow-methods': 'GET, POST, OPTIONS',
  'access-control-max-age': '86400',
};

/** Reads a JSON body of a given form; `most` bounds its size in bytes. */
export async function body<Schema extends v.GenericSchema>(
  request: Request,
  schema: Schema,
  most = 65_536,
): Promise<v.InferOutput<Schema>> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  // Counted while reading: the length that a request announces need not be true.
  for (const reader = request.body?.getReader(); reader; ) {
    const { done, value } = await reader.read();
    if (done) break;
    size += value.length;
    if (size > most) {
      await reader.cancel();
      throw new Refused('That is too large to send.', 413);
    }
    chunks.push(value);
  }
  const text = await new Blob(chunks as BlobPart[]).text();
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    value = undefined;
  }
  const parsed = v.safeParse(schema, value);
  if (!parsed.success) throw new Refused('The app sent something the church server does not know.');
  return parsed.output;
}

/** Runs a handler: permissions for browsers, the time limit, and failures as `{error: sentence}`. */
export async function answer(request: Request, handler: Handler, context: Context): Promise<Response> {
  if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: crossOrigin });
  let response: Response;
  try {
    response = await within(context.signal, Promise.resolve(handler(request, context)));
  } catch (error) {
    const { text, status } = failure(error);
    response = json({ error: text }, status);
  }
  const headers = new Headers(response.headers);
  for (const [name, value] of Object.entries(crossOrigin)) headers.set(name, value);
  return new Response(response.body, { status: response.status, headers });
}

type Settings = Context['setting'];

/** Newer projects list their keys as JSON by name, older ones hold a single one. */
function keys(setting: Settings, list: string, single: string): string[] {
  const named = v.safeParse(
    v.pipe(v.string(), v.parseJson(), v.record(v.string(), v.string())),
    setting(list),
  );
  const older = setting(single);
  return [...(named.success ? Object.values(named.output) : []), ...(older ? [older] : [])];
}

/** The context of a live request. */
export function contextOf(
  request: Request,
  setting: Settings,
  remote: string | undefined,
  seconds: number,
  send: typeof fetch = fetch,
): Context {
  const signal = AbortSignal.timeout(seconds * 1000);
  const limited: typeof fetch = (input, init) =>
    send(input, { ...init, signal: init?.signal ? AbortSignal.any([signal, init.signal]) : signal });
  const serverKeys = keys(setting, 'SUPABASE_SECRET_KEYS', 'SUPABASE_SERVICE_ROLE_KEY');
  const publicKeys = keys(setting, 'SUPABASE_PUBLISHABLE_KEYS', 'SUPABASE_ANON_KEY');
  const token = /^Bearer (.+)$/i.exec(request.headers.get('authorization') ?? '')?.[1]?.trim();
  const fromServer = token !== undefined && serverKeys.includes(token);

  let client: SupabaseClient | undefined;
  const db = () => {
    client ??= createClient(setting('SUPABASE_URL') ?? '', serverKeys[0] ?? '', {
      auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
      global: { fetch: limited },
      // Functions never listen; without a transport the client refuses to start on older Node versions.
      realtime: { transport: class {} as unknown as typeof WebSocket },
    });
    return client;
  };

  const find = async (): Promise<Member | null> => {
    if (!token || publicKeys.includes(token) || fromServer) return null;
    const { data, error } = await db().auth.getUser(token);
    if (error && (error.status === undefined || error.status === 0 || error.status >= 500)) throw error;
    if (!data.user) throw new Refused('Your sign-in has ended. Sign in again.', 401);
    const { id, email } = data.user;
    const row = await db().from('profiles').select('name, is_admin, banned').eq('id', id).maybeSingle();
    if (row.error) throw row.error;
    return {
      id,
      email,
      name: row.data?.name ?? 'Member',
      leader: row.data?.is_admin ?? false,
      banned: row.data?.banned ?? false,
    };
  };
  let found: Promise<Member | null> | undefined;
  const caller = () => {
    found ??= find();
    return found;
  };

  return {
    setting,
    signal,
    fromServer,
    caller,
    fetch: limited,
    // The first is written by the hosted gateway itself; a phone can forge the second.
    address:
      request.headers.get('cf-connecting-ip') ??
      request.headers.get('x-forwarded-for')?.split(',')[0]?.trim() ??
      remote ??
      'unknown',
    get db() {
      return db();
    },
    async member() {
      const member = await caller();
      if (!member) throw new Refused('Sign in first.', 401);
      return member;
    },
  };
}

/** Work that goes on behind the answer: whoever asks neither waits for it nor hears that it failed. */
export function afterwards(work: Promise<unknown>): void {
  const done = work.catch((error) => console.error(error));
  (globalThis as { EdgeRuntime?: { waitUntil(work: Promise<unknown>): void } }).EdgeRuntime?.waitUntil(done);
}

/** Starts a function; `seconds` is how long one request may take. */
export function serve(handler: Handler, seconds = 25): void {
  Deno.serve((request, info) =>
    answer(
      request,
      handler,
      contextOf(request, (name) => Deno.env.get(name) || undefined, info?.remoteAddr?.hostname, seconds),
    ),
  );
}
