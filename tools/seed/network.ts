import type { Moment } from './calendar.ts';
import type { Who } from './people.ts';

export const staff: Partial<Record<Who, { role: string; title?: string; ministry?: string; under?: Who }>> = {
  daniel: { role: 'senior_pastor', title: 'Senior Pastor' },
  esther: { role: 'administrator', title: 'Church Administrator', under: 'daniel' },
  rebecca: { role: 'director', title: 'Director', ministry: 'Women’s Ministry', under: 'daniel' },
  samuel: { role: 'oc_coordinator', title: 'Communities Coordinator', under: 'daniel' },
  sharon: { role: 'embral_coordinator', title: 'Campus Coordinator', under: 'daniel' },
  miriam: { role: 'department_head', ministry: 'Worship', under: 'daniel' },
  charles: { role: 'department_head', ministry: 'Foundation School', under: 'daniel' },
  harriet: { role: 'department_head', ministry: 'Hospitality', under: 'esther' },
  moses: { role: 'finance', title: 'Finance', under: 'esther' },
  patience: { role: 'oc_shepherd', under: 'samuel' },
  emmanuel: { role: 'oc_shepherd', under: 'samuel' },
  arthur: { role: 'oc_shepherd', under: 'samuel' },
  diana: { role: 'assistant', under: 'arthur' },
  timothy: { role: 'campus_shepherd', under: 'sharon' },
};

export interface Unit {
  /** A home group of the same name belongs to it. */
  name: string;
  kind: 'oc' | 'embral' | 'service' | 'foundation' | 'outreach' | 'worship' | 'department';
  area: string;
  venue: string;
  meets: string;
  /** A PIN that is asked for before a report of the unit can be written. */
  pin?: string;
  leader: Who;
  assistant?: Who;
  supervisor?: Who;
  launched?: Moment;
  weekday: string;
  hours: [from: string, to: string];
  activity: string;
  /** How many weeks have a report. */
  weeks: number;
  /** A usual week. The figures rise and fall a little round these from report to report. */
  figures: Record<string, number>;
  /** What happened in one week only, by weeks ago. */
  once?: Record<number, Record<string, number>>;
  words?: Record<string, string>;
  notes?: Record<string, string>;
  /** The newest report has not been approved yet. */
  newest?: 'submitted' | 'returned';
  people?: [name: string, category: string, status: string][];
}

