import { answer, contextOf, type Handler } from './serve.ts';

const behind: Promise<unknown>[] = [];
Object.assign(globalThis, { EdgeRuntime: { waitUntil: (work: Promise<unknown>) => behind.push(work) } });

/** Waits for all that handlers of this process do behind their answers. */
export async function settled(): Promise<void> {
  for (let work = behind.pop(); work; work = behind.pop()) await work;
}

interface Backend {
  url: string;
  keys: { publishable: string; service: string };
}

interface Call {
  /** A body makes it a POST; a text is sent as it is. */
  body?: unknown;
  query?: string;
  token?: string;
  headers?: Record<string, string>;
  settings?: Record<string, string>;
  /** Stands in for the network outside of the church's own backend. */
  outside?: typeof fetch;
  seconds?: number;
}

/** Calls a function's handler in this process, against a real local backend. */
export async function callHandler(host: Backend, handler: Handler, call: Call = {}) {
  const { body, query = '', token, headers, outside, seconds = 20 } = call;
  const settings: Record<string, string | undefined> = {
    SUPABASE_URL: host.url,
    SUPABASE_ANON_KEY: host.keys.publishable,
    SUPABASE_SERVICE_ROLE_KEY: host.keys.service,
    ...call.settings,
  };
  const request = new Request(`http://functions.test/${query}`, {
    method: body === undefined ? 'GET' : 'POST',
    headers: { ...(token ? { authorization: `Bearer ${token}` } : {}), ...headers },
    body: body === undefined ? undefined : typeof body === 'string' ? body : JSON.stringify(body),
  });
  const network: typeof fetch = (input, init) =>
    outside && !String(input).startsWith(host.url) ? outside(input, init) : fetch(input, init);
  const context = contextOf(request, (name) => settings[name], '10.0.0.1', seconds, network);
  return answer(request, handler, context);
}
