import type { Duty } from '#/church/serving/data';
import { reminderOf, replan } from '#/church/serving/roster';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { cancel, permission, schedule } from '#/platform/notifications';

let running: Promise<void> = Promise.resolve();

/**
 * Plans a notice for the evening before each duty of the member, and takes back those of duties that are gone.
 * `duties` must be all that the backend has: a list that could not be read would cancel everything.
 */
export function planReminders(duties: Duty[]): Promise<void> {
  // Two runs at once would plan the same evening twice.
  running = running.then(() => plan(duties)).catch(() => {});
  return running;
}

async function plan(duties: Duty[]): Promise<void> {
  const kept = await readKept(member.serveReminders);
  if (kept.state === 'unreadable') return;
  const planned = kept.state === 'read' ? kept.value : {};
  const { add, drop } = replan(duties, planned, new Date());
  for (const id of drop) await cancel(planned[id]!);
  const added: [string, string][] = [];
  if (add.length && (await permission()) === 'granted') {
    for (const { duty, at } of add) {
      const id = await schedule({ id: `serve-${duty.id}`, at, ...reminderOf(duty) });
      if (id) added.push([duty.id, id]);
    }
  }
  if (!drop.length && !added.length) return;
  await changeKept(member.serveReminders, (now) =>
    Object.fromEntries([...Object.entries(now).filter(([id]) => !drop.includes(id)), ...added]),
  );
}
