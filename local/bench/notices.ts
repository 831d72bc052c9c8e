/** A notice to all phones of a large church, whose server functions are ended in the middle of it, twice. */
import { execFile } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { goOn } from '../../supabase/functions/_shared/notify.ts';
import { contextOf } from '../../supabase/functions/_shared/serve.ts';
import { settled } from '../../supabase/functions/_shared/testCall.ts';
import { testHost } from '../testHost.ts';
import { testMember } from '../testMember.ts';
import { testPush } from '../testPush.ts';

const phones = 55_000;
/** Of the processor, in ms: then a hosted function is ended. */
const most = 2000;

/** In a process of its own: what one function's share of a notice costs, from its start on. */
async function share(settings: Record<string, string>, notice: string) {
  const before = process.cpuUsage();
  await goOn(
    notice,
    contextOf(new Request('http://functions.test'), (name) => settings[name], '', 100),
  );
  await settled();
  const { user, system } = process.cpuUsage(before);
  console.log(Math.round((user + system) / 1000));
  process.exit(0);
}

async function main() {
  const service = await testPush();
  const host = await testHost(service.settings);
  const [leader, member] = [await testMember(host), await testMember(host)];
  await host.db.run(`
    update profiles set is_admin = true where id = '${leader.id}';
    insert into follows (follower, following) values ('${member.id}', '${leader.id}');
    insert into push_tokens (token, platform)
    select repeat(md5(n::text), 5) || n, 'android' from generate_series(1, ${phones}) n;`);
  const one = async <Value>(sql: string) =>
    (await host.db.as(null, (tx) => tx.query<{ it: Value }>(sql))).rows[0]!.it;
  const left = () => one<number>('select count(*)::integer as it from private.push_parts');
  const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

  const announce = async (ends: number[]) => {
    service.phones.clear();
    const update_id = await one<number>(
      `insert into updates (kind, title, author) values ('announcement', 'Water is back', '${leader.id}') returning id::integer as it`,
    );
    const start = performance.now();
    await leader.client.functions.invoke('push', { body: { update_id } });
    for (const part of ends) {
      await service.reached(phones * part);
      host.endFunctions();
      // Life goes on: somebody has news, which reach nobody here.
      const news = setInterval(
        () => member.client.functions.invoke('push', { body: { follow: leader.id } }),
        1000,
      );
      await service.reached(Math.min(phones, phones * part + 5000));
      clearInterval(news);
    }
    while (await left()) await pause(200);
    const seconds = (performance.now() - start) / 1000;
    const heard = [...service.phones.values()];
    const lost = phones - heard.length;
    const twice = heard.filter((phone) => phone.rings > 1).length;
    const silent = heard.filter((phone) => phone.rings === 0).length;
    console.log(
      `${phones.toLocaleString('en')} phones, functions ended ${ends.length} times: ${lost} lost, ${twice} rung twice, ${silent} told without a sound, ${seconds.toFixed(0)} s`,
    );
    return lost === 0 && twice === 0;
  };
  const held = [await announce([]), await announce([1 / 3, 2 / 3])];

  const notice = await one<string>(
    `select private.tell('update_id', '{"title": "Water is back"}', null, '${leader.id}') -> 0 ->> 'notice' as it`,
  );
  const settings = JSON.stringify({
    ...service.settings,
    SUPABASE_URL: host.url,
    SUPABASE_SERVICE_ROLE_KEY: host.keys.service,
  });
  const { stdout } = await promisify(execFile)('npx', [
    'tsx',
    fileURLToPath(import.meta.url),
    settings,
    notice,
  ]);
  const cost = Number(stdout);
  console.log(
    `One function's share costs ${cost} ms of the processor (at most ${most})${cost > most ? '  TOO MUCH' : ''}`,
  );
  await host.close();
  process.exit(held.includes(false) || cost > most ? 1 : 0);
}

const [, , settings, notice] = process.argv;
if (settings && notice) share(JSON.parse(settings), notice);
else main();
