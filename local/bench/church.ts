/** What phones ask of a large church, against the same questions in a small one. */
import { type BenchDb, benchServer } from './databases.ts';
import { BUSY, church, idOf, LARGE, PASTOR, partOf, SHEPHERD } from './largeChurch.ts';

const TURNS = 9;

/**
 * Work that stays the same, to hold the answers against: machines differ, and so does what else they do. It takes a
 * quiet one about 100 ms.
 */
const PLAIN = 'select sum(n % 7) from generate_series(1, 1000000) n';

/** What takes a fifth of its time, and so many times as long as in the small church, reads what it doesn't show. */
const GROWTH = 3;

const me = `'${idOf(BUSY)}'`;
const partner = `'${idOf(1)}'`;
const people = `array(select md5('member ' || n)::uuid from generate_series(1, 100) n)`;
const post = `md5('post 0')::uuid`;
const between = `(sender = ${me} and recipient = ${partner} or sender = ${partner} and recipient = ${me})`;
const dashboard = (days: number) => `select sc_dashboard(church_day() - ${days}, church_day())`;

/** Asked at every start, on every tab, or again and again. */
const OFTEN: Record<string, string> = {
  'unread messages of the church chat': `select * from new_in_church(now() - interval '1 month')`,
  'unread private messages': `select count(*) from direct_messages where recipient = ${me} and read_at is null`,
  'the church chat': 'select * from messages where hidden = false order by created_at desc, id limit 150',
  conversations: 'select * from my_conversations()',
  'a conversation': `select * from direct_messages where ${between} order by created_at desc, id limit 60`,
  groups: 'select * from my_groups()',
  'a group': `
    select * from chat_group_messages where group_id = md5('group 1')::uuid order by created_at desc, id limit 200`,
  'the feed': 'select * from post_feed2()',
  'the feed of those one follows': `select * from post_feed2('following')`,
  'a member and their posts': `select * from post_feed2('user', ${me})`,
  'the comments of a post': `select * from post_comments_of(${post})`,
  'conversations of the feed': 'select * from community_inbox()',
  'activity of the feed': 'select * from community_activity()',
  'people with a story': 'select * from story_rail(30)',
  'when a hundred members were last here': `select * from last_seen(${people})`,
  'a hundred members': `select id, name, username, avatar_path, is_verified from member_cards where id = any (${people})`,
  'members by a part of their name': `select * from member_search('dera')`,
  'members by a single letter': `select * from member_search('k')`,
  'the newest members': 'select * from newest_members()',
  'whom a mention means': `select find_member('user100')`,
};

/** Their answers tell of everything, so they may take longer where there is more. */
const OF_ALL: Record<string, string> = {
  'a search of the feed': `select * from post_search('dera mi')`,
  'home groups': 'select * from communities_list()',
  'who is here now': 'select * from online_people()',
  birthdays: 'select * from birthdays_soon(7)',
};

const newestReports = (of = 'true') =>
  `select * from sc_reports where ${of} order by activity_date desc, updated_at desc, id limit 500`;

const FOR_LEADERS: Record<string, string> = {
  'units and leaders': 'select sc_area()',
  'what waits for approval': 'select * from sc_awaiting()',
  'the dashboard of a month': dashboard(30),
  'the dashboard of a year': dashboard(365),
  'the people': 'select sc_list_people()',
  'a search for a person': `select sc_list_people(p_search => 'son 42')`,
  'follow-ups': 'select sc_follow_ups()',
};

const FOR_LEADERS_OF_ALL: Record<string, string> = {
  ...FOR_LEADERS,
  'the newest reports': newestReports(),
  'the leaders': 'select * from sc_directory()',
  'how many came each Sunday': 'select * from attendance_days(364)',
  'who no longer comes': 'select * from attendance_missing() limit 1000',
  'public figures of a year': 'select sc_public_range(church_day() - 365, church_day())',
};

const FOR_LEADERS_OF_ONE: Record<string, string> = {
  ...FOR_LEADERS,
  'the newest reports': newestReports(
    `created_by = '${idOf(SHEPHERD)}' or unit_id in (md5('unit 1')::uuid, md5('unit 2')::uuid)`,
  ),
};

const middle = (all: number[]): number => all.sort((a, b) => a - b)[(TURNS - 1) / 2]!;

const server = await benchServer();
let held = true;
try {
  const size = server.embedded ? partOf(LARGE, 0.1) : LARGE;
  const small = partOf(LARGE, 0.02);
  const all = Object.entries(size).map(([what, count]) => `${count.toLocaleString('en')} ${what}`);
  const times = size.members / small.members;
  console.log(`On ${server.name}: ${all.join(', ')}, against a church with one in ${times} of them`);
  const churches: BenchDb[] = [];
  for (const [name, of] of Object.entries({ large: size, small })) {
    const db = await server.open(name);
    await db.run(church(of));
    await db.run('vacuum');
    churches.push(db);
  }

  const measure = async (
    title: string,
    asks: Record<string, string>,
    as: number,
    most: number,
    growth: number,
  ) => {
    console.log(`${title} (at most ${most}× as long as a million numbers take to add up)`);
    for (const [what, sql] of Object.entries(asks)) {
      const works = [...churches.map((db) => [db, sql] as const), [churches[0]!, PLAIN] as const];
      const times: number[][] = works.map(() => []);
      // Taken in turns, so that other work on the machine slows all alike.
      for (let turn = 0; turn < TURNS; turn++) {
        for (const [at, [db, work]] of works.entries()) {
          const start = performance.now();
          const answer = await db.read(work, idOf(as));
          times[at]!.push(performance.now() - start);
          if (answer === '[]') throw new Error(`Nothing was found: ${what}`);
        }
      }
      const [large = 0, little = 0, plain = 0] = times.map(middle);
      const ratio = large / little;
      const share = large / plain;
      const faults: string[] = [];
      if (share > most) faults.push('TOO SLOW');
      if (share > most / 5 && ratio > growth) faults.push('GROWS');
      held &&= !faults.length;
      const figures = `${large.toFixed(1).padStart(7)} ms ${share.toFixed(2).padStart(5)}× ${ratio.toFixed(1).padStart(6)}×`;
      console.log([figures, what, ...faults].join('  '));
    }
  };
  const any = Number.POSITIVE_INFINITY;
  await measure('Asked often', OFTEN, BUSY, 0.5, GROWTH);
  await measure('About the whole church', OF_ALL, BUSY, 0.5, any);
  await measure('The administration, for a leader of all units', FOR_LEADERS_OF_ALL, PASTOR, 5, any);
  await measure('The administration, for a leader of one unit', FOR_LEADERS_OF_ONE, SHEPHERD, 5, GROWTH);
} finally {
  await server.close();
}
process.exit(held ? 0 : 1);
