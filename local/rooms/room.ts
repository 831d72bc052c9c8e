import { randomBytes } from 'node:crypto';
import { inOrder } from '../../src/platform/room/order.ts';
import type { Ending, FromPhone, FromRoom, Media, Seat, Source, Told } from '../../src/platform/room/wire.ts';

/** Somebody whose connection is lost keeps the seat for so long. */
const PATIENCE = 30_000;

export interface Line {
  send(message: FromRoom): void;
  close(): void;
}

interface Taken extends Seat {
  key: string;
  line: Line | null;
  order: ReturnType<typeof inOrder<Told>>;
  lost?: NodeJS.Timeout;
  publishes: boolean;
  speaks: boolean;
}

export interface Pass {
  identity: string;
  name: string;
  metadata: string;
  publishes: boolean;
  speaks: boolean;
}

const SILENT: Media = { mic: false, cam: false, screen: false };
const word = () => randomBytes(12).toString('base64url');

/** Reaches the phone also when it is just finding its way back. */
function reach(seat: Taken | undefined, message: Told) {
  const numbered = seat?.order.say(message);
  if (numbered) seat?.line?.send(numbered);
}

/** Who is in one room, and what they tell each other. */
export class Room {
  readonly seats = new Map<string, Taken>();
  private empty?: NodeJS.Timeout;

  constructor(
    private readonly seconds: number,
    private readonly onEmpty: () => void,
  ) {
    this.wait();
  }

  private wait() {
    clearTimeout(this.empty);
    if (this.seats.size === 0) this.empty = setTimeout(this.onEmpty, this.seconds * 1000).unref();
  }

  private tell(message: FromRoom) {
    for (const { line } of this.seats.values()) line?.send(message);
  }

  private tellPeople() {
    const people = [...this.seats.values()].map(({ session, identity, name, metadata, media }) => ({
      session,
      identity,
      name,
      metadata,
      media,
    }));
    this.tell({ people });
  }

  /** A member who comes in from a second phone takes the place of the first. */
  join(pass: Pass, line: Line): Taken {
    const before = [...this.seats.values()].find((seat) => seat.identity === pass.identity);
    if (before) this.drop(before, 'other');
    const seat: Taken = { ...pass, session: word(), key: word(), media: SILENT, line, order: inOrder() };
    this.seats.set(seat.session, seat);
    this.wait();
    line.send({ welcome: seat.session, key: seat.key, heard: 0 });
    this.tellPeople();
    return seat;
  }

  back(key: string, line: Line, heard?: number): Taken | undefined {
    const seat = [...this.seats.values()].find((one) => one.key === key);
    if (!seat) return undefined;
    clearTimeout(seat.lost);
    seat.line?.close();
    seat.line = line;
    line.send({ welcome: seat.session, key, heard: seat.order.heard() });
    this.tellPeople();
    for (const missed of seat.order.missed(heard)) line.send(missed);
    return seat;
  }

  hear(seat: Taken, message: FromPhone) {
    if ('n' in message && !seat.order.isNew(message)) return;
    if ('media' in message) {
      if (!seat.publishes) return;
      const { mic, cam, screen } = message.media;
      seat.media = { mic: Boolean(mic), cam: Boolean(cam), screen: Boolean(screen) };
      this.tellPeople();
    } else if ('signal' in message) {
      reach(this.seats.get(message.to), { from: seat.session, signal: message.signal });
    } else if ('topic' in message) {
      if (!seat.speaks) return;
      for (const other of this.seats.values()) {
        if (other !== seat) reach(other, { from: seat.session, topic: message.topic, data: message.data });
      }
    } else if ('leave' in message) this.drop(seat);
    else if ('ping' in message) {
      seat.order.missed(message.heard);
      seat.line?.send({ pong: message.ping, heard: seat.order.heard() });
    }
  }

  /** Called when a connection has gone without a word. */
  lose(seat: Taken, line: Line) {
    if (seat.line !== line) return;
    seat.line = null;
    seat.lost = setTimeout(() => this.drop(seat), PATIENCE).unref();
  }

  drop(seat: Taken, ending?: Ending) {
    if (!this.seats.delete(seat.session)) return;
    clearTimeout(seat.lost);
    if (ending) seat.line?.send({ end: ending });
    seat.line?.close();
    this.tellPeople();
    this.wait();
  }

  find = (identity: string) => [...this.seats.values()].find((seat) => seat.identity === identity);

  mute(seat: Taken, source: Source) {
    seat.media = { ...seat.media, [source]: false };
    reach(seat, { mute: source });
    this.tellPeople();
  }

  close() {
    clearTimeout(this.empty);
    for (const seat of [...this.seats.values()]) this.drop(seat, 'deleted');
    clearTimeout(this.empty);
  }
}
