import type { LogEntry } from '#/shepherds/data';

const STEPS: Record<string, string> = {
  drafted: 'Saved as draft',
  edited: 'Edited',
  submitted: 'Sent for approval',
  resubmitted: 'Corrected and sent again',
  corrected: 'Corrected and sent again',
  approved: 'Approved',
  returned: 'Returned for correction',
  reopened: 'Reopened',
  'collections recorded': 'Collections recorded',
  'collections verified': 'Collections verified by finance',
};
export const stepName = (action: string): string => STEPS[action] ?? action;

const WRITING = ['drafted', 'edited', 'submitted', 'resubmitted', 'corrected'];

/** The steps that changed the figures. */
export const writings = <Entry extends Pick<LogEntry, 'action'>>(log: Entry[]): Entry[] =>
  log.filter(({ action }) => WRITING.includes(action));

/** Who wrote the figures as they stand. Nobody reviews their own. */
export const writerOf = (log: Pick<LogEntry, 'action' | 'actor'>[]): string | null =>
  writings(log).at(-1)?.actor ?? null;

const MOST = 6;
type Values = Record<string, unknown>;
const text = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '');

/** What a step has changed: "first time: 2 → 3". */
export function changesOf({ before, after }: Pick<LogEntry, 'before' | 'after'>): string[] {
  if (!before || !after) return [];
  const [old, now] = [before as Values, after as Values];
  return [...new Set([...Object.keys(old), ...Object.keys(now)])]
    .filter((key) => text(old[key]) !== text(now[key]))
    .slice(0, MOST)
    .map((key) => `${key.replaceAll('_', ' ')}: ${text(old[key]) || '–'} → ${text(now[key]) || '–'}`);
}
