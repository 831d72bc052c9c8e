import type { WebSocket } from 'ws';
import { type Host, Refused } from '../host.ts';
import { prepareChanges, type Table, takeChanges, watchTables } from './changes.ts';
import { type Binding, Channel, roomName } from './channel.ts';
import { address } from './deliver.ts';
import { readFilter } from './filters.ts';
import { type Cast, fits, type Received, readFrame, writeCast, writeFrame } from './frames.ts';
import { rightsOn } from './rights.ts';

// The client sends a sign of life every 25 s.
const silence = 60_000;
const mostUnsent = 32_000_000;

/** A phone that takes nothing in any more is let go: it comes back and catches up. */
function deliver(socket: WebSocket, message: string | Buffer) {
  socket.send(message);
  if (socket.bufferedAmount > mostUnsent) socket.terminate();
}

interface RowWish {
  event: string;
  schema?: string;
  table?: string;
  filter?: string;
}
interface Config {
  broadcast?: { self?: boolean; ack?: boolean };
  postgres_changes?: RowWish[];
  private?: boolean;
}

const nameOf = (channel: Channel) => channel.topic.replace(/^realtime:/, '');

/** All sockets of one host: its topics, who is in them, and what they hear. */
export class Hub {
  private readonly rooms = new Map<string, Set<Channel>>();
  private readonly channels = new Set<Channel>();
  private tables = new Map<number, Table>();
  private next = 1;
  private taking = false;
  private waiting = false;

  constructor(readonly host: Host) {}

  async watch() {
    await prepareChanges(this.host.db);
    await this.learnTables();
    return this.host.db.listen('local_realtime', () => this.take());
  }

  private async learnTables() {
    this.tables = new Map((await watchTables(this.host.db)).map((table) => [table.id, table]));
  }

  /** One run at a time, so that events leave in the order of their changes. */
  private async take() {
    this.waiting = true;
    if (this.taking) return;
    this.taking = true;
    try {
      while (this.waiting) {
        this.waiting = false;
        const { told, deliveries } = await takeChanges(this.host.db, async (taken) => ({
          told: taken.told,
          deliveries: await address(taken, this.tables, this.channels),
        }));
        for (const { topic, private: isPrivate, event, payload } of told) {
          this.castTo(topic, isPrivate, { event, body: Buffer.from(JSON.stringify(payload)), isJson: true });
        }
        for (const { channel, ids, data } of deliveries) {
          if (!this.channels.has(channel)) continue;
          const { joinRef, topic, socket } = channel;
          const head = JSON.stringify([joinRef, null, topic, 'postgres_changes']).slice(0, -1);
          deliver(socket, `${head},{"ids":${JSON.stringify(ids)},"data":${data}}]`);
        }
      }
    } catch (error) {
      console.error('Row events were lost:', error);
    } finally {
      this.taking = false;
    }
  }

