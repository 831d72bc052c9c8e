import { setTimeout as pause } from 'node:timers/promises';
import { testHost } from '../testHost.ts';
import { testMember } from '../testMember.ts';

const listeners = 50;
const perSecond = 20;
const seconds = Number(process.argv[2] ?? 30);
const expected = seconds * perSecond;

async function main() {
  const host = await testHost();
  const members = await Promise.all(Array.from({ length: listeners }, () => testMember(host)));
  const sent = new Map<string, number>();
  const delays: number[] = [];
  const heard = await Promise.all(
    members.map(async ({ client }) => {
      const bodies: string[] = [];
      const channel = client.channel('church-chat');
      channel.on(
        'postgres_changes',
        { event: 'INSERT', schema: 'public', table: 'messages' },
        ({ new: row }) => {
          bodies.push(row.body);
          delays.push(performance.now() - sent.get(row.body)!);
        },
      );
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
    const { client } = members[number % listeners]!;
    writes.push(
      (async () => {
        const { error } = await client.from('messages').insert({ kind: 'text', body });
        if (error) throw new Error(error.message);
      })(),
    );
  }
  await Promise.all(writes);
  for (let waited = 0; delays.length < expected * listeners && waited < 100; waited++) await pause(50);

  // The order of the church chat: what the table says, not the order in which phones asked.
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ body: string }>('select body from messages order by ctid'),
  );
  const order = rows.map((row) => row.body).join();
  const right = rows.length === expected && heard.every((bodies) => bodies.join() === order);
  delays.sort((a, b) => a - b);
  const at = (share: number) => delays[Math.floor(delays.length * share)]?.toFixed(1);
  console.log(`${listeners} clients, ${expected} messages at ${perSecond} a second`);
  console.log(
    right
      ? 'Every client heard every message once and in order.'
      : 'MESSAGES WERE LOST, DOUBLED OR OUT OF ORDER',
  );
  console.log(`Delay from sending to hearing: median ${at(0.5)} ms, 99 of 100 within ${at(0.99)} ms`);
  await Promise.all(members.map(({ client }) => client.removeAllChannels()));
  await host.close();
  process.exit(right ? 0 : 1);
}

main();
