import { hashPassword } from '../local/auth/passwords.ts';
import type { RunningHost } from '../local/server.ts';
import { calendarAt } from './seed/calendar.ts';
import { SIGN_INS } from './seed/people.ts';
import { storeChurchLife } from './seed/store/church.ts';
import { storeCommunity } from './seed/store/community.ts';
import { collectFiles } from './seed/store/files.ts';
import { storeMembers } from './seed/store/members.ts';
import { storeMessages } from './seed/store/messages.ts';
import { storeNetwork } from './seed/store/network.ts';
import type { Plan } from './seed/store/rows.ts';

export { SIGN_INS, type SignIn } from './seed/people.ts';

/** Fills a new local backend with a church to try the app on. Once only: what members do afterwards stays. */
export async function seed(host: RunningHost): Promise<void> {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query(`select to_regclass('private.demonstration') is not null as made`),
  );
  if (rows[0]!.made) return;

  const plan: Plan = [];
  const files = collectFiles();
  const calendar = calendarAt(new Date());
  storeMembers(plan, calendar, files, await hashPassword(SIGN_INS[0]!.password));
  storeMessages(plan, calendar, files);
  storeCommunity(plan, calendar, files);
  storeChurchLife(plan, calendar, files);
  storeNetwork(plan, calendar);

  await files.store(host);
  await host.db.as(null, async (tx) => {
    for (const { sql, values } of plan) await tx.query(sql, values);
    await tx.query('create table private.demonstration as select now() as made_at');
  });
}
