import type { Tables } from '#/core/database';
import { findable } from '#/core/format';
import type { IconName } from '#/core/Icon';
import { Spoken } from '#/platform/errors';

export type PersonRow = Tables['sc_people']['Row'];
/** A person with how often they came. */
export type Person = PersonRow & { came: number };
export type Care = Tables['sc_care']['Row'];

/** Who somebody is. */
export const CATEGORY = {
  member: 'Member',
  first_time: 'First-time guest',
  returning: 'Returning guest',
  convert: 'New convert',
  student: 'Student',
  leader: 'Leader',
} as const;

/** Where somebody stands in follow-up. The second colour is for dark cards. */
export const PSTATUS = {
  new: { label: 'New', color: '#2E5AAC', light: '#8DB4F5' },
  needs_follow_up: { label: 'Needs follow-up', color: '#C0392B', light: '#FF8A80' },
  active: { label: 'Active', color: '#1F8A4C', light: '#6FD39B' },
  integrated: { label: 'Integrated', color: '#7B1E83', light: '#E6A3EE' },
  inactive: { label: 'Not attending', color: '#74707C', light: '#C9C2D2' },
  moved: { label: 'Moved away', color: '#74707C', light: '#C9C2D2' },
} as const;

/** The standings to choose from. */
export const STATUSES = Object.entries(PSTATUS).map(([key, { label }]) => ({ key, label }));

export const categoryOf = (key: string): string => (CATEGORY as Record<string, string>)[key] ?? '';
export const statusOf = (key: string) =>
  Object.hasOwn(PSTATUS, key) ? PSTATUS[key as keyof typeof PSTATUS] : PSTATUS.active;

export interface Group {
  key: 'follow' | 'guests' | 'converts' | 'members' | 'all';
  label: string;
  statuses?: readonly string[];
  categories?: readonly string[];
}

/** What the list of people can be narrowed to; it begins with the first. */
export const GROUPS: readonly Group[] = [
  { key: 'follow', label: 'Needs follow-up', statuses: ['new', 'needs_follow_up'] },
  { key: 'guests', label: 'Guests', categories: ['first_time', 'returning'] },
  { key: 'converts', label: 'Converts', categories: ['convert'] },
  { key: 'members', label: 'Members', categories: ['member', 'student', 'leader'] },
  { key: 'all', label: 'Everyone' },
];
export const groupOf = (key: Group['key']): Group => GROUPS.find((group) => group.key === key)!;

type Standing = { status: string; category: string };

export const isIn = ({ statuses, categories }: Group, { status, category }: Standing): boolean =>
  (statuses?.includes(status) ?? true) && (categories?.includes(category) ?? true);

export interface Counted extends Standing {
  people: number;
}
export const countIn = (counts: readonly Counted[], key: Group['key']): number =>
  counts.reduce((sum, each) => sum + (isIn(groupOf(key), each) ? each.people : 0), 0);

export interface Wanted {
  group: Group['key'];
  /** A unit, or all. */
  unit: string | null;
  search: string;
}

export function fits(person: PersonRow, { group, unit, search }: Wanted): boolean {
  const text = findable(search.trim());
  return (
    isIn(groupOf(group), person) &&
    (unit === null || person.unit_id === unit) &&
    (findable(person.full_name).includes(text) || (person.phone ?? '').includes(text))
  );
}

/** What the editor holds and stores. */
export type PersonDraft = Pick<
  PersonRow,
  | 'unit_id'
  | 'full_name'
  | 'phone'
  | 'gender'
  | 'category'
  | 'status'
  | 'consent'
  | 'note'
  | 'baptized'
  | 'foundation_done'
>;

export const newPerson = (unit: string): PersonDraft => ({
  unit_id: unit,
  full_name: '',
  phone: null,
  gender: null,
  category: 'first_time',
  status: 'new',
  consent: false,
  note: null,
  baptized: false,
  foundation_done: false,
});

/** The row to store; nothing else of a person is ever sent. */
export const rowOf = (draft: PersonDraft): PersonDraft => ({
  unit_id: draft.unit_id,
  full_name: draft.full_name.trim(),
  phone: draft.phone?.trim() || null,
  gender: draft.gender,
  category: draft.category,
  status: draft.status,
  consent: draft.consent,
  note: draft.note?.trim() || null,
  baptized: draft.baptized,
  foundation_done: draft.foundation_done,
});

/** Why a person can't be stored yet. No number is kept without a yes to it. */
export function faultOf({ full_name, phone, consent }: PersonDraft): string | null {
  if (full_name.trim().length < 2) return 'Write the person’s name.';
  if (phone?.trim() && !consent)
    return 'Ask the person first: tick that they agreed to their number being kept, or remove the number.';
  return null;
}

/** Somebody else has written into the note since the editor was opened. */
export class OtherNote extends Spoken {
  constructor(readonly note: string) {
    super(
      'Somebody else has written into the note, too. Yours now stands under theirs: look, then save again.',
    );
  }
}

export interface Similar {
  full_name: string;
  unit_name: string;
  same_phone: boolean;
}
export const alreadyHere = (found: readonly Similar[]): string =>
  `Already registered: ${found
    .map(
      ({ full_name, unit_name, same_phone }) =>
        `${full_name} (${unit_name}${same_phone ? ', same phone' : ''})`,
    )
    .join('; ')}. If this is a different person, tap Add again.`;

/** The number that a chat link takes: with the country's code, without a plus. */
export function chatNumber(phone: string, countryCode: string): string {
  const number = phone.replace(/\s/g, '');
  return number.startsWith('0') ? countryCode + number.slice(1) : number.replace('+', '');
}

/** What is done for somebody. */
export const CARE_KIND = {
  call: { label: 'Phone call', icon: 'call' },
  message: { label: 'Message', icon: 'chatbubble' },
  visit: { label: 'Visit', icon: 'walk' },
  prayer: { label: 'Prayer', icon: 'hand-left' },
  practical: { label: 'Practical help', icon: 'gift' },
  referral: { label: 'Referral', icon: 'arrow-redo' },
  counselling: { label: 'Counselling', icon: 'lock-closed' },
  safeguarding: { label: 'Safeguarding', icon: 'shield' },
  other: { label: 'Other', icon: 'ellipsis-horizontal' },
} as const satisfies Record<string, { label: string; icon: IconName }>;
export type CareKind = keyof typeof CARE_KIND;

export const careOf = (kind: string) =>
  Object.hasOwn(CARE_KIND, kind) ? CARE_KIND[kind as CareKind] : CARE_KIND.other;
/** Only senior leadership and the author ever read these; the database sees to it. */
export const isConfidential = (kind: CareKind): boolean => kind === 'counselling' || kind === 'safeguarding';
