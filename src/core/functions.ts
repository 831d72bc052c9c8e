import { apiHeaders, functionUrl, supabase } from '#/core/backend';
import { utf8 } from '#/core/bytes';
import { isNetworkError, OFFLINE } from '#/core/errors';
import { Spoken } from '#/platform/errors';
import { streamFetch } from '#/platform/streaming';
import { inTime } from '#/platform/waiting';

const SESSION_WAIT = 8000;
const LOST = 'The app lost its connection to your account. Close the app fully and open it again.';

export type Answer<Data> = { data: Data; error?: undefined } | ({ data?: undefined } & Failure);
interface Failure {
  /** A sentence for the member. */
  error: string;
  /** None when nothing came back. */
  status?: number;
  /** The function's own sentence, if it gave one. */
  said?: string;
}
export type StreamAnswer =
  | { ok: true; cut?: true; fallback?: undefined; error?: undefined }
  | { fallback: true; ok?: undefined; error?: undefined }
  | { error: string; ok?: undefined; fallback?: undefined };

/** The member's token, or none; a session that can't be read in time fails with the sentence for it. */
async function sessionToken(): Promise<string | undefined> {
  if (!supabase) throw new Spoken(OFFLINE);
  const session = await inTime(supabase.auth.getSession(), SESSION_WAIT);
  if (!session) throw new Spoken(LOST);
  // Asked as a guest meanwhile, the backend would seem not to know the member.
  if (isNetworkError(session.error)) throw new Spoken(OFFLINE);
  return session.data.session?.access_token;
}

function refusal(status: number, data: { error?: unknown } | null): Failure {
  const said = typeof data?.error === 'string' ? data.error : undefined;
  return { error: said ?? `The server answered ${status}. Try again.`, status, said };
}

/** One request to a server function. Never throws. */
export async function callFunction<Data = Record<string, unknown>>(
  name: string,
  body: unknown,
  timeout = 45_000,
): Promise<Answer<Data>> {
  const stop = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const token = await sessionToken();
    timer = setTimeout(() => stop.abort(), timeout);
    const response = await fetch(functionUrl(name), {
      method: 'POST',
      headers: apiHeaders(token),
      body: JSON.stringify(body),
      signal: stop.signal,
    });
    const data = await response.json().catch((error) => {
      // A success that can't be read is none: it broke off, or a Wi-Fi's own page stands in its place.
      if (stop.signal.aborted || response.ok) throw error;
      return {};
    });
    return response.ok && !data?.error ? { data } : refusal(response.status, data);
  } catch (error) {
    if (error instanceof Spoken) return { error: error.message };
    return {
      error: stop.signal.aborted ? 'That took too long. Check your internet and try again.' : OFFLINE,
    };
  } finally {
    clearTimeout(timer);
  }
}

/** Cuts a byte stream into lines at newline bytes, so that no character is ever split. */
export function lineCutter(take: (line: string) => void) {
  let rest = new Uint8Array(0);
  return (chunk: Uint8Array) => {
    const bytes = new Uint8Array(rest.length + chunk.length);
    bytes.set(rest);
    bytes.set(chunk, rest.length);
    let from = 0;
    for (let end = bytes.indexOf(10, rest.length); end >= 0; end = bytes.indexOf(10, from)) {
      take(utf8(bytes.subarray(from, end)).trim());
      from = end + 1;
    }
    rest = bytes.slice(from);
  };
}

/**
 * A server function whose answer comes as JSON lines, each handed over as it arrives. On `fallback` nothing usable
 * came: the caller repeats the request through `callFunction`. Never throws.
 */
export async function streamFunction(
  name: string,
  body: unknown,
  each: (object: Record<string, unknown>) => void,
  timeout = 60_000,
  /** Ends the request early; what has come stands. */
  until?: AbortSignal,
): Promise<StreamAnswer> {
  if (!streamFetch || !supabase) return { fallback: true };
  const stop = new AbortController();
  until?.addEventListener('abort', () => stop.abort());
  let timer: ReturnType<typeof setTimeout> | undefined;
  let delivered = false;
  try {
    const token = await sessionToken();
    timer = setTimeout(() => stop.abort(), timeout);
    const response = await streamFetch(functionUrl(name), {
      method: 'POST',
      headers: apiHeaders(token),
      body: JSON.stringify(body),
      signal: stop.signal,
    });
    if (!response.ok || !response.body) {
      return { error: refusal(response.status, await response.json().catch(() => null)).error };
    }
    const cut = lineCutter((line) => {
      let object: Record<string, unknown>;
      try {
        object = JSON.parse(line);
      } catch {
        return;
      }
      delivered = true;
      each(object);
    });
    const reader = response.body.getReader();
    for (let part = await reader.read(); !part.done; part = await reader.read()) cut(part.value);
    return delivered ? { ok: true } : { fallback: true };
  } catch (error) {
    if (delivered) return { ok: true, cut: true };
    return error instanceof Spoken ? { error: error.message } : { fallback: true };
  } finally {
    clearTimeout(timer);
  }
}