export const units: Unit[] = [
  {
    name: 'Kikoni Community',
    kind: 'oc',
    area: 'Kikoni',
    venue: 'Acacia Court Hostel, common room',
    meets: 'Wednesdays, 8 pm',
    leader: 'samuel',
    assistant: 'timothy',
    supervisor: 'daniel',
    launched: '-900d',
    weekday: 'wed',
    hours: ['20:00', '21:30'],
    activity: 'meeting',
    weeks: 10,
    figures: {
      attendance: 12,
      men: 5,
      women: 7,
      first_time: 1,
      people_reached: 14,
      souls: 1,
      followups: 3,
      volunteers: 4,
    },
    once: { 1: { new_ocs: 2, new_oc_people: 8 }, 5: { baptisms: 4 } },
    words: { location: 'Acacia Court Hostel' },
    notes: {
      testimonies:
        'Winnie told how she was alone for two months, and how nine people asked for her name on one Sunday.',
      targets: 'Visit the third floor, and buy a second kettle.',
    },
    people: [
      ['Allan Mwesigwa', 'student', 'active'],
      ['Barbra Nalubega', 'student', 'active'],
      ['Collins Otim', 'first_time', 'new'],
      ['Dorcas Nakimuli', 'member', 'integrated'],
      ['Edgar Tusiime', 'student', 'active'],
      ['Fiona Apio', 'convert', 'active'],
      ['Grace Mbabazi', 'member', 'active'],
      ['Henry Sserwadda', 'returning', 'needs_follow_up'],
      ['Irene Chelangat', 'student', 'active'],
      ['Jonah Bwambale', 'convert', 'active'],
      ['Kevin Nsereko', 'member', 'active'],
      ['Linda Auma', 'student', 'integrated'],
      ['Mark Kisembo', 'member', 'active'],
      ['Norah Namayanja', 'first_time', 'new'],
    ],
  },
  {
    name: 'Wandegeya Community',
    kind: 'oc',
    area: 'Wandegeya',
    venue: 'Palmview Hostel, room 14',
    meets: 'Thursdays, 7.30 pm',
    pin: '2468',
    leader: 'patience',
    supervisor: 'samuel',
    launched: '-420d',
    weekday: 'thu',
    hours: ['19:30', '21:00'],
    activity: 'meeting',
    weeks: 9,
    figures: {
      attendance: 8,
      men: 2,
      women: 6,
      first_time: 1,
      people_reached: 9,
      followups: 2,
      volunteers: 2,
    },
    words: { location: 'Palmview Hostel' },
    notes: { care_needs: 'One of our mothers in the market may lose her place. We eat with her on Monday.' },
    newest: 'submitted',
    people: [
      ['Olivia Nakabugo', 'member', 'active'],
      ['Prossy Adong', 'member', 'active'],
      ['Queen Ayebare', 'student', 'active'],
      ['Robinah Nankya', 'convert', 'needs_follow_up'],
      ['Shamim Birungi', 'first_time', 'new'],
      ['Trevor Okurut', 'student', 'active'],
      ['Unity Komuhangi', 'member', 'integrated'],
      ['Vincent Ssali', 'member', 'active'],
      ['Zipporah Nekesa', 'student', 'active'],
    ],
  },
  {
    name: 'Baraka Community',
    kind: 'oc',
    area: 'Makerere Hill',
    venue: 'Baraka Hall, ground floor',
    meets: 'Fridays, 9 pm',
    leader: 'emmanuel',
    supervisor: 'samuel',
    launched: '-210d',
    weekday: 'fri',
    hours: ['21:00', '22:15'],
    activity: 'meeting',
    weeks: 8,
    figures: {
      attendance: 16,
      men: 14,
      women: 2,
      first_time: 3,
      people_reached: 30,
      souls: 1,
      recommitments: 1,
      volunteers: 3,
    },
    once: { 5: { baptisms: 3 } },
    words: { location: 'Baraka Hall' },
    notes: {
      challenges: 'The room is too small. One brother sat in the wardrobe.',
      targets: 'Start a second group.',
    },
    newest: 'submitted',
  },
  {
    name: 'Sunbird Community',
    kind: 'oc',
    area: 'Nakawa',
    venue: 'Sunbird House, roof terrace',
    meets: 'Tuesdays, 7 pm',
    leader: 'arthur',
    assistant: 'diana',
    supervisor: 'samuel',
    launched: '-12d',
    weekday: 'tue',
    hours: ['19:00', '20:30'],
    activity: 'meeting',
    weeks: 1,
    figures: { attendance: 5, men: 2, women: 3, first_time: 2, new_ocs: 1 },
    notes: { achievements: 'Our first evening!' },
    newest: 'returned',
  },
  {
    name: 'Jacaranda Community',
    kind: 'oc',
    area: 'Banda',
    venue: 'Jacaranda Hostel, garden',
    meets: 'Mondays, 6.30 pm',
    leader: 'sharon',
    supervisor: 'samuel',
    launched: '-6d',
    weekday: 'mon',
    hours: ['18:30', '20:00'],
    activity: 'meeting',
    weeks: 0,
    figures: {},
  },
  {
    name: 'Hilltop Campus Fellowship',
    kind: 'embral',
    area: 'Makerere Hill',
    venue: 'Lecture room 4',
    meets: 'Tuesdays, 5 pm',
    leader: 'timothy',
    supervisor: 'sharon',
    launched: '-700d',
    weekday: 'tue',
    hours: ['17:00', '18:30'],
    activity: 'meeting',
    weeks: 9,
    figures: {
      attendance: 41,
      men: 18,
      women: 23,
      students: 38,
      first_time: 5,
      people_reached: 60,
      souls: 2,
      volunteers: 7,
    },
    words: { location: 'Lecture room 4' },
  },
  {
    name: 'Sunday Service',
    kind: 'service',
    area: 'Kikoni',
    venue: 'Orvane House',
    meets: 'Sundays, 9 am',
    leader: 'esther',
    assistant: 'moses',
    supervisor: 'daniel',
    launched: '-1460d',
    weekday: 'sun',
    hours: ['09:00', '12:00'],
    activity: 'sunday',
    weeks: 12,
    figures: {
      attendance: 236,
      men: 88,
      women: 111,
      children: 37,
      first_time: 9,
      returning: 6,
      volunteers: 34,
      souls: 3,
      prayer_requests: 12,
      oc_interest: 5,
    },
    words: {
      service_name: 'Sunday Service',
      venue: 'Orvane House',
      worship_leader: 'Miriam Kirabo',
      minister: 'Daniel Lubwama',
    },
  },
  {
    name: 'Halvo Voices',
    kind: 'worship',
    area: 'Kikoni',
    venue: 'Small hall, Orvane House',
    meets: 'Saturdays, 3 pm',
    leader: 'miriam',
    assistant: 'joel',
    supervisor: 'daniel',
    weekday: 'sat',
    hours: ['15:00', '17:30'],
    activity: 'rehearsal',
    weeks: 6,
    figures: { attendance: 14, registered: 17, absent: 3, vocalists: 10, guitarists: 2 },
    words: { worship_leader: 'Miriam Kirabo', preparation: 'Ready' },
  },
  {
    name: 'Foundation School',
    kind: 'foundation',
    area: 'Kikoni',
    venue: 'Small hall, Orvane House',
    meets: 'Saturdays, 10 am',
    leader: 'charles',
    supervisor: 'daniel',
    weekday: 'sat',
    hours: ['10:00', '12:00'],
    activity: 'class',
    weeks: 6,
    figures: { attendance: 11, enrolled: 13, absent: 2, foundation_done: 1 },
    words: { class_level: 'First steps', facilitator: 'Charles Ssebunya' },
  },
  {
    name: 'Saturday Outreach',
    kind: 'outreach',
    area: 'Kampala',
    venue: 'Leaves from Orvane House',
    meets: 'Every second Saturday',
    leader: 'samuel',
    assistant: 'patience',
    supervisor: 'daniel',
    weekday: 'sat',
    hours: ['14:00', '17:00'],
    activity: 'outreach',
    weeks: 3,
    figures: { people_reached: 46, volunteers: 12, gospel: 30, souls: 4, contacts: 15 },
    words: { outreach_name: 'Seven hostels', outreach_type: 'Door-to-door', area: 'Kikoni' },
  },
  {
    name: 'Hospitality',
    kind: 'department',
    area: 'Kikoni',
    venue: 'Kitchen, Orvane House',
    meets: 'Saturdays, 4 pm',
    leader: 'harriet',
    supervisor: 'esther',
    weekday: 'sat',
    hours: ['16:00', '17:00'],
    activity: 'team_meeting',
    weeks: 2,
    figures: { volunteers: 11, registered: 15, attendance: 9 },
    notes: { needs: 'One big saucepan. Not blue: those don’t come back.' },
  },
];

