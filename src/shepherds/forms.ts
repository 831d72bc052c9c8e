import type { IconName } from '#/core/Icon';
import { fmt, num } from '#/shepherds/format';
import type { Kind } from '#/shepherds/kinds';
import { isKind } from '#/shepherds/kinds';

interface Base {
  /** The same figure in every kind of report, whatever its label: totals add up across them. */
  key: string;
  label: string;
}
/** A whole number from 0 to `MOST`. */
export interface CountField extends Base {
  type: 'n';
  req?: true;
}
export type Field =
  | CountField
  /** A line of text. */
  | (Base & { type: 't' })
  /** One of several texts. */
  | (Base & { type: 'c'; options: string[] })
  /** Text over several lines, kept apart from the figures. */
  | (Base & { type: 'note' });

export interface FormPage {
  title: string;
  icon: IconName;
  fields: Field[];
}

export const MOST = 1_000_000;

const n = (key: string, label: string): Field => ({ key, label, type: 'n' });
const needed = (key: string, label: string): Field => ({ key, label, type: 'n', req: true });
const t = (key: string, label: string): Field => ({ key, label, type: 't' });
const c = (key: string, label: string, ...options: string[]): Field => ({ key, label, type: 'c', options });
const note = (key: string, label: string): Field => ({ key, label, type: 'note' });
const page = (title: string, icon: IconName, ...fields: Field[]): FormPage => ({ title, icon, fields });

const assessment = (title: string) =>
  page(
    title,
    'clipboard',
    note('testimonies', 'Testimonies'),
    note('achievements', 'Achievements'),
    note('challenges', 'Challenges'),
    note('care_needs', 'Members needing care'),
    note('support', 'Support requests'),
    note('targets', 'Targets for next time'),
    note('next_meeting', 'Next meeting date & plan'),
  );

