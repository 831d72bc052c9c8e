import type { Moment } from './calendar.ts';
import type { Who } from './people.ts';

export interface Event {
  title: string;
  /** None for a gathering that has no date. */
  at?: Moment;
  until?: string;
  place: string;
  area: string;
  note?: string;
  label?: string;
}

const HOUSE = { place: 'Orvane House', area: 'Kikoni, Kampala' };

export const events: Event[] = [
  {
    title: 'Sunday Service',
    at: 'next sun 09:00',
    until: '12:00',
    ...HOUSE,
    note: 'Tea and breakfast from 8:15. Sunday School begins after the second song.',
  },
  { title: 'Midweek Service', at: 'next wed 18:00', until: '19:30', ...HOUSE },
  {
    title: 'Friday Youth',
    at: 'next fri 17:30',
    until: '20:30',
    ...HOUSE,
    note: 'Football first. Bring a friend and an old pair of shoes.',
  },
  {
    title: 'Foundation School',
    at: 'next sat 10:00',
    until: '12:00',
    place: 'Small hall, Orvane House',
    area: 'Kikoni, Kampala',
    note: 'You can begin in any week.',
  },
  {
    title: 'Hike up Kasanje Hill',
    at: 'next sat+1 07:00',
    until: '15:00',
    place: 'Van at the Wandegeya stage',
    area: 'Wandegeya, Kampala',
    note: 'Bring water, a hat and one song. We are back by three.',
  },
  {
    title: 'Health Day with free check-ups',
    at: 'next sat+2 09:00',
    until: '14:00',
    ...HOUSE,
    note: 'Blood pressure, eyes and teeth, for everybody in Kikoni. Nurses and doctors of the church are there.',
  },
  { title: 'Night of Worship', at: 'next fri+3 19:00', until: '22:00', ...HOUSE },
  {
    title: 'Arthur and Diana’s Wedding',
    at: 'next sat+4 11:00',
    until: '17:00',
    ...HOUSE,
    note: 'Everybody is invited. Dancing is voluntary.',
  },
  {
    title: 'Morning Prayer',
    place: 'Prayer room, Orvane House',
    area: 'Kikoni, Kampala',
    label: 'Monday to Friday, 5:30 AM',
  },
];

export const announcements: { by: Who; at: Moment; title: string; text?: string }[] = [
  {
    by: 'esther',
    at: '-140m',
    title: 'Happy 78th birthday, Jjajja Florence!',
    text: 'We sing for her today, at her own gate. Bring your voice. Food is taken care of.',
  },
  {
    by: 'daniel',
    at: '-2d 18:00',
    title: 'The roof: three quarters are there',
    text: 'Thank you! 8,450,000 of 11,000,000 shillings have come in. The work begins as soon as the iron sheets arrive. “Unless the Lord builds the house…” Psalm 127:1',
  },
  {
    by: 'samuel',
    at: '-5d 16:00',
    title: 'Two new Orvane Communities',
    text: 'Sunbird Community in Nakawa and Jacaranda Community in Banda have started. You find all of them under More, Orvane Communities.',
  },
  {
    by: 'esther',
    at: '-9d 11:00',
    title: 'Health Day: we need 20 helpers',
    text: 'You needn’t be a doctor. We need people who smile, carry chairs and write down names. Ask Ruth or Margaret.',
  },
  {
    by: 'rebecca',
    at: '-16d 12:30',
    title: 'School books for 34 children',
    text: 'The women’s ministry collects exercise books, pens and shoes until the end of the month. The box stands beside the door.',
  },
  {
    by: 'miriam',
    at: '-27d 17:00',
    title: 'The choir has room for two basses',
    text: 'You needn’t read music. You need Saturdays and a low voice.',
  },
];

export interface HomeGroup {
  name: string;
  place: string;
  meets: string;
  about: string;
  leader: Who;
  assistant?: Who;
  area: string;
  people: Who[];
  board: [by: Who, at: Moment, text: string][];
}