export const care: { person: string; by: Who; at: Moment; kind: string; note: string; due?: Moment }[] = [
  {
    person: 'Henry Sserwadda',
    by: 'samuel',
    at: '-4d 17:00',
    kind: 'call',
    note: 'He has a new job with night shifts. Would like to come on Sundays.',
  },
  {
    person: 'Henry Sserwadda',
    by: 'samuel',
    at: '-4d 17:05',
    kind: 'visit',
    note: 'Bring him the notes of the last two Wednesdays.',
    due: '+2d',
  },
  {
    person: 'Norah Namayanja',
    by: 'samuel',
    at: '-3d 12:00',
    kind: 'message',
    note: 'Thank her for coming, and invite her to Foundation School.',
    due: '+1d',
  },
  {
    person: 'Robinah Nankya',
    by: 'patience',
    at: '-6d 18:00',
    kind: 'prayer',
    note: 'Prayed for her exams. She cried a little and laughed a lot.',
  },
];

export const milestones: {
  by: Who;
  at: Moment;
  kind: string;
  title: string;
  text: string;
  figure?: number;
  pending?: true;
}[] = [
  {
    by: 'samuel',
    at: '-12d',
    kind: 'launch',
    title: 'Sunbird Community has begun',
    text: 'A new home group on a roof in Nakawa, sent out by Kikoni Community.',
  },
  {
    by: 'charles',
    at: 'sun-6',
    kind: 'baptism',
    title: 'Seven baptisms in one morning',
    text: 'The water was cold and the singing was warm.',
    figure: 7,
  },
  {
    by: 'ruth',
    at: 'sun-4',
    kind: 'testimony',
    title: '“God uses red pens”',
    text: 'Ruth passed her diploma with distinction and thanked the friend who had asked her 140 questions.',
  },
  {
    by: 'emmanuel',
    at: '-1d',
    kind: 'milestone',
    title: 'Nineteen people in a room for twelve',
    text: 'Baraka Community is ready to become two.',
    figure: 19,
    pending: true,
  },
];