/** The pages of each kind's report. */
export const FORMS: Record<Kind, FormPage[]> = {
  oc: [
    page(
      'The meeting',
      'home',
      t('location', 'Meeting location'),
      t('reporter', 'Reporting person (if not you)'),
    ),
    page(
      'Attendance',
      'people',
      needed('attendance', 'Total attendance'),
      n('men', 'Men'),
      n('women', 'Women'),
      n('children', 'Children'),
      n('members', 'Members'),
      n('first_time', 'First-time guests'),
      n('returning', 'Returning guests'),
      n('absent', 'Members absent'),
      n('contacted', 'Absent members contacted'),
      n('integrated', 'New members integrated'),
    ),
    page(
      'Evangelism',
      'megaphone',
      n('people_reached', 'People reached'),
      n('gospel', 'Gospel presentations'),
      n('souls', 'Souls won'),
      n('recommitments', 'Recommitments'),
      n('contacts', 'Follow-up contacts collected'),
      n('followups', 'Follow-up visits'),
      n('door_to_door', 'Door-to-door outreaches'),
      n('outreach_leaders', 'Outreach leaders'),
    ),
    page(
      'Discipleship',
      'school',
      n('foundation', 'Foundation School participants'),
      t('foundation_names', 'Names of participants'),
      t('facilitator', 'Facilitator'),
      n('foundation_done', 'Completed Foundation School'),
      n('baptisms', 'Baptisms completed'),
      n('baptism_candidates', 'Baptism candidates'),
      n('discipleship', 'Receiving personal discipleship'),
    ),
    page(
      'Leadership & multiplication',
      'git-branch',
      n('active_shepherds', 'Active shepherds'),
      n('assistant_shepherds', 'Assistant shepherds'),
      n('leaders_training', 'Leaders in training'),
      n('new_ocs', 'New OCs launched'),
      note('launch_details', 'New OC names, locations and shepherds'),
      n('new_oc_people', 'People in the newly launched OCs'),
    ),
    page(
      'Other',
      'albums',
      n('volunteers', 'Volunteers serving'),
      n('prayer_meetings', 'Prayer meetings'),
      n('care_referrals', 'Pastoral care referrals'),
      n('prayer_requests', 'Prayer requests'),
    ),
    assessment('Assessment'),
  ],
  embral: [
    page(
      'The fellowship',
      'flame',
      t('location', 'Meeting venue'),
      t('reporter', 'Reporting person (if not you)'),
    ),
    page(
      'Attendance',
      'people',
      needed('attendance', 'Total attendance'),
      n('men', 'Male'),
      n('women', 'Female'),
      n('students', 'Students'),
      n('non_students', 'Non-students'),
      n('first_time', 'First-time guests'),
      n('returning', 'Returning guests'),
      n('integrated', 'New members'),
      n('student_leaders', 'Active student leaders'),
    ),
    page(
      'Evangelism',
      'megaphone',
      n('souls', 'Souls won'),
      n('people_reached', 'Students reached'),
      n('door_to_door', 'Door-to-door outreaches'),
      n('hostel_outreach', 'Hostel outreaches'),
      n('classroom_outreach', 'Classroom outreaches (where permitted)'),
      n('personal_evangelism', 'Personal evangelism'),
      n('outreach_leaders', 'Outreach leaders'),
      n('contacts', 'Contacts collected'),
      n('followups', 'Follow-up completed'),
      n('online_reach', 'Online reach'),
    ),
    page(
      'Discipleship',
      'school',
      n('foundation', 'Foundation School attendance'),
      t('facilitator', 'Facilitator'),
      n('foundation_done', 'Completed Foundation School'),
      n('baptisms', 'Baptisms'),
      n('discipleship_groups', 'Discipleship groups'),
      n('leaders_trained', 'New leaders trained'),
      n('new_ocs', 'New campus groups started'),
    ),
    page(
      'Campus activities',
      'calendar',
      n('worship_gatherings', 'Worship gatherings'),
      n('prayer_meetings', 'Prayer meetings'),
      n('bible_studies', 'Bible studies'),
      n('evangelistic_events', 'Evangelistic events'),
      n('volunteers', 'Volunteers'),
    ),
    assessment('Coordinator’s assessment'),
  ],
  service: [
    page(
      'The service',
      'business',
      t('service_name', 'Service name'),
      t('venue', 'Venue'),
      t('reporter', 'Reporting person (if not you)'),
    ),
    page(
      'Ministers & leadership',
      'mic',
      t('conducted_by', 'Conducted the service'),
      t('opening_prayer', 'Opening prayer'),
      t('worship_leader', 'Worship leader'),
      t('praise_leader', 'Praise leader'),
      t('minister', 'Ministered the Word'),
      t('sermon_title', 'Sermon title'),
      t('intercession', 'Led intercession'),
      t('offering_leader', 'Led the offering'),
      t('altar_ministry', 'Altar ministry'),
      t('announcements', 'Announcements'),
    ),
    page(
      'Attendance',
      'people',
      needed('attendance', 'Total attendance'),
      n('men', 'Men'),
      n('women', 'Women'),
      n('children', 'Children'),
      n('members', 'Members'),
      n('first_time', 'First-time guests'),
      n('returning', 'Returning guests'),
      n('visiting_ministers', 'Visiting ministers'),
      n('volunteers', 'Total volunteers serving'),
      n('checked_in', 'Checked in on the app'),
    ),
    page(
      'Spiritual impact',
      'heart',
      n('souls', 'Souls won'),
      n('recommitments', 'Recommitments'),
      n('altar', 'Altar responses'),
      n('prayer_requests', 'People requesting prayer'),
      n('baptism_requests', 'Baptism requests'),
      n('oc_interest', 'Interested in an OC'),
      n('foundation', 'Referred to Foundation School'),
    ),
    page(
      'Departments serving',
      'people-circle',
      n('d_ushers', 'Ushers'),
      n('d_worship', 'Worship team'),
      n('d_band', 'Band'),
      n('d_media', 'Media'),
      n('d_sound', 'Sound & technical'),
      n('d_protocol', 'Protocol'),
      n('d_hospitality', 'Hospitality'),
      n('d_security', 'Security'),
      n('d_children', 'Children’s ministry'),
    ),
    page(
      'Operations',
      'construct',
      note('technical_issues', 'Technical issues or interruptions'),
      note('visitor_feedback', 'Visitor experience and feedback'),
    ),
  ],
  foundation: [
    page(
      'Session',
      'school',
      t('class_level', 'Class and level'),
      n('session_no', 'Session / lesson number'),
      t('facilitator', 'Facilitator'),
    ),
    page(
      'Students',
      'people',
      n('enrolled', 'Enrolled students'),
      needed('attendance', 'Present'),
      n('absent', 'Absent'),
      n('new_students', 'New students'),
      n('assessed', 'Assessments completed'),
      n('foundation_done', 'Completed the course'),
      n('graduated', 'Graduated'),
      n('baptism_candidates', 'Recommended for baptism'),
      n('integrated', 'Joined an OC'),
    ),
    page(
      'Notes',
      'clipboard',
      note('achievements', 'How the session went'),
      note('care_needs', 'Students needing support'),
      note('support', 'Support required'),
    ),
  ],
  outreach: [
    page(
      'The outreach',
      'megaphone',
      t('outreach_name', 'Outreach name'),
      c('outreach_type', 'Type', 'Door-to-door', 'Street', 'Campus', 'Personal', 'Community', 'Crusade'),
      t('area', 'Location'),
      t('leader', 'Leader'),
      n('team', 'Team members'),
      n('volunteers', 'Volunteers'),
    ),
    page(
      'Outcomes',
      'stats-chart',
      n('households', 'Households visited'),
      needed('people_reached', 'People reached'),
      n('gospel', 'Gospel presentations'),
      n('souls', 'Souls won'),
      n('contacts', 'Follow-up contacts collected'),
      n('followups', 'Follow-up visits completed'),
      n('integrated', 'Integrated into an OC or Embral'),
    ),
    page(
      'Notes',
      'clipboard',
      note('testimonies', 'Testimonies'),
      note('challenges', 'Challenges'),
      note('next_plan', 'Next outreach plan and date'),
    ),
  ],
  worship: [
    page(
      'Rehearsal',
      'musical-notes',
      t('worship_leader', 'Worship leader'),
      t('venue', 'Venue'),
      note('songs', 'Songs rehearsed'),
    ),
    page(
      'Who was there',
      'people',
      needed('attendance', 'Total present'),
      n('registered', 'Registered members'),
      n('absent', 'Absent'),
      n('excused', 'Excused'),
      n('vocalists', 'Vocalists'),
      n('drummers', 'Drummers'),
      n('keyboardists', 'Keyboardists'),
      n('guitarists', 'Guitarists'),
      n('bassists', 'Bassists'),
      n('other_instrumentalists', 'Other instrumentalists'),
      n('media_sound', 'Media & sound team'),
      n('new_members', 'New members'),
    ),
    page(
      'Readiness & equipment',
      'construct',
      c('preparation', 'Preparation', 'Ready', 'Almost ready', 'Needs more work'),
      note('equipment', 'Equipment challenges and maintenance'),
      note('assessment', 'Rehearsal assessment'),
      note('services_covered', 'Services and events supported'),
    ),
  ],
  department: [
    page(
      'Volunteers',
      'people',
      n('registered', 'Registered volunteers'),
      needed('volunteers', 'Active volunteers'),
      n('serving', 'Number serving'),
      n('attendance', 'Team meeting attendance'),
      n('trainings', 'Training sessions'),
      n('recruits', 'New volunteers'),
      n('leaving', 'No longer active'),
    ),
    page(
      'Notes',
      'clipboard',
      note('needs', 'Equipment and resource needs'),
      note('achievements', 'Achievements'),
      note('challenges', 'Challenges'),
      note('objectives', 'Next month’s objectives'),
    ),
  ],
};