export const homeGroups: HomeGroup[] = [
  {
    name: 'Kikoni Community',
    place: 'Acacia Court Hostel, common room',
    area: 'Kikoni',
    meets: 'Wednesdays, 8 pm',
    about: 'Students, nurses, a baker and a retired teacher. Tea comes first.',
    leader: 'samuel',
    assistant: 'timothy',
    people: ['samuel', 'ruth', 'winnie', 'timothy', 'brian', 'charles', 'lydia'],
    board: [
      [
        'samuel',
        'wed-2 21:30',
        'Thank you for tonight! Nobody wanted to go home, so I switched off the light.',
      ],
      ['brian', 'wed-2 21:50', 'I left my calculator. Or my calculator left me.'],
      ['ruth', 'wed 17:15', 'I am bringing g-nut sauce tonight. Who brings something to put it on?'],
      ['winnie', 'wed 17:40', 'Two trays of rolls, still warm.'],
      ['timothy', '-1d 15:10', 'I found the calculator. It was in the sugar.'],
      ['samuel', '-65m', 'Next time we read Psalm 121. Ruth, would you start?'],
    ],
  },
  {
    name: 'Wandegeya Community',
    place: 'Palmview Hostel, room 14',
    area: 'Wandegeya',
    meets: 'Thursdays, 7.30 pm',
    about: 'Above the market. You hear the tomatoes being sold while we pray.',
    leader: 'patience',
    people: ['patience', 'joan', 'teopista', 'phiona', 'stella'],
    board: [
      ['patience', 'thu 18:00', 'Room 14 tonight, and the stairs are wet. Come slowly.'],
      [
        'joan',
        'thu 21:40',
        'Thank you for the welcome. I was nervous, then somebody gave me a baby to hold.',
      ],
      ['stella', '-1d 12:00', 'Does anybody need a hem done before Sunday?'],
    ],
  },
  {
    name: 'Baraka Community',
    place: 'Baraka Hall, ground floor',
    area: 'Makerere Hill',
    meets: 'Fridays, 9 pm',
    about: 'After football. We don’t smell good, but we sing well.',
    leader: 'emmanuel',
    people: ['emmanuel', 'isaac', 'peter', 'joel', 'godfrey'],
    board: [['emmanuel', 'fri-2 22:30', 'Nineteen people tonight. Next week we meet in the dining hall.']],
  },
  {
    name: 'Sunbird Community',
    place: 'Sunbird House, roof terrace',
    area: 'Nakawa',
    meets: 'Tuesdays, 7 pm',
    about: 'New! For everybody who works late and thinks early.',
    leader: 'arthur',
    assistant: 'diana',
    people: ['arthur', 'diana', 'moses'],
    board: [['arthur', '-5d 17:00', 'First evening: five people, nine chairs, much hope.']],
  },
  {
    name: 'Jacaranda Community',
    place: 'Jacaranda Hostel, garden',
    area: 'Banda',
    meets: 'Mondays, 6.30 pm',
    about: 'New! Under the tree, and under the roof when it rains.',
    leader: 'sharon',
    people: ['sharon', 'miriam'],
    board: [],
  },
];

export const homeGroupId = (name: string): string =>
  `5eed0001-0000-4000-8000-${String(homeGroups.findIndex((group) => group.name === name)).padStart(12, '0')}`;

/** Who serves in the coming weeks. */
export const duties: [team: string, day: Moment, who: Who, role?: string, swap?: true][] = [
  ['worship', 'next sun', 'miriam', 'Lead vocals'],
  ['worship', 'next sun', 'joel', 'Guitar'],
  ['worship', 'next sun', 'ruth', 'Alto'],
  ['worship', 'next sun', 'timothy', 'Tenor'],
  ['sound', 'next sun', 'isaac', 'Mixing desk'],
  ['media', 'next sun', 'peter', 'Camera 1'],
  ['media', 'next sun', 'brian', 'Screens', true],
  ['ushering', 'next sun', 'emmanuel', 'Main door'],
  ['ushering', 'next sun', 'joan', 'Upper door'],
  ['welfare', 'next sun', 'harriet', 'Kitchen'],
  ['welfare', 'next sun', 'winnie', 'Breakfast'],
  ['protocol', 'next sun', 'esther', 'Receiving Reverend Ocan'],
  ['prayer', 'next wed', 'agnes'],
  ['prayer', 'next wed', 'erisa'],
  ['prayer', 'next wed', 'samuel', 'Leading'],
  ['evangelism', 'next sat+1', 'samuel', 'Nakawa hostels'],
  ['evangelism', 'next sat+1', 'patience', 'Nakawa hostels'],
  ['worship', 'next sun+1', 'joel', 'Leading'],
  ['worship', 'next sun+1', 'phiona', 'Soprano'],
  ['sound', 'next sun+1', 'isaac', 'Mixing desk'],
  ['media', 'next sun+1', 'peter', 'Camera 1'],
  ['followup', 'next sun+1', 'ruth', 'Welcome table'],
  ['followup', 'next sun+1', 'joan', 'Welcome table'],
  ['decor', 'next sat+2', 'teopista', 'Flowers'],
  ['decor', 'next sat+2', 'stella'],
  ['welfare', 'next sat+2', 'ruth', 'Health Day, blood pressure'],
  ['welfare', 'next sat+2', 'margaret', 'Health Day, mothers and babies'],
  ['worship', 'next sun+2', 'miriam', 'Lead vocals'],
  ['ushering', 'next sun+2', 'godfrey', 'Main door', true],
  ['creative', 'next sun+3', 'sharon', 'Sunday School plays Jonah'],
  ['creative', 'next sun+3', 'joan', 'The whale'],
];

