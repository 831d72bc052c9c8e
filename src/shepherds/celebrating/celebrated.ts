import type { Tables } from '#/core/database';
import type { IconName } from '#/core/Icon';

/** Counts for the whole church. */
export interface PublicFigures {
  [count: string]: number | string | null | undefined;
  /** The first day that is counted. */
  from?: string;
  /** When a counted report changed last. */
  updated?: string | null;
}

/** Figures that were published once, and stay as they were then. */
export type Highlight = Omit<Tables['sc_highlights']['Row'], 'metrics'> & { metrics: PublicFigures | null };
export type Milestone = Tables['sc_milestones']['Row'];

export interface Celebrated {
  /** The church sees figures as reports are approved, in place of published ones. */
  live: boolean;
  highlights: Highlight[];
  milestones: Milestone[];
}

export const TILES: { key: string; label: string; icon: IconName }[] = [
  { key: 'baptisms', label: 'Baptisms', icon: 'water' },
  { key: 'first_time', label: 'First-time guests', icon: 'person-add' },
  { key: 'foundation_done', label: 'Foundation School graduates', icon: 'school' },
  { key: 'volunteers', label: 'Volunteers serving', icon: 'hand-left' },
  { key: 'people_reached', label: 'People reached in outreach', icon: 'megaphone' },
  { key: 'attendance', label: 'Gathered in worship', icon: 'people' },
  { key: 'ocs', label: 'Orvane Communities', icon: 'home' },
  { key: 'campuses', label: 'Embral campuses', icon: 'flame' },
];

export const MILESTONES = {
  launch: { label: 'New community', icon: 'home', color: '#7B1E83' },
  baptism: { label: 'Baptism', icon: 'water', color: '#2E5AAC' },
  graduation: { label: 'Graduation', icon: 'school', color: '#1F8A70' },
  outreach: { label: 'Outreach', icon: 'megaphone', color: '#C0392B' },
  testimony: { label: 'Testimony', icon: 'chatbubble-ellipses', color: '#E0661B' },
  milestone: { label: 'Milestone', icon: 'trophy', color: '#B07600' },
} as const satisfies Record<string, { label: string; icon: IconName; color: string }>;
export type MilestoneKind = keyof typeof MILESTONES;

export const milestoneOf = (kind: string) =>
  Object.hasOwn(MILESTONES, kind) ? MILESTONES[kind as MilestoneKind] : MILESTONES.milestone;

/** A testimony is its person's own: it waits for their yes. */
export const mayShare = ({ kind, consent }: Pick<Milestone, 'kind' | 'consent'>): boolean =>
  kind !== 'testimony' || consent;
