/** Many phones in a process of their own: bare sockets that join a channel and note when the first and the last hear. */
import { WebSocket } from 'ws';

export type Ask = { url: string; tokens: string[] } | { topic: string; config: object } | { leave: string };
export type Answer = { ready: true } | { first: number; last: number };

/** The same clock in both processes. */
export const clock = () => performance.timeOrigin + performance.now();

const AT_ONCE = 50;

function crowd(say: (answer: Answer) => void) {
  const phones: { socket: WebSocket; token: string }[] = [];
  let heard: number[] = [];
  let told = () => {};

  /** Does something with all phones, a few at a time. */
  async function all<Each>(list: Each[], work: (each: Each) => Promise<unknown>) {
    const rest = [...list];
    const next = async () => {
      for (let each = rest.pop(); each !== undefined; each = rest.pop()) await work(each);
    };
    await Promise.all(Array.from({ length: AT_ONCE }, next));
  }

  const open = (url: string, token: string) =>
    new Promise<void>((resolve, reject) => {
      const socket = new WebSocket(url);
      socket.on('open', resolve);
      socket.on('error', reject);
      socket.on('message', (data: Buffer, isBinary) => {
        // Only broadcasts are binary here; row events are looked for in the text.
        if (isBinary || data.includes('"postgres_changes",{"ids"')) {
          heard.push(clock());
          if (heard.length === phones.length) told();
        }
      });
      phones.push({ socket, token });
    });

  const push = (socket: WebSocket, topic: string, event: string, payload: object) =>
    new Promise<void>((resolve, reject) => {
      const answered = (data: Buffer, isBinary: boolean) => {
        const [, ref, , kind, answer] = isBinary ? [] : JSON.parse(data.toString());
        if (kind !== 'phx_reply' || ref !== event) return;
        socket.off('message', answered);
        if (answer.status === 'ok') resolve();
        else reject(new Error(JSON.stringify(answer)));
      };
      socket.on('message', answered);
      socket.send(JSON.stringify(['1', event, `realtime:${topic}`, event, payload]));
    });

  setInterval(() => {
    for (const { socket } of phones) socket.send('[null,"0","phoenix","heartbeat",{}]');
  }, 20_000);

  told = () => {
    say({ first: Math.min(...heard), last: Math.max(...heard) });
    heard = [];
  };

  process.on('message', async (ask: Ask) => {
    if ('url' in ask) await all(ask.tokens, (token) => open(ask.url, token));
    else if ('leave' in ask) await all(phones, ({ socket }) => push(socket, ask.leave, 'phx_leave', {}));
    else {
      await all(phones, ({ socket, token }) =>
        push(socket, ask.topic, 'phx_join', { config: ask.config, access_token: token }),
      );
    }
    say({ ready: true });
  });
}

if (process.send) crowd((answer) => process.send!(answer));