export const teachings: {
  kind: 'audio' | 'podcast' | 'notes' | 'book';
  title: string;
  by: string;
  about: string;
  file: string;
  seconds?: number;
  at: Moment;
}[] = [
  {
    kind: 'notes',
    title: 'The one that was missing',
    by: 'Pastor Daniel Lubwama',
    about: 'Luke 15:1-7. Why the shepherd counts, and what he does when the number is wrong.',
    file: 'notes/sheep.webp',
    at: 'sun 13:30',
  },
  {
    kind: 'notes',
    title: 'Waiting at the window',
    by: 'Pastor Daniel Lubwama',
    about: 'Isaiah 40:27-31. On tired people, and on the strength that is given, not found.',
    file: 'notes/window.webp',
    at: 'sun-22 13:30',
  },
  {
    kind: 'audio',
    title: 'Amazing Grace: the tune to learn at home',
    by: 'Miriam Kirabo',
    about: 'One verse, played slowly. Sing along while you cook.',
    file: 'sounds/tune.ogg',
    seconds: 35,
    at: '-1d 15:00',
  },
  {
    kind: 'audio',
    title: 'Three questions for a hard page',
    by: 'Teacher Amina',
    about: 'A simple way to read the Bible while your tea gets cool. Mark 4:35-41.',
    file: 'sounds/three-questions.m4a',
    seconds: 90,
    at: 'sun-15 14:00',
  },
  {
    kind: 'audio',
    title: 'When the lights go out',
    by: 'Teacher Amina',
    about: 'What a power cut can teach us about a prayer in the dark. Psalm 139:11-12.',
    file: 'sounds/when-the-lights-go-out.m4a',
    seconds: 91,
    at: 'sun-8 14:00',
  },
  {
    kind: 'podcast',
    title: 'The boy who dug up his mango',
    by: 'Elder Joseph',
    about: 'A seed that was loved a little too much, and who looks after the underneath. Mark 4:26-29.',
    file: 'sounds/the-boy-and-the-mango.m4a',
    seconds: 94,
    at: 'sun-22 17:00',
  },
  {
    kind: 'book',
    title: 'Two evenings with Luke and Isaiah',
    by: 'Pastor Daniel Lubwama',
    about: 'A guide for home groups: what to read, what to ask, and where to stop talking.',
    file: 'notes/home-groups.pdf',
    at: 'sun-22 18:00',
  },
];

export const meetings: { by: Who; at: Moment; title: string; about: string; invited?: Who[] }[] = [
  {
    by: 'erisa',
    at: '+1d 05:30',
    title: 'Morning prayer by phone',
    about: 'For those who can’t come to the prayer room. Cameras may stay off, it is half past five.',
  },
  {
    by: 'esther',
    at: '+3d 19:00',
    title: 'Health Day: planning',
    about: 'Who stands where, and who brings the long tables.',
    invited: ['ruth', 'margaret', 'samuel', 'joan', 'harriet'],
  },
  {
    by: 'gideon',
    at: '+5d 20:00',
    title: 'Questions to a retired pastor',
    about: 'Everything that you wanted to ask and found too small for a Sunday.',
  },
];

export const personalEvents: { by: Who; at: Moment; title: string; place: string; about: string }[] = [
  {
    by: 'sharon',
    at: '+7d 18:00',
    title: 'The twins turn 23',
    place: 'Jacaranda Hostel, garden',
    about: 'Two cakes, one speech. Emmanuel’s starts eleven minutes later.',
  },
  {
    by: 'winnie',
    at: '+4d 16:00',
    title: 'Winnie’s Oven opens its door',
    place: 'Kikoni, next to the blue pharmacy',
    about: 'Free mandazi for the first forty, and for everybody who looks hungry.',
  },
  {
    by: 'lydia',
    at: 'next sun+1 14:00',
    title: 'Thanksgiving for baby Ezra',
    place: 'Our home, Ntinda',
    about: 'He will sleep through it. You are welcome all the same.',
  },
];

/** Who has not checked in at a service for so many weeks. */
export const away: Partial<Record<Who, number>> = { lydia: 5, gideon: 4 };

export const problems: { by: Who; at: Moment; area: string; text: string; reply?: string }[] = [
  {
    by: 'florence',
    at: '-2d 08:50',
    area: 'Something else',
    text: 'It speaks French',
    reply: 'Dear Jjajja, that was your phone and not the app. Ruth is on her way.',
  },
  {
    by: 'brian',
    at: '-190m',
    area: 'Bible',
    text: 'When I turn the phone while a chapter is open, I land two verses higher. I read them twice now, which may be good for me.',
  },
];
