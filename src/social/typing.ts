import { useCallback, useEffect, useRef, useState } from 'react';
import { quietly } from '#/core/async';
import { type Backend, supabase } from '#/core/backend';

/** A sender tells of going on typing at most this often; without news a typist is forgotten. */
const SAY_EVERY = 2200;
const FORGET_AFTER = 5000;
/** So many who type are only a number on the screen. Each signal goes to every phone in the room. */
const ENOUGH = 3;

/** Names nobody: whoever is in the room could claim any name. They come from the members' cards. */
export interface TypingSignal {
  id: string;
  stop: boolean;
}

/** Who types and when they last said so, in the order in which they began. */
export type Typists = ReadonlyMap<string, number>;

export function heard(typists: Typists, signal: Partial<TypingSignal> | undefined, now: number): Typists {
  if (typeof signal?.id !== 'string') return typists;
  const next = new Map(typists);
  if (signal.stop) next.delete(signal.id);
  else next.set(signal.id, now);
  return next;
}

export const stillTyping = (typists: Typists, now: number): Typists =>
  new Map([...typists].filter(([, at]) => now - at < FORGET_AFTER));

/** Whether a sender tells the room now. `said` is when they last told it that they type, 0 since they stopped. */
export const tells = (on: boolean, now: number, said: number, others: number): boolean =>
  on ? now - said >= SAY_EVERY && others < ENOUGH : said > 0;

/** "Ann is typing", "Ann and Ben are typing", "3 people are typing". */
export function typingLine([first, second, ...more]: string[]): string {
  if (!first) return '';
  if (!second) return `${first} is typing`;
  return more.length ? `${more.length + 2} people are typing` : `${first} and ${second} are typing`;
}

/** The same name of a conversation on both sides. */
export const pairRoom = (a: string, b: string): string => [a, b].sort().join('-');

interface Room {
  channel: ReturnType<Backend['channel']>;
  joined: boolean;
  listeners: Set<(signal: TypingSignal | undefined) => void>;
}

/** The client refuses a second subscription of one topic, so all who listen in a room share it. */
export function typingRooms(client: Backend) {
  const rooms = new Map<string, Room>();

  function open(name: string): Room {
    // The backend lets only those in whom it concerns.
    const config = { private: true };
    const room: Room = {
      channel: client.channel(`typing-${name}`, { config }),
      joined: false,
      listeners: new Set(),
    };
    room.channel
      .on('broadcast', { event: 'typing' }, ({ payload }) => {
        for (const listener of room.listeners) listener(payload as TypingSignal | undefined);
      })
      .subscribe((status) => {
        room.joined = status === 'SUBSCRIBED';
      });
    rooms.set(name, room);
    return room;
  }

  return {
    listen(name: string, listener: (signal: TypingSignal | undefined) => void): () => void {
      const room = rooms.get(name) ?? open(name);
      room.listeners.add(listener);
      return () => {
        room.listeners.delete(listener);
        if (room.listeners.size || rooms.get(name) !== room) return;
        rooms.delete(name);
        quietly(() => client.removeChannel(room.channel));
      };
    },
    say(name: string, payload: TypingSignal): void {
      const room = rooms.get(name);
      // Before that the library would send it by a request of its own, with a warning.
      if (!room?.joined) return;
      // To all members the backend says who it is: anybody could claim to be another.
      if (name === 'church') quietly(() => client.rpc('type_in_church', { stop: payload.stop }));
      else quietly(() => room.channel.send({ type: 'broadcast', event: 'typing', payload }));
    },
  };
}

const rooms = supabase && typingRooms(supabase);
const NOBODY: string[] = [];

/** The others who type in a room, by their ids, and how this screen tells that its member does. */
export function useTyping(
  room: string | null | undefined,
  myId: string | null | undefined,
): { ids: string[]; signal(on?: boolean): void } {
  const [ids, setIds] = useState(NOBODY);
  const said = useRef(0);
  const others = useRef(0);

  useEffect(() => {
    if (!room || !myId || !rooms) return;
    let typists: Typists = new Map();
    // Signals only refresh most of the time: the screen draws again only when somebody begins or ends.
    const take = (next: Typists) => {
      typists = next;
      others.current = next.size;
      const now = [...next.keys()];
      setIds((before) => (before.join() === now.join() ? before : now));
    };
    const leave = rooms.listen(room, (signal) => {
      if (signal?.id !== myId) take(heard(typists, signal, Date.now()));
    });
    const sweep = setInterval(() => take(stillTyping(typists, Date.now())), 1000);
    return () => {
      clearInterval(sweep);
      leave();
      setIds(NOBODY);
    };
  }, [room, myId]);

  const signal = useCallback(
    (on = true) => {
      if (!room || !myId) return;
      const now = Date.now();
      if (!tells(on, now, said.current, others.current)) return;
      said.current = on ? now : 0;
      rooms?.say(room, { id: myId, stop: !on });
    },
    [room, myId],
  );
  return { ids, signal };
}
