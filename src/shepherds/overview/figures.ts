import { plural } from '#/core/format';
import type { IconName } from '#/core/Icon';
import { num } from '#/shepherds/format';
import type { Follow } from '#/shepherds/people/data';

interface Week {
  /** The first day of the week. */
  week: string;
  attendance: number;
  souls: number;
}

/** The figures of approved reports, as the backend counts them for one leader. */
export interface Figures {
  totals: Record<string, number>;
  reports: number;
  /** Active units by kind. */
  units: Record<string, number>;
  by_kind: Record<string, { attendance: number }>;
  /** The last twelve, the current one at the end. */
  weeks: Week[];
  /** Home groups and campuses, and those of them that sent a report in the last seven days. */
  compliance: { due: number; in: number };
  overdue: { id: string; kind: string; name: string; last: string | null }[];
  awaiting_me: number;
  returned_to_me: number;
  /** The leader's own drafts, reports that were returned included. */
  my_drafts: number;
  unique_people: number;
  listed_reports: number;
  new_oc_units: number;
  new_campus_units: number;
  /** Null for a leader who may not see money. */
  collections: number | null;
  collections_unverified: number;
}

/** Attendance of the current week against the one before, in percent; null when there is nothing to compare with. */
export function changeOf(weeks: readonly Week[]): number | null {
  const last = num(weeks.at(-1)?.attendance);
  const before = num(weeks.at(-2)?.attendance);
  return before ? Math.round(((last - before) / before) * 100) : null;
}

/** How many of those who are due have reported, in percent. */
export const complianceOf = ({ due, in: sent }: Figures['compliance']): number =>
  due ? Math.round((sent / due) * 100) : 100;

export const shareOf = (part: number, whole: number): number =>
  whole ? Math.round((part / whole) * 100) : 0;

/** A week's column in percent of the highest; even a week without anybody leaves a trace. */
export const columnOf = (attendance: number, most: number): number =>
  Math.max(attendance > 0 ? 4 : 1.5, (attendance / most) * 100);

export interface Alert {
  icon: IconName;
  tint: string;
  text: string;
  /** Where a tap leads. */
  to?: 'approve' | 'mine' | 'people';
}

const FALL = -15;

/** What needs this leader's attention. */
export function alertsOf(figures: Figures, follow: Follow | null): Alert[] {
  const { awaiting_me, returned_to_me, my_drafts, weeks } = figures;
  const { needs_follow_up = 0, mine = 0 } = follow ?? {};
  const change = changeOf(weeks);
  const alerts: (Alert | false)[] = [
    awaiting_me > 0 && {
      icon: 'time',
      tint: '#B07600',
      text: `${plural(awaiting_me, 'report')} waiting for your approval`,
      to: 'approve',
    },
    returned_to_me > 0 && {
      icon: 'arrow-undo',
      tint: '#C0392B',
      text: `${plural(returned_to_me, 'report was', 'reports were')} returned to you for correction`,
      to: 'mine',
    },
    my_drafts > 0 &&
      my_drafts !== returned_to_me && {
        icon: 'create',
        tint: '#8A8394',
        text: 'You have unsent drafts',
        to: 'mine',
      },
    needs_follow_up > 0 && {
      icon: 'heart',
      tint: '#7B1E83',
      text: plural(needs_follow_up, 'person needs follow-up', 'people need follow-up'),
      to: 'people',
    },
    mine > 0 && {
      icon: 'call',
      tint: '#2E5AAC',
      text: `${plural(mine, 'care task')} assigned to you`,
      to: 'people',
    },
    change !== null &&
      change <= FALL && {
        icon: 'trending-down',
        tint: '#C0392B',
        text: `Attendance is down ${-change}% on last week`,
      },
  ];
  return alerts.filter((alert) => alert !== false);
}