  connect(socket: WebSocket) {
    const joined = new Map<string, Channel>();
    let heard = Date.now();
    const watchdog = setInterval(() => {
      if (Date.now() - heard > silence) socket.terminate();
    }, silence / 4);
    let turn = Promise.resolve();
    socket.on('message', (data, isBinary) => {
      heard = Date.now();
      const frame = readFrame(data as Buffer, isBinary);
      if (!frame) return;
      turn = turn.then(() => this.handle(socket, joined, frame)).catch((error) => console.error(error));
    });
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      clearInterval(watchdog);
      turn.then(() => {
        for (const channel of joined.values()) this.leave(channel);
      });
    });
  }

  private async handle(socket: WebSocket, joined: Map<string, Channel>, frame: Received) {
    const { topic, ref, joinRef, event, payload } = frame;
    if (topic === 'phoenix') {
      const answer = { status: 'ok', response: {} };
      socket.send(writeFrame({ joinRef: null, ref, topic, event: 'phx_reply', payload: answer }));
      return;
    }
    const channel = joined.get(topic);
    if (event === 'phx_join') {
      if (channel) this.leave(channel);
      joined.delete(topic);
      const fresh = new Channel(socket, topic, joinRef);
      if (await this.join(fresh, ref, payload)) joined.set(topic, fresh);
      return;
    }
    if (!channel || (joinRef && joinRef !== channel.joinRef)) return;
    if (event === 'phx_leave') {
      this.leave(channel);
      joined.delete(topic);
      channel.reply(ref, 'ok');
    } else if (event === 'access_token') {
      await this.renew(channel, payload.access_token);
      if (await this.mayStay(channel)) return;
      this.leave(channel);
      joined.delete(topic);
      channel.push('phx_close', {});
    } else if (frame.cast) {
      if (channel.speaks) this.cast(channel.room, topic, frame.cast, channel);
      if (channel.confirm) channel.reply(ref, 'ok');
    }
  }

  private async join(channel: Channel, ref: string | null, payload: Record<string, unknown>) {
    const config = (payload.config ?? {}) as Config;
    const refuse = (reason: string) => {
      channel.reply(ref, 'error', { reason });
      return false;
    };
    if (!fits(channel.topic)) return refuse('The topic is too long');
    try {
      if (payload.access_token) channel.identify(await this.host.claims(`Bearer ${payload.access_token}`));
    } catch (error) {
      if (!(error instanceof Refused)) throw error;
      return refuse(error.message);
    }
    channel.isPrivate = config.private === true;
    if (!(await this.mayStay(channel))) {
      return refuse(`You do not have permissions to read from this Channel topic: ${nameOf(channel)}`);
    }

    const asked = config.postgres_changes ?? [];
    // A table may have joined the publication since the start.
    if (!asked.every((one) => this.tableOf(one))) await this.learnTables();
    const bindings = asked.map((one) => this.bind(one));
    channel.bindings = bindings.filter((one) => one !== null);
    channel.echo = config.broadcast?.self === true;
    channel.confirm = config.broadcast?.ack === true;

    this.rooms.set(channel.room, (this.rooms.get(channel.room) ?? new Set()).add(channel));
    this.channels.add(channel);
    // The client compares this list with what it asked for.
    const accepted = asked.map((one, at) => ({ ...one, id: bindings[at]?.id ?? this.next++ }));
    channel.reply(ref, 'ok', { postgres_changes: accepted });
    if (asked.length) {
      const failed = asked.filter((_, at) => !bindings[at]);
      channel.push('system', {
        extension: 'postgres_changes',
        channel: nameOf(channel),
        status: failed.length ? 'error' : 'ok',
        message: failed.length
          ? `No events for ${JSON.stringify(failed)}: is the table in the publication, is the filter sound?`
          : 'Subscribed to PostgreSQL',
      });
    }
    return true;
  }

  private async mayStay(channel: Channel): Promise<boolean> {
    if (!channel.isPrivate) return true;
    const { claims } = channel.caller(Date.now());
    const rights = await rightsOn(this.host.db, claims, nameOf(channel));
    channel.speaks = rights.speak;
    return rights.hear;
  }

  private tableOf({ schema, table }: RowWish) {
    return [...this.tables.values()].find((one) => one.schema === schema && one.name === table);
  }

  private bind(wish: RowWish): Binding | null {
    const table = this.tableOf(wish);
    if (!table) return null;
    const test = readFilter(wish.filter, new Map(table.columns.map(({ name, type }) => [name, type])));
    return test && { id: this.next++, event: wish.event.toUpperCase(), table: table.id, test };
  }

  private async renew(channel: Channel, token: unknown) {
    try {
      channel.identify(await this.host.claims(`Bearer ${token}`));
    } catch (error) {
      if (!(error instanceof Refused)) throw error;
      channel.identify({ role: 'anon' });
      channel.push('system', {
        extension: 'system',
        channel: nameOf(channel),
        status: 'error',
        message: error.message,
      });
    }
  }

  /** Sends what came by a plain request, whose caller has checked the rights, or from the database. */
  castTo(name: string, isPrivate: boolean, cast: Cast) {
    const topic = `realtime:${name}`;
    this.cast(roomName(topic, isPrivate), topic, cast);
  }

  private cast(room: string, topic: string, cast: Cast, from?: Channel) {
    const message = writeCast(topic, cast);
    for (const channel of this.rooms.get(room) ?? []) {
      if (channel !== from || channel.echo) deliver(channel.socket, message);
    }
  }

  private leave(channel: Channel) {
    this.channels.delete(channel);
    const room = this.rooms.get(channel.room);
    room?.delete(channel);
    if (!room?.size) this.rooms.delete(channel.room);
  }
}
