/** The list of conversations of a member who has written for years, against that of one who has just begun. */
import { testHost } from '../testHost.ts';
import { testMember } from '../testMember.ts';

const partners = 40;
const longest = 500;
const most = 3;

async function main() {
  const host = await testHost();
  const [old, young] = [await testMember(host), await testMember(host)];
  await host.db.run(`
    insert into auth.users (id, email, email_confirmed_at)
    select gen_random_uuid(), n || '@example.org', now() from generate_series(1, ${partners}) n;
    insert into direct_messages (sender, recipient, kind, body, created_at, read_at)
    select pair[1 + n % 2], pair[2 - n % 2], 'text', 'Message ' || n, now() - n * interval '1 hour', now()
    from profiles p
    cross join (values ('${old.id}'::uuid, ${longest}), ('${young.id}', 1)) member (id, length)
    cross join lateral (select array[p.id, member.id] as pair) two
    cross join generate_series(1, length) n
    where p.name = 'Member' and p.id not in ('${old.id}', '${young.id}');
    analyze direct_messages;`);

  const read = async (sub: string) => {
    const start = performance.now();
    const { rows } = await host.db.as({ role: 'authenticated', sub }, (tx) =>
      tx.query('select * from my_conversations()'),
    );
    if (rows.length !== partners) throw new Error(`${rows.length} conversations were found`);
    return performance.now() - start;
  };
  // Taken in turns, so that other work on the machine slows both alike.
  const times: [number, number][] = [];
  for (let i = 0; i < 40; i++) times.push([await read(old.id), await read(young.id)]);
  const [long, short] = [0, 1].map((side) => times.map((pair) => pair[side]!).sort((a, b) => a - b)[20]!);
  const ratio = long! / short!;
  const count = (partners * longest).toLocaleString('en');
  console.log(
    `Conversations after ${count} messages: ${ratio.toFixed(2)}× (${long!.toFixed(1)} ms against ${short!.toFixed(1)} ms after ${partners}; at most ${most}×)${ratio > most ? '  TOO SLOW' : ''}`,
  );
  await host.close();
  process.exit(ratio > most ? 1 : 0);
}

main();
