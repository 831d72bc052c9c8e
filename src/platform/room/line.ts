import type { Ending, FromPhone, FromRoom } from '#/platform/room/wire';

const PING = 2000;
/** A mobile network that is gone says nothing; only silence tells. */
const SILENCE = 6000;
const AGAIN = 1000;
const SLOW = 10_000;
/** The room keeps a lost member's seat for a while; after it there is nothing to come back to. */
const PATIENCE = 40_000;

interface LineOptions {
  url: string;
  token: string;
  onMessage(message: FromRoom): void;
  /** The way to the room is gone for now. */
  onLost(): void;
  /** Never in, or out for good. */
  onEnd(reason: Ending | 'unreachable'): void;
}

/** The socket to the room, which is opened anew whenever the network has dropped it. */
export function openLine({ url, token, onMessage, onLost, onEnd }: LineOptions) {
  let socket: WebSocket | null = null;
  let key: string | null = null;
  let heard = Date.now();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;

  const end = (reason: Parameters<typeof onEnd>[0]) => {
    if (isOver) return;
    close();
    onEnd(reason);
  };
  const send = (message: FromPhone) => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message));
  };
  const ping = setInterval(() => {
    if (!socket || !key) return;
    if (Date.now() - heard > SILENCE) lose(socket);
    else send({ ping: Date.now() });
  }, PING);

  function lose(from: WebSocket) {
    if (socket !== from || isOver) return;
    socket = null;
    from.close();
    if (!key) return end('unreachable');
    if (Date.now() - heard > PATIENCE) return end('other');
    onLost();
    timer = setTimeout(connect, AGAIN);
  }

  function connect() {
    const mine = new WebSocket(url.replace(/^http/, 'ws'));
    socket = mine;
    // A socket that neither opens nor fails would be waited for without end.
    const slow = setTimeout(() => lose(mine), key ? SLOW : PATIENCE);
    mine.onopen = () => send(key ? { back: key } : { join: token });
    mine.onmessage = ({ data }) => {
      clearTimeout(slow);
      heard = Date.now();
      const message: FromRoom = JSON.parse(String(data));
      if ('welcome' in message) key = message.key;
      if ('end' in message) end(key ? message.end : 'unreachable');
      else onMessage(message);
    };
    mine.onclose = () => {
      clearTimeout(slow);
      lose(mine);
    };
    mine.onerror = () => {};
  }

  function close() {
    isOver = true;
    clearInterval(ping);
    clearTimeout(timer);
    socket?.close();
  }

  connect();
  return {
    send,
    close() {
      send({ leave: true });
      close();
    },
  };
}
