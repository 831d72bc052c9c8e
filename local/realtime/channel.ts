import type { WebSocket } from 'ws';
import type { Claims } from '../host.ts';
import type { Test } from './filters.ts';
import { writeFrame } from './frames.ts';

/** One wish for row events: which changes of which table. */
export interface Binding {
  id: number;
  event: string;
  table: number;
  test: Test;
}

export const roomName = (topic: string, isPrivate: boolean) => `${isPrivate ? 'private' : 'public'} ${topic}`;

const guest: Claims = { role: 'anon' };

/** One client's place in one topic. */
export class Channel {
  bindings: Binding[] = [];
  echo = false;
  confirm = false;
  /** Joined by the rules of the database; a public topic of the same name is another room. */
  isPrivate = false;
  /** Whether the others hear what is sent here. */
  speaks = true;
  private claims: Claims = guest;
  /** The claims as text: callers with the same text have the same rights. */
  private text = JSON.stringify(guest);

  constructor(
    readonly socket: WebSocket,
    readonly topic: string,
    readonly joinRef: string | null,
  ) {}

  identify(claims: Claims) {
    this.claims = claims;
    this.text = JSON.stringify(claims);
  }

  get room() {
    return roomName(this.topic, this.isPrivate);
  }

  /** Whose rights count now. A member whose token ran out is a guest until the next one comes. */
  caller(now: number): { claims: Claims; text: string } {
    const expired = this.claims.exp !== undefined && this.claims.exp * 1000 <= now;
    return expired
      ? { claims: guest, text: JSON.stringify(guest) }
      : { claims: this.claims, text: this.text };
  }

  push(event: string, payload: Record<string, unknown>, ref: string | null = null) {
    this.socket.send(writeFrame({ joinRef: this.joinRef, ref, topic: this.topic, event, payload }));
  }

  reply(ref: string | null, status: 'ok' | 'error', response: Record<string, unknown> = {}) {
    this.push('phx_reply', { status, response }, ref);
  }
}
