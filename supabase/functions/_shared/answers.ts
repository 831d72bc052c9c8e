/** A refusal whose sentence the member reads as it stands. */
export class Refused extends Error {
  constructor(
    sentence: string,
    readonly status = 400,
  ) {
    super(sentence);
  }
}

export const json = (value: object, status = 200): Response =>
  new Response(JSON.stringify(value), { status, headers: { 'content-type': 'application/json' } });

// Always plain text: the hosted gateway strips pages of their HTML type.
export const sentence = (text: string, status = 200): Response =>
  new Response(text, { status, headers: { 'content-type': 'text/plain; charset=utf-8' } });

/** The location may be relative, so that it holds under every address by which the host is reached. */
export const redirect = (location: string): Response =>
  new Response(null, { status: 302, headers: { location } });

/** What the caller may know about a failure; everything that is no refusal is written to the log only. */
export function failure(error: unknown): { text: string; status: number } {
  if (error instanceof Refused) return { text: error.message, status: error.status };
  if (error instanceof DOMException && (error.name === 'TimeoutError' || error.name === 'AbortError'))
    return { text: 'That took too long. Try again.', status: 504 };
  console.error(error);
  return { text: 'Something went wrong. Try again.', status: 500 };
}

/** Settles as the work does, or fails as soon as the signal is set. */
export function within<Result>(signal: AbortSignal, work: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const stop = () => reject(signal.reason);
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop, { once: true });
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', stop));
  });
}

/**
 * An answer that arrives line by line, one JSON object a line. A failure becomes a last line `{error}`.
 * The signal that the work receives is set when the time is up or nobody reads any more.
 */
export function lines(
  limit: AbortSignal,
  work: (send: (line: object) => void, signal: AbortSignal) => Promise<void>,
): Response {
  const encoder = new TextEncoder();
  const left = new AbortController();
  const signal = AbortSignal.any([limit, left.signal]);
  const body = new ReadableStream<Uint8Array>({
    async start(controller) {
      let open = true;
      const send = (line: object) => {
        // Readers cut at newlines and never look at what follows the last one.
        if (open && !left.signal.aborted) controller.enqueue(encoder.encode(`${JSON.stringify(line)}\n`));
      };
      try {
        // Listened to by itself: a limit that only a joined signal knows of can be cleared from memory, and never ends.
        await within(limit, within(left.signal, work(send, signal)));
      } catch (error) {
        if (!left.signal.aborted) send({ error: failure(error).text });
      }
      open = false;
      if (!left.signal.aborted) controller.close();
    },
    cancel: () => left.abort(),
  });
  return new Response(body, {
    headers: { 'content-type': 'application/x-ndjson', 'cache-control': 'no-store' },
  });
}
