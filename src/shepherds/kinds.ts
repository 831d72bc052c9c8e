import type { TwinIcon } from '#/core/Icon';

interface KindLook {
  label: string;
  /** Over a group of them. */
  many: string;
  /** On chips and tabs. */
  short: string;
  icon: TwinIcon;
  tint: string;
}

/** Kinds of ministry unit, in the order of every list that groups by them. */
export const KINDS = {
  oc: { label: 'Orvane Community', many: 'Orvane Communities', short: 'OCs', icon: 'home', tint: '#7B1E83' },
  embral: {
    label: 'Embral Campus',
    many: 'Embral Campuses',
    short: 'Embral',
    icon: 'flame',
    tint: '#E0661B',
  },
  service: {
    label: 'Church Service',
    many: 'Church Services',
    short: 'Services',
    icon: 'business',
    tint: '#2E5AAC',
  },
  foundation: {
    label: 'Foundation School',
    many: 'Foundation Schools',
    short: 'Foundation',
    icon: 'school',
    tint: '#1F8A70',
  },
  outreach: {
    label: 'Evangelism & Outreach',
    many: 'Evangelism & Outreach',
    short: 'Outreach',
    icon: 'megaphone',
    tint: '#C0392B',
  },
  worship: {
    label: 'Worship & Creative',
    many: 'Worship & Creative',
    short: 'Worship',
    icon: 'musical-notes',
    tint: '#B07600',
  },
  department: {
    label: 'Department',
    many: 'Departments',
    short: 'Departments',
    icon: 'people',
    tint: '#5B6170',
  },
} satisfies Record<string, KindLook>;

export type Kind = keyof typeof KINDS;
export const KIND_ORDER = Object.keys(KINDS) as Kind[];

export const isKind = (key: string): key is Kind => Object.hasOwn(KINDS, key);
/** Of a kind that this version doesn't know, the look of a home group. */
export const kindOf = (key: string): KindLook => KINDS[isKind(key) ? key : 'oc'];

/** What a report of each kind can be about; the first is the usual one. */
export const ACTIVITY: Record<Kind, Record<string, string>> = {
  oc: {
    meeting: 'OC meeting',
    outreach: 'Outreach',
    discipleship: 'Discipleship session',
    follow_up: 'Follow-up visits',
  },
  embral: {
    meeting: 'Fellowship meeting',
    campus_outreach: 'Campus outreach',
    bible_study: 'Bible study',
    discipleship: 'Discipleship session',
  },
  service: {
    sunday: 'Sunday service',
    midweek: 'Midweek service',
    prayer: 'Prayer service',
    special: 'Special event',
    conference: 'Conference',
  },
  foundation: { class: 'Class', lesson: 'Lesson', assessment: 'Assessment', graduation: 'Graduation' },
  outreach: { outreach: 'Outreach', follow_up: 'Follow-up' },
  worship: {
    rehearsal: 'Rehearsal',
    service: 'Service ministry',
    training: 'Training',
    maintenance: 'Equipment maintenance',
  },
  department: {
    activity: 'Activity',
    team_meeting: 'Team meeting',
    training: 'Training',
    monthly: 'Monthly report',
  },
};

export const activitiesOf = (kind: string): Record<string, string> =>
  isKind(kind) ? ACTIVITY[kind] : { meeting: 'Meeting' };

export const activityLabel = (kind: string, type: string | null | undefined): string =>
  (isKind(kind) && type && ACTIVITY[kind][type]) || type?.replaceAll('_', ' ') || 'meeting';
