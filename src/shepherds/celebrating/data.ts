import { backend, done, rows } from '#/core/backend';
import { addOnce } from '#/core/once';
import { changeRows, refreshRows } from '#/core/rows';
import { telling } from '#/notices/push';
import type { Celebrated, Highlight, Milestone, PublicFigures } from '#/shepherds/celebrating/celebrated';
import type { Days } from '#/shepherds/periods';

const changed = () => refreshRows(['sc', 'celebrating']);
export const CELEBRATED = ['sc', 'celebrating', 'all'] as const;

export async function readCelebrated(): Promise<Celebrated> {
  const [settings, highlights, milestones] = await Promise.all([
    backend().from('sc_settings').select('live_public').limit(1),
    backend().from('sc_highlights').select('*').order('published_at', { ascending: false }).limit(12),
    backend().from('sc_milestones').select('*').order('happened_on', { ascending: false }).limit(40),
  ]);
  return {
    live: rows(settings)[0]?.live_public === true,
    highlights: rows(highlights) as Highlight[],
    milestones: rows(milestones),
  };
}

/** What the church may see of the running period, or of chosen days. */
export async function readLive(period: string, [p_from, p_to]: Days): Promise<PublicFigures> {
  const answer = await (period === 'custom'
    ? backend().rpc('sc_public_range', { p_from, p_to })
    : backend().rpc('sc_public_totals', { p_period: period }));
  return rows(answer) as PublicFigures;
}

export async function showLive(on: boolean): Promise<void> {
  const undo = changeRows<Celebrated>(CELEBRATED, (before) => ({ ...before, live: on }));
  const { error } = await backend().rpc('sc_set_live_public', { p_on: on });
  if (error) {
    undo();
    throw error;
  }
  changed();
}

export async function unpublish(id: string): Promise<void> {
  done(await backend().from('sc_highlights').delete().eq('id', id));
  changed();
}

export async function propose(
  row: Pick<Milestone, 'kind' | 'title' | 'body' | 'figure' | 'consent'>,
): Promise<void> {
  await addOnce('sc_milestones', row);
  changed();
}

/** Shows a proposed milestone to the church, and tells everybody. */
export async function publishMilestone({ id, title, body }: Milestone): Promise<void> {
  const subject = {
    sc_published: `m-${id}`,
    title: `🎉 ${title}`,
    body: body || 'Celebrating God’s goodness at Halvo Orvane.',
  };
  const publish = async () => done(await backend().rpc('sc_publish_milestone', { p_id: id }));
  await telling(subject, publish).finally(changed);
}

export async function removeMilestone(id: string): Promise<void> {
  done(await backend().from('sc_milestones').delete().eq('id', id));
  changed();
}