/** The pages of a kind that this version doesn't know are a home group's. */
export const formOf = (kind: string | undefined): FormPage[] => FORMS[kind && isKind(kind) ? kind : 'oc'];

/** What was counted and what was written, by field. */
export type Figures = Record<string, number | string>;
export type Notes = Record<string, string>;

/** The filled fields of a page, as they are read. */
export const filledFields = ({ fields }: FormPage, figures: Figures, notes: Notes) =>
  fields.flatMap((field) => {
    const value = (field.type === 'note' ? notes : figures)[field.key];
    if (value === undefined || value === null || value === '') return [];
    return [{ ...field, value: field.type === 'n' ? fmt(value) : String(value) }];
  });

/** The labels of required fields that nobody has filled in. */
export const missingFields = (pages: FormPage[], figures: Figures): string[] =>
  pages.flatMap(({ fields }) =>
    fields.flatMap((field) =>
      field.type === 'n' && field.req && (figures[field.key] ?? '') === '' ? [field.label] : [],
    ),
  );

/** Asked of whoever sends a report again. */
export const WHAT_CORRECTED = 'Say briefly what you corrected.';

/** What is collected at a service, in whole shillings. */
export const FINANCE = {
  tithes: 'Tithes',
  offerings: 'Offerings',
  special: 'Special offerings',
  missions: 'Missions',
  designated: 'Designated giving',
} as const;
export type FinanceLine = keyof typeof FINANCE;
export const FINANCE_LINES = Object.keys(FINANCE) as FinanceLine[];

export const collectionSum = (collection: Partial<Record<FinanceLine, unknown>>): number =>
  FINANCE_LINES.reduce((sum, line) => sum + num(collection[line]), 0);

/** The headline figures, in their order. */
export const METRICS = [
  { key: 'attendance', label: 'Attendance', icon: 'people' },
  { key: 'souls', label: 'Souls won', icon: 'heart' },
  { key: 'first_time', label: 'First-time guests', icon: 'person-add' },
  { key: 'baptisms', label: 'Baptisms', icon: 'water' },
  { key: 'foundation_done', label: 'Foundation graduates', icon: 'school' },
  { key: 'volunteers', label: 'Volunteers serving', icon: 'hand-left' },
] as const satisfies { key: string; label: string; icon: IconName }[];

export const STATUS = {
  draft: { label: 'Draft', color: '#8A8394', bg: 'rgba(138,131,148,0.14)', icon: 'create-outline' },
  submitted: {
    label: 'Awaiting approval',
    color: '#B07600',
    bg: 'rgba(249,178,51,0.18)',
    icon: 'time-outline',
  },
  approved: { label: 'Approved', color: '#1F8A4C', bg: 'rgba(31,138,76,0.14)', icon: 'checkmark-circle' },
  returned: { label: 'Returned', color: '#C0392B', bg: 'rgba(192,57,43,0.12)', icon: 'arrow-undo' },
} as const satisfies Record<string, { label: string; color: string; bg: string; icon: IconName }>;
export type Status = keyof typeof STATUS;
