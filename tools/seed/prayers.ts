import type { Moment } from './calendar.ts';
import type { Who } from './people.ts';

export interface Prayer {
  by: Who;
  at: Moment;
  text: string;
  anonymous?: true;
  prayed: Who[];
  /** Pinned on the board, as this kind of paper, in one of its 21 places. */
  note?: ['prayer' | 'praise' | 'hope' | 'pink', place: number];
  answered?: [at: Moment, testimony?: string];
}

export const prayers: Prayer[] = [
  {
    by: 'patience',
    at: '-110m',
    text: 'Statistics on Friday. I have studied, and I still feel empty. Please pray for a clear head and a quiet heart.',
    prayed: ['agnes', 'ruth', 'samuel', 'timothy', 'joan'],
  },
  {
    by: 'wilson',
    at: '-1d 08:20',
    text: 'My eldest and I have not spoken since the funeral. I will telephone him on Sunday. Pray that I listen first.',
    prayed: ['erisa', 'charles', 'daniel', 'margaret', 'florence', 'gideon'],
    note: ['pink', 9],
  },
  {
    by: 'brian',
    at: '-1d 12:45',
    text: 'For my roommate. He says that he doesn’t believe in anything, and then he asks me questions until two in the morning.',
    prayed: ['samuel', 'emmanuel', 'patience', 'gideon'],
    note: ['prayer', 3],
  },
  {
    by: 'lydia',
    at: '-2d 11:00',
    text: 'For every mother who is awake at three in the morning and thinks that she is the only one. You aren’t.',
    prayed: ['margaret', 'ruth', 'rebecca', 'phiona', 'sharon'],
    note: ['hope', 4],
  },
  {
    by: 'godfrey',
    at: '-3d 07:30',
    text: 'I drive to Gulu with eleven people on Saturday. Pray for the road, the tyres and my temper.',
    prayed: ['harriet', 'esther', 'gideon', 'moses'],
    note: ['prayer', 13],
  },
  {
    by: 'diana',
    at: '-4d 19:15',
    text: 'A family may lose its land next week because of one missing paper. Pray that we find it, and that I find the right words in court.',
    prayed: ['arthur', 'charles', 'agnes', 'joan', 'moses', 'esther'],
    note: ['prayer', 8],
  },
  {
    by: 'emmanuel',
    at: '-5d 21:10',
    text: 'For the ones who come to football and leave before the prayer. Lord, let them stay five minutes longer one day.',
    prayed: ['samuel', 'sharon', 'brian', 'peter'],
    note: ['hope', 16],
  },
  {
    by: 'teopista',
    at: '-6d 06:10',
    text: 'The market will be rebuilt, and we don’t know who gets a place again. 40 women, 40 kitchens. Pray with us.',
    prayed: ['florence', 'harriet', 'rebecca', 'wilson', 'joan', 'ruth', 'stella'],
    note: ['prayer', 11],
  },
  {
    by: 'timothy',
    at: '-8d 20:30',
    text: 'I wanted to give up my course. I haven’t told anybody. Please pray.',
    anonymous: true,
    prayed: ['agnes', 'erisa', 'ruth', 'daniel', 'miriam', 'margaret'],
  },
  {
    by: 'winnie',
    at: '-9d 15:00',
    text: 'I asked for one friend in this city. Please stop sending people, I am running out of flour 😄',
    prayed: ['joan', 'ruth', 'florence', 'harriet', 'esther'],
    note: ['praise', 10],
  },
  {
    by: 'joel',
    at: '-12d 18:40',
    text: 'My father is learning to walk again after his stroke. He says that he will dance at Easter. Let him.',
    prayed: ['miriam', 'timothy', 'phiona', 'isaac', 'agnes', 'ruth'],
    note: ['pink', 5],
  },
  {
    by: 'joan',
    at: '-15d 19:05',
    text: '61 children. One of them comes without breakfast. I don’t know which one yet. Give me good eyes.',
    prayed: ['harriet', 'ruth', 'sharon', 'florence', 'charles'],
    note: ['prayer', 2],
    answered: [
      '-9d 17:00',
      'I found out that it was four of them. Harriet now cooks porridge for the whole class on Mondays, and the parents have taken over Wednesdays and Fridays.',
    ],
  },
  {
    by: 'moses',
    at: '-20d 09:00',
    text: 'The church roof before the rains. I am an accountant, I don’t ask for miracles. I ask for iron sheets.',
    prayed: ['daniel', 'wilson', 'esther', 'erisa', 'godfrey'],
    note: ['prayer', 12],
  },
  {
    by: 'ruth',
    at: 'sat-9 20:40',
    text: 'My midwifery exam is on Monday. I am afraid of the page before I turn it over.',
    prayed: ['joan', 'agnes', 'florence', 'miriam', 'lydia', 'daniel', 'margaret', 'esther'],
    answered: [
      'thu-4 19:00',
      'I passed, with distinction! Question 3 was the one that Joan had asked me every Thursday. God uses red pens.',
    ],
  },
  {
    by: 'phiona',
    at: '-40d 13:30',
    text: 'My sister’s boys have been with me since their mother went abroad to work. Pray for her, and that they laugh enough.',
    prayed: ['rebecca', 'stella', 'sharon', 'teopista'],
    note: ['pink', 17],
  },
  {
    by: 'ruth',
    at: 'wed-18 22:00',
    text: 'My mother has her hip operation on Friday. She is not afraid. I am.',
    prayed: ['joan', 'agnes', 'margaret', 'teopista', 'godfrey', 'esther', 'daniel', 'rebecca', 'florence'],
    note: ['pink', 1],
    answered: [
      'sun-16 15:00',
      'She walks! First six steps, then the corridor, and last Sunday to her own church with a stick and a new dress.',
    ],
  },
  {
    by: 'arthur',
    at: '-50d 21:00',
    text: 'For everybody who is alone and tired of being asked about it. I was, for a long time. You are whole already.',
    prayed: ['diana', 'stella', 'peter', 'isaac'],
    note: ['hope', 14],
  },
  {
    by: 'charles',
    at: '-33d 16:00',
    text: 'A former pupil came to see me. He remembered one sentence from 1994. Thank you, Lord, for letting me know which one.',
    prayed: ['joan', 'agnes', 'wilson', 'gideon', 'erisa'],
    note: ['praise', 6],
  },
];

/** Requests that only the leaders read. */
export const privatePrayers: {
  /** The member who asks; none for one who keeps their name private. */
  by?: Who;
  /** Somebody without an account. */
  guest?: { name: string; phone: string };
  at: Moment;
  text: string;
  prayedBy?: Who;
}[] = [
  {
    guest: { name: 'Annet', phone: '0700 000 417' },
    at: '-50m',
    text: 'I pass your gate on my way to work and hear you sing. My mother has her operation on Monday.',
  },
  {
    at: '-200m',
    text: 'I have not slept well since I lost my job. I haven’t told my wife. Please pray for courage.',
  },
  {
    by: 'stella',
    at: '-2d 09:30',
    text: 'My landlord wants the shop back at the end of the month. I need a new room for two sewing machines.',
    prayedBy: 'daniel',
  },
  {
    by: 'isaac',
    at: '-6d 20:15',
    text: 'My twin brother is ill at home in Lira. I would like somebody to pray with me in person.',
    prayedBy: 'samuel',
  },
];
