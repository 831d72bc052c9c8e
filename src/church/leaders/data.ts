import { backend, everyRow, rows } from '#/core/backend';
import type { Database } from '#/core/database';

type Answers = Database['public']['Functions'];
/** How many checked in on a day. */
export type Day = Answers['attendance_days']['Returns'][number];
export type Missing = Answers['attendance_missing']['Returns'][number];

const WEEKS = 8;
const MONTH = 30 * 86_400_000;

/** Newest first; days without anybody are left out. */
export const readDays = async (): Promise<Day[]> =>
  rows(await backend().rpc('attendance_days', { n: 7 * WEEKS }));

/** Who used to come, and stopped. */
export const readMissing = (): Promise<Missing[]> =>
  everyRow((from, to) =>
    backend()
      .rpc('attendance_missing')
      .order('last_day', { ascending: false })
      .order('name')
      .order('id')
      .range(from, to),
  );

async function counted(query: PromiseLike<{ count: number | null; error: unknown }>): Promise<number> {
  const { count, error } = await query;
  if (error) throw error;
  return count ?? 0;
}

export const countMembers = (): Promise<number> =>
  counted(backend().from('profiles').select('id', { count: 'exact', head: true }));

/** The prayers of the last thirty days, and how many of them were answered. */
export async function countPrayers(): Promise<{ all: number; answered: number }> {
  const since = new Date(Date.now() - MONTH).toISOString();
  const recent = () =>
    backend().from('prayer_wall').select('id', { count: 'exact', head: true }).gte('created_at', since);
  const [all, answered] = await Promise.all([counted(recent()), counted(recent().eq('answered', true))]);
  return { all, answered };
}
