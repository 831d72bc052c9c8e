import type { Who } from './people.ts';
import { place, sticker, type Talk } from './talk.ts';

export interface Group {
  name: string;
  about: string;
  picture?: string;
  days: number;
  /** The first one made the group; `admins` help. */
  people: Who[];
  admins?: Who[];
  /** Who hasn't read the last messages yet, and how many of them. */
  unread?: Partial<Record<Who, number>>;
  membersCanAdd?: boolean;
  talks: Talk[];
}

export const groups: Group[] = [
  {
    name: 'Halvo Voices',
    about: 'The choir. Rehearsal on Saturdays at 3 pm in the small hall. Bring water and your folder.',
    picture: 'choir',
    days: 470,
    people: ['miriam', 'timothy', 'phiona', 'joel', 'ruth', 'stella', 'isaac', 'patience', 'esther'],
    admins: ['joel'],
    unread: { ruth: 3, esther: 5 },
    talks: [
      {
        at: 'thu-3 18:30',
        lines: [
          ['miriam', 'Songs for Sunday: one slow, one fast, one in Luganda, one that Timothy can’t ruin.'],
          ['timothy', 'I feel seen.'],
          ['phiona', 'He came in early ONE time.'],
          ['stella', 'One time each Sunday.'],
        ],
      },
      {
        at: 'sat-2 18:10',
        lines: [
          ['miriam', 'That was the best rehearsal since I can remember. You listened to each other.'],
          ['joel', 'The last chord stayed in the roof. I looked up.'],
          ['isaac', 'I recorded it. I have now heard it six times.'],
        ],
      },
      {
        at: 'sat 18:05',
        lines: [
          ['phiona', 'My throat is finished. What do nurses say?'],
          ['ruth', 'Warm water, honey, a little lemon, and no talking until tomorrow.'],
          ['phiona', 'No TALKING?'],
          ['joel', 'Praise the Lord for nurses.', { answers: 1 }],
        ],
      },
      {
        at: '-1d 15:30',
        lines: [
          [
            'miriam',
            'Altos, this is your line for tomorrow. I hum it so that you don’t get stuck in the words.',
          ],
          ['miriam', '', { voice: 'hum' }],
          ['ruth', 'Thank you! I will practise on my patients.'],
          ['patience', 'Is it on the piano sheet too?'],
          [
            'miriam',
            'It is in the Teaching tab under Audio, the whole tune. You can play it while you cook.',
            { answers: 1 },
          ],
        ],
      },
      {
        at: '-35m',
        lines: [
          ['miriam', 'We meet at Jjajja Florence’s gate in one hour. One. Not “I am on the way”.'],
          ['timothy', 'I am on the way.'],
          ['stella', 'You are sitting next to me, Timothy.', { answers: 1 }],
        ],
      },
    ],
  },
  {
    name: 'Friday Youth',
    about: 'Fridays, 5.30 pm. Games first, questions second, food always.',
    picture: 'campus',
    days: 400,
    people: [
      'samuel',
      'sharon',
      'brian',
      'patience',
      'emmanuel',
      'isaac',
      'timothy',
      'joan',
      'ruth',
      'peter',
    ],
    admins: ['sharon'],
    unread: { samuel: 2, joan: 4 },
    membersCanAdd: true,
    talks: [
      {
        at: 'wed-2 19:00',
        lines: [
          [
            'samuel',
            'Friday’s question: “If God knows everything, why should I pray?” Bring an answer or a better question.',
          ],
          ['brian', 'I have three questions about that question.'],
          ['sharon', 'That is why you are sitting in the front.', { answers: 1 }],
        ],
      },
      {
        at: 'fri 21:30',
        lines: [
          ['peter', '', { picture: 'prayer' }],
          ['patience', 'Thank you for tonight. I came with a heavy week, and I am going home lighter.'],
          ['samuel', 'Thank you for saying it aloud, Patience. Half of the room needed it.', { answers: 1 }],
          ['joan', 'I only came to help with the chairs. I stayed for the questions.'],
          ['emmanuel', 'You stayed for the samosas.', { answers: 1 }],
          ['joan', 'They were also good questions.'],
        ],
      },
      {
        at: '-2d 18:20',
        lines: [
          [
            'sharon',
            'The hike stands in the calendar now: who is in? We leave at seven. In the morning, Brian.',
          ],
          ['brian', 'There is a seven in the morning as well?'],
          ['isaac', 'In.'],
          ['patience', 'In! Can I bring my cousin? She has never been to church, but she loves hills.'],
          ['samuel', 'Psalm 121 begins like that. Bring her.', { answers: 1 }],
          ['peter', 'In. I carry the camera, somebody else carries me.'],
        ],
      },
      {
        at: '-70m',
        lines: [
          [
            'emmanuel',
            'Sharon and I turn 23 next week. She has already chosen my present. It is a book about being on time.',
          ],
          ['sharon', 'Eleven minutes late at birth, and every day since.', { answers: 1 }],
          ['isaac', 'Will there be cake?'],
          ['emmanuel', 'There will be two. We don’t share. We have shared enough.'],
        ],
      },
    ],
  },
  {
    name: 'Tuesday Table',
    about:
      'Bible study, Tuesdays at 7 pm, round the long table at Mwalimu Charles’s house. We are reading Mark.',
    picture: 'bible',
    days: 530,
    people: [
      'charles',
      'agnes',
      'joan',
      'ruth',
      'moses',
      'diana',
      'arthur',
      'esther',
      'samuel',
      'winnie',
      'erisa',
      'wilson',
    ],
    admins: ['esther'],
    unread: { esther: 2, ruth: 1 },
    talks: [
      {
        at: 'tue-2 21:15',
        lines: [
          [
            'charles',
            'Thank you for coming through the rain. We stopped at Mark 4, in the boat, which was fitting.',
          ],
          ['moses', 'I never noticed that there were “other boats with him”. Verse 36. Who were they?'],
          [
            'charles',
            'A good question is better than a quick answer. Let us carry it for a week.',
            { answers: 1 },
          ],
          ['agnes', 'They were saved by a prayer that they had not prayed. I think about that.'],
          ['diana', 'Mama Agnes, that has been in my head all day now.', { answers: 1 }],
        ],
      },
      {
        at: 'tue 21:20',
        lines: [
          [
            'charles',
            'For next week: Mark 5, from verse 21. Read it slowly, and mark every person who is in a hurry.',
          ],
          ['joan', 'Everybody except Jesus.'],
          ['charles', 'Miss Kemigisha, you are spoiling the homework.', { answers: 1 }],
          [
            'winnie',
            'May I come too? I don’t know the Bible very well. I only know where my grandmother kept hers.',
          ],
          ['charles', 'Then you already know where to look. There is a chair for you.', { answers: 1 }],
          [
            'charles',
            place(
              'The long table',
              'Kikoni, the house with the green gate and too many maps',
              0.3338,
              32.5579,
            ),
          ],
        ],
      },
      {
        at: '-1d 16:20',
        lines: [
          ['erisa', 'Who is bringing the groundnuts?'],
          ['wilson', 'I am. Roasted by my own hand. Nobody may say anything.'],
          ['arthur', 'We have said nothing for two years, Mzee.', { answers: 1 }],
        ],
      },
    ],
  },
  {
    name: 'Arthur & Diana 💍',
    about: 'The wedding committee. Small questions here, big questions to Esther, money to Moses.',
    picture: 'flowers',
    days: 75,
    people: [
      'esther',
      'arthur',
      'diana',
      'moses',
      'harriet',
      'winnie',
      'stella',
      'godfrey',
      'peter',
      'joan',
      'ruth',
      'miriam',
    ],
    admins: ['diana'],
    unread: { joan: 1, ruth: 4 },
    talks: [
      {
        at: 'mon-3 19:15',
        lines: [
          [
            'esther',
            'Minutes of the fourth meeting: food, yes. Tents, yes. Budget, Moses is breathing into a paper bag.',
          ],
          ['moses', 'I am calm. I only asked why we need 400 chairs for 250 guests.'],
          [
            'harriet',
            'Because you invited 250, my brother. You did not yet meet the cousins.',
            { answers: 1 },
          ],
        ],
      },
      {
        at: 'sun-2 17:00',
        lines: [
          [
            'stella',
            'Fittings are done. The bridesmaids look like a sunset. The groomsmen look like men who skipped lunch to fit.',
          ],
          ['winnie', 'I would love to make the cake. As my gift, if it isn’t too forward. I am so new here.'],
          ['diana', 'Winnie!! I am crying at my desk. Yes. YES.', { answers: 1 }],
          ['winnie', sticker('thankyou')],
        ],
      },
      {
        at: '-3d 18:50',
        lines: [
          ['godfrey', 'The van is booked, washed and has promised to start.'],
          [
            'miriam',
            'The choir sings when she comes in and when they go out. In between you are on your own, Reverend.',
          ],
          ['peter', 'Family pictures at 1 pm under the mango tree. I need one person with a loud voice.'],
          ['harriet', 'Present.', { answers: 1 }],
        ],
      },
      {
        at: '-95m',
        lines: [
          ['diana', 'Good news: Arthur did the whole dance yesterday without counting aloud.'],
          ['arthur', 'I counted in my heart.'],
          [
            'moses',
            'We are 40,000 shillings UNDER the budget. I have checked it three times. I don’t know what to do with this feeling.',
          ],
          ['harriet', 'More chicken.', { answers: 1 }],
        ],
      },
    ],
  },
];
