/** The church chat: right on every phone, and what one of its messages costs when thousands listen. */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { type TestHost, testHost } from '../testHost.ts';
import { type TestMember, testMember, tokenOf } from '../testMember.ts';
import { type Answer, type Ask, clock } from './crowd.ts';

const clients = 50;
const perSecond = 20;
const seconds = Number(process.argv[2] ?? 30);
const expected = seconds * perSecond;

const few = 50;
const many = 5000;
const messages = 20;
const most = 3;

async function inOrder(host: TestHost, members: TestMember[]): Promise<boolean> {
  const sent = new Map<string, number>();
  const delays: number[] = [];
  const heard = await Promise.all(
    members.map(async ({ client }) => {
      const bodies: string[] = [];
      const channel = client.channel('church-chat', { config: { private: true } });
      channel.on('broadcast', { event: 'changed' }, ({ payload }) => {
        for (const { body } of payload.rows) {
          bodies.push(body);
          delays.push(performance.now() - sent.get(body)!);
        }
      });
      await new Promise<void>((resolve, reject) => {
        channel.subscribe((status, error) => (status === 'SUBSCRIBED' ? resolve() : reject(error ?? status)));
      });
      return bodies;
    }),
  );

  const start = performance.now();
  const writes: Promise<void>[] = [];
  for (let number = 0; number < expected; number++) {
    await pause(Math.max(0, start + (number * 1000) / perSecond - performance.now()));
    const body = `Message ${number}`;
    sent.set(body, performance.now());
    const { client } = members[number % clients]!;
    writes.push(
      (async () => {
        const { error } = await client.from('messages').insert({ kind: 'text', body });
        if (error) throw new Error(error.message);
      })(),
    );
  }
  await Promise.all(writes);
  for (let waited = 0; delays.length < expected * clients && waited < 100; waited++) await pause(50);

  // The order of the church chat: what the table says, not the order in which phones asked.
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ body: string }>('select body from messages order by ctid'),
  );
  const order = rows.map((row) => row.body).join();
  const right = rows.length === expected && heard.every((bodies) => bodies.join() === order);
  delays.sort((a, b) => a - b);
  const at = (share: number) => delays[Math.floor(delays.length * share)]?.toFixed(1);
  console.log(`${clients} clients, ${expected} messages at ${perSecond} a second`);
  console.log(
    right
      ? 'Every client heard every message once and in order.'
      : 'MESSAGES WERE LOST, DOUBLED OR OUT OF ORDER',
  );
  console.log(`Delay from sending to hearing: median ${at(0.5)} ms, 99 of 100 within ${at(0.99)} ms`);
  await Promise.all(members.map(({ client }) => client.removeAllChannels()));
  return right;
}

interface Cost {
  /** Milliseconds until the first phone hears: the database's work. */
  database: number;
  /** Milliseconds until the last phone hears. */
  all: number;
}
const median = (list: number[]) => list.sort((a, b) => a - b)[Math.floor(list.length / 2)]!;

/** What a message costs when so many phones listen: told once on a channel, and as a row event with rights for each. */
async function withListeners(host: TestHost, writer: TestMember, count: number): Promise<[Cost, Cost]> {
  const phones = fork(fileURLToPath(new URL('crowd.ts', import.meta.url)));
  const ask = async (question: Ask) => {
    phones.send(question);
    await once(phones, 'message');
  };
  const url = `${host.url.replace('http', 'ws')}/realtime/v1/websocket?apikey=${host.keys.publishable}&vsn=2.0.0`;
  const tokens = await Promise.all(Array.from({ length: count }, () => tokenOf(host, crypto.randomUUID())));
  await ask({ url, tokens });

  const measure = async (topic: string, config: object): Promise<Cost> => {
    await ask({ topic, config });
    const costs: Cost[] = [];
    for (let number = 0; number < messages; number++) {
      const heard = once(phones, 'message') as Promise<[Extract<Answer, { first: number }>]>;
      const start = clock();
      await host.db.as({ role: 'authenticated', sub: writer.id }, (tx) =>
        tx.query(`insert into messages (kind, body) values ('text', 'Good morning, church')`),
      );
      const [{ first, last }] = await heard;
      costs.push({ database: first - start, all: last - start });
    }
    await ask({ leave: topic });
    return { database: median(costs.map((one) => one.database)), all: median(costs.map((one) => one.all)) };
  };
  const told = await measure('church-chat', { private: true });
  const event = { event: 'INSERT', schema: 'public', table: 'messages' };
  const asked = await measure('rows', { postgres_changes: [event] });
  phones.kill();
  return [told, asked];
}

async function main() {
  const host = await testHost();
  const members = await Promise.all(Array.from({ length: clients }, () => testMember(host)));
  const right = await inOrder(host, members);

  await host.db.run('alter publication supabase_realtime add table messages');
  const small = await withListeners(host, members[0]!, few);
  const large = await withListeners(host, members[1]!, many);
  const names = ['told once on a channel', 'as a row event, whose rights are asked for each'];
  for (const [way, name] of names.entries()) {
    const [a, b] = [small[way]!, large[way]!];
    console.log(
      `A message of the church chat, ${name}: ${b.database.toFixed(1)} ms in the database with ${many.toLocaleString('en')} listeners (${a.database.toFixed(1)} ms with ${few}); all have it after ${b.all.toFixed(0)} ms`,
    );
  }
  const ratio = large[0].database / small[0].database;
  const held = ratio <= most;
  console.log(
    `Told to ${many / few} times as many: ${ratio.toFixed(2)}× the work (at most ${most}×)${held ? '' : '  TOO SLOW'}`,
  );
  await host.close();
  process.exit(right && held ? 0 : 1);
}

main();
