import { type Duty, reminderOf, replan } from '#/church/serving/roster';
import { accountNow } from '#/core/account';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { cancel, permission, planned, schedule } from '#/platform/notifications';

let running: Promise<void> = Promise.resolve();

/**
 * Plans a notice for the evening before each duty of the member, and takes back those of duties that are gone.
 * `duties` must be all that the backend has: a list that could not be read would cancel everything.
 */
export function planReminders(duties: Duty[]): Promise<void> {
  const me = accountNow()?.user.id;
  // Two runs at once would plan the same evening twice.
  running = running.then(() => plan(duties, () => accountNow()?.user.id === me)).catch(() => {});
  return running;
}

async function plan(duties: Duty[], isHere: () => boolean): Promise<void> {
  const kept = await readKept(member.serveReminders);
  // The duties of one member are kept for no other.
  if (kept.state === 'unreadable' || !isHere()) return;
  const before = kept.state === 'read' ? kept.value : {};
  // What the phone has lost since, or has shown already, isn't planned any more.
  const waiting = new Set(await planned());
  const held = Object.fromEntries(Object.entries(before).filter(([, id]) => waiting.has(id)));
  const { add, drop } = replan(duties, held, new Date());
  for (const duty of drop) {
    await cancel(held[duty]!);
    delete held[duty];
  }
  if (add.length && (await permission()) === 'granted') {
    for (const { duty, at } of add) {
      const id = await schedule({ id: `serve-${duty.id}`, at, ...reminderOf(duty) });
      if (id) held[duty.id] = id;
    }
  }
  if (isHere() && Object.keys({ ...before, ...held }).some((duty) => before[duty] !== held[duty]))
    await changeKept(member.serveReminders, () => held);
}
