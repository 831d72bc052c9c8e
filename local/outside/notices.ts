import type { Host } from '../host.ts';

interface Delivery {
  id: number;
  title: string;
  body: string;
  data: unknown;
  channel: string;
}

const setup = [
  'create schema if not exists local_outside',
  `create or replace function local_outside.tell() returns trigger language plpgsql as $$
  begin
    perform pg_notify('local_notices', '');
    return null;
  end $$`,
  `create or replace trigger zz_local_notices after insert on public.push_deliveries
    for each statement execute function local_outside.tell()`,
];

/** Those who wait for notices on one host. */
const waiting = new WeakMap<Host, Promise<Set<() => void>>>();

function listeners(host: Host): Promise<Set<() => void>> {
  const known = waiting.get(host);
  if (known) return known;
  const made = (async () => {
    const all = new Set<() => void>();
    await host.db.as(null, async (tx) => {
      for (const statement of setup) await tx.query(statement);
    });
    await host.db.listen('local_notices', () => {
      for (const wake of all) wake();
    });
    return all;
  })();
  waiting.set(host, made);
  made.catch(() => waiting.delete(host));
  return made;
}

const after = async (host: Host, token: string, last: number) => {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<Delivery>(
      'select id, title, body, data, channel from public.push_deliveries where token = $1 and id > $2 order by id',
      [token, last],
    ),
  );
  return rows;
};

const newest = async (host: Host) => {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ id: number }>('select coalesce(max(id), 0) as id from public.push_deliveries'),
  );
  return rows[0]!.id;
};

/**
 * The notices for one push token as events, from now on or, after a broken connection, from the last one heard.
 * The token is long and random; whoever knows it is the phone.
 */
export async function streamNotices(host: Host, request: Request, token: string): Promise<Response> {
  const all = await listeners(host);
  const heard = request.headers.get('last-event-id');
  let last = heard && /^\d+$/.test(heard) ? Number(heard) : await newest(host);
  const encoder = new TextEncoder();
  let stop = () => {};
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      const send = (text: string) => controller.enqueue(encoder.encode(text));
      let again = true;
      let busy = false;
      const wake = async () => {
        again = true;
        if (busy) return;
        busy = true;
        while (again && all.has(wake)) {
          again = false;
          for (const { id, ...notice } of await after(host, token, last).catch(() => [])) {
            if (!all.has(wake)) return;
            send(`id: ${id}\ndata: ${JSON.stringify(notice)}\n\n`);
            last = id;
          }
        }
        busy = false;
      };
      // A word now and then shows both sides that the line still holds.
      const pulse = setInterval(() => send(':\n\n'), 25_000);
      stop = () => {
        clearInterval(pulse);
        all.delete(wake);
      };
      request.signal.addEventListener('abort', stop);
      all.add(wake);
      send(':\n\n');
      void wake();
    },
    cancel: () => stop(),
  });
  return new Response(body, {
    headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' },
  });
}
