import { inOrder } from '#/platform/room/order';
import type { Ending, FromPhone, FromRoom, Said } from '#/platform/room/wire';

const PING = 2000;
/**
 * A mobile network that is gone says nothing; only pings without an answer tell. They are counted, not timed: a phone
 * that was busy or asleep has heard nothing either, and its answers wait.
 */
const UNANSWERED = 3;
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
  /** Whether the room answers on this socket. */
  let isIn = false;
  let heard = Date.now();
  let unanswered = 0;
  const order = inOrder<Said>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isOver = false;

  const end = (reason: Parameters<typeof onEnd>[0]) => {
    if (isOver) return;
    close();
    onEnd(reason);
  };
  const write = (message: FromPhone) => {
    if (socket?.readyState === WebSocket.OPEN) socket.send(JSON.stringify(message));
  };
  const ping = setInterval(() => {
    if (!socket || !isIn) return;
    if (unanswered >= UNANSWERED) return lose(socket);
    unanswered += 1;
    write({ ping: Date.now(), heard: order.heard() });
  }, PING);

  function lose(from: WebSocket) {
    if (socket !== from || isOver) return;
    socket = null;
    isIn = false;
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
    mine.onopen = () => write(key ? { back: key, heard: order.heard() } : { join: token });
    mine.onmessage = ({ data }) => {
      clearTimeout(slow);
      heard = Date.now();
      unanswered = 0;
      const message: FromRoom = JSON.parse(String(data));
      if ('end' in message) return end(key ? message.end : 'unreachable');
      const missed = 'heard' in message ? order.missed(message.heard) : [];
      if ('welcome' in message) {
        key = message.key;
        isIn = true;
        for (const one of missed) write(one);
      }
      if (!('n' in message) || order.isNew(message)) onMessage(message);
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
    /** What is said without a connection is heard as soon as there is one again. */
    send(message: Said) {
      const numbered = order.say(message);
      if (isIn) write(numbered);
    },
    close() {
      write({ leave: true });
      close();
    },
  };
}
