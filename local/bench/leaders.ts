/** How soon the leaders' administration of a large church answers, after five years of reports. */
import { testHost } from '../testHost.ts';
import { type TestMember, testMember } from '../testMember.ts';
import { largeChurch } from './largeChurch.ts';

/** Milliseconds for all that a tab asks. */
const most = 500;

const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toISOString().slice(0, 10);

type Ask = (as: TestMember['client']) => PromiseLike<{ data: unknown; error: unknown }>;
const list: Ask = (as) =>
  as
    .from('sc_reports')
    .select('*')
    .order('activity_date', { ascending: false })
    .order('updated_at', { ascending: false })
    .order('id')
    .range(0, 499);
const asks: [what: string, ask: Ask][] = [
  ['units and leaders', (as) => as.rpc('sc_area')],
  ['the newest reports', list],
  ['what waits for approval', (as) => as.rpc('sc_awaiting')],
  [
    'the dashboard of a month',
    (as) => as.rpc('sc_dashboard', { p_from: day(30), p_to: day(0), p_kind: null }),
  ],
  [
    'the dashboard of a year',
    (as) => as.rpc('sc_dashboard', { p_from: day(365), p_to: day(0), p_kind: null }),
  ],
  ['the people', (as) => as.rpc('sc_list_people')],
  ['those to follow up', (as) => as.rpc('sc_list_people', { p_statuses: ['new', 'needs_follow_up'] })],
  ['a search for a person', (as) => as.rpc('sc_list_people', { p_search: 'son 42' })],
  ['follow-ups', (as) => as.rpc('sc_follow_ups')],
  ['the leaders', (as) => as.rpc('sc_directory')],
  ['public figures of a year', (as) => as.rpc('sc_public_range', { p_from: day(365), p_to: day(0) })],
];

async function main() {
  const host = await testHost();
  const [pastor, shepherd] = [await testMember(host), await testMember(host)];
  await host.db.run(largeChurch(pastor.id, shepherd.id));
  let held = true;
  for (const [what, ask] of asks) {
    const times: string[] = [];
    for (const [who, { client }] of Object.entries({ pastor, shepherd })) {
      if (who === 'shepherd' && what.startsWith('public')) continue;
      const taken: number[] = [];
      for (let i = 0; i < 5; i++) {
        const start = performance.now();
        const { data, error } = await ask(client);
        if (error || !data) throw new Error(`${what}: ${JSON.stringify(error)}`);
        taken.push(performance.now() - start);
      }
      const middle = taken.sort((a, b) => a - b)[2]!;
      held &&= middle <= most;
      times.push(`${who} ${middle.toFixed(0)} ms${middle > most ? ' TOO SLOW' : ''}`);
    }
    console.log(`${what}: ${times.join(', ')} (at most ${most} ms)`);
  }
  await host.close();
  process.exit(held ? 0 : 1);
}

main();
