import type { Moment } from './calendar.ts';
import type { Who } from './people.ts';
import { sticker } from './talk.ts';

export type Reaction = 'heart' | 'amen' | 'pray' | 'fire' | 'praise';

export interface Post {
  by: Who;
  at: Moment;
  caption: string;
  /** A film from supabase/seed/clips, shown in the feed; or a picture, for the author's own page. */
  clip?: string;
  picture?: string;
  views: number;
  likes: Partial<Record<Reaction, Who[]>>;
  saved?: Who[];
  /** An answer belongs to the comment `answers` places before it. */
  comments?: [who: Who, text: string, more?: { answers?: number; hearts?: Who[] }][];
}

export const posts: Post[] = [
  {
    by: 'peter',
    at: '-95m',
    clip: 'sunrise',
    caption: 'Six in the morning from the church roof. I came to fix an aerial and forgot why. #morning',
    views: 41,
    likes: {
      heart: ['ruth', 'joan', 'esther', 'stella'],
      amen: ['erisa', 'agnes', 'daniel'],
      praise: ['gideon'],
    },
    saved: ['ruth', 'charles'],
    comments: [
      ['erisa', 'This is what I see every day. Come more often.', { hearts: ['peter', 'ruth', 'joan'] }],
      ['peter', 'Every DAY, Mzee? At six?', { answers: 1 }],
      [
        'erisa',
        'At five. You missed the best part.',
        { answers: 2, hearts: ['peter', 'samuel', 'esther', 'brian'] },
      ],
      ['isaac', 'And the aerial?'],
    ],
  },
  {
    by: 'miriam',
    at: 'sat 19:10',
    clip: 'choir',
    caption: 'Seven seconds from today’s rehearsal. Nobody moved when it ended. @timothy.m came in on time!',
    views: 128,
    likes: {
      heart: ['phiona', 'stella', 'ruth', 'rebecca', 'winnie', 'margaret'],
      fire: ['joel', 'isaac', 'brian', 'emmanuel'],
      praise: ['daniel', 'wilson', 'agnes'],
    },
    saved: ['joel', 'timothy', 'ruth'],
    comments: [
      ['timothy', 'Please frame this caption.', { hearts: ['miriam', 'phiona', 'stella'] }],
      ['florence', 'Beautiful my children'],
      ['phiona', 'I have goosebumps, and I was THERE.', { hearts: ['miriam'] }],
      ['winnie', sticker('glory')],
    ],
  },
  {
    by: 'emmanuel',
    at: 'fri 21:15',
    clip: 'football',
    caption: 'Friday team. Faith, hope and a ball with one patch. Come and play, no boots needed.',
    views: 96,
    likes: { fire: ['brian', 'samuel', 'isaac', 'peter', 'patience'], heart: ['sharon', 'harriet'] },
    comments: [
      ['sharon', 'Who is the one in the drain?'],
      [
        'brian',
        'We don’t talk about the drain.',
        { answers: 1, hearts: ['emmanuel', 'sharon', 'patience', 'samuel'] },
      ],
      ['samuel', 'Good game! See you next Friday, and bring the boys from the second floor.'],
    ],
  },
  {
    by: 'joan',
    at: 'sun-6 17:30',
    clip: 'baptism',
    caption: 'Today. I have no words, and I am a teacher. Isaiah 43:19 has some.',
    views: 214,
    likes: {
      amen: ['daniel', 'samuel', 'charles', 'erisa', 'gideon', 'wilson'],
      heart: ['ruth', 'florence', 'sharon', 'esther', 'rebecca', 'agnes', 'lydia', 'diana'],
      praise: ['miriam', 'harriet', 'margaret'],
    },
    saved: ['ruth', 'sharon'],
    comments: [
      ['ruth', 'My friend. My sister. 🤍', { hearts: ['joan', 'florence', 'esther'] }],
      [
        'florence',
        'I sang one verse more, that one was from your mother',
        { hearts: ['joan', 'ruth', 'rebecca', 'daniel', 'sharon', 'diana'] },
      ],
      ['joan', 'I know, Jjajja. I heard it.', { answers: 1, hearts: ['florence', 'ruth'] }],
      ['daniel', 'Welcome, Joan. The water was cold and the joy was not.'],
    ],
  },
  {
    by: 'harriet',
    at: '-9d 13:40',
    clip: 'meal',
    caption: 'Lunch for 180. The secret ingredient is eleven people who peel. Next time you peel too 😉',
    views: 87,
    likes: {
      heart: ['winnie', 'teopista', 'rebecca', 'godfrey'],
      fire: ['brian', 'timothy', 'emmanuel'],
      amen: ['florence'],
    },
    saved: ['winnie'],
    comments: [
      ['brian', 'I would peel. I have never been asked.'],
      [
        'harriet',
        'Sunday. Seven o’clock. You have been asked.',
        { answers: 1, hearts: ['winnie', 'emmanuel', 'patience', 'joan'] },
      ],
      ['godfrey', 'The sauce!! The sauce!!'],
    ],
  },
  {
    by: 'samuel',
    at: '-13d 19:20',
    clip: 'campus',
    caption:
      'Seven hostels, one evening, 46 conversations and 12 chapatis. Thank you to everyone who walked along.',
    views: 73,
    likes: {
      pray: ['agnes', 'erisa', 'charles'],
      heart: ['patience', 'joan', 'esther'],
      fire: ['emmanuel', 'brian'],
    },
    comments: [
      [
        'patience',
        'Second hostel, third floor. That was my door. Thank you for knocking.',
        { hearts: ['samuel', 'emmanuel', 'joan', 'ruth'] },
      ],
    ],
  },
  {
    by: 'ruth',
    at: 'thu-4 20:10',
    picture: 'flowers',
    caption: 'From ward 3, because I passed. They had collected the money in a bedpan. A clean one.',
    views: 52,
    likes: { heart: ['joan', 'lydia', 'florence', 'margaret', 'miriam'], praise: ['daniel'] },
    comments: [['margaret', 'Welcome to the sisterhood of tired feet.', { hearts: ['ruth', 'lydia'] }]],
  },
  {
    by: 'daniel',
    at: '-17d 07:00',
    picture: 'bible',
    caption: 'My father’s Bible. He underlined with a ruler. I underline on the bus.',
    views: 140,
    likes: { amen: ['wilson', 'charles', 'samuel', 'erisa'], heart: ['rebecca', 'esther', 'ruth', 'joan'] },
    comments: [['charles', 'A ruler! A man after my own heart.', { hearts: ['daniel', 'joan'] }]],
  },
  {
    by: 'esther',
    at: '-24d 16:30',
    picture: 'church',
    caption: 'Twelve years ago this was a car wash. There are days when I still smell the soap.',
    views: 118,
    likes: { heart: ['rebecca', 'godfrey', 'teopista', 'florence', 'samuel'], praise: ['daniel', 'gideon'] },
  },
  {
    by: 'ruth',
    at: '-55m',
    clip: 'good-that-you-are-here',
    caption: 'For you, before the day starts asking for things. Pass it on to one person. #goodmorning',
    views: 64,
    likes: {
      heart: ['joan', 'lydia', 'margaret', 'florence', 'esther', 'miriam'],
      amen: ['erisa', 'samuel'],
    },
    saved: ['joan', 'patience'],
    comments: [
      ['joan', 'I needed this at 6.40 with chalk in my hair.', { hearts: ['ruth', 'sharon', 'patience'] }],
      ['brian', 'It is 11. Does it still count?'],
      ['ruth', 'It counts until you have slept.', { answers: 1, hearts: ['brian', 'timothy', 'joan'] }],
    ],
  },
  {
    by: 'winnie',
    at: '-4d 06:40',
    clip: 'new-every-morning',
    caption: 'Lamentations 3:22-23, from somebody who bakes at four. Yesterday’s rolls are for the ducks.',
    views: 103,
    likes: {
      heart: ['harriet', 'teopista', 'godfrey', 'ruth'],
      amen: ['erisa', 'daniel', 'agnes', 'charles'],
      fire: ['brian'],
    },
    saved: ['ruth', 'esther'],
    comments: [['harriet', 'Now I am hungry in two ways.', { hearts: ['winnie', 'brian', 'godfrey'] }]],
  },
  {
    by: 'daniel',
    at: '-3d 20:15',
    clip: 'she-prayed-for-me',
    caption: 'True story. I have bought a watch. #sundayschool',
    views: 241,
    likes: {
      heart: ['rebecca', 'sharon', 'florence', 'esther', 'joan', 'godfrey', 'lydia'],
      praise: ['wilson', 'charles', 'gideon'],
      fire: ['emmanuel', 'brian', 'timothy'],
    },
    saved: ['sharon', 'gideon'],
    comments: [
      [
        'sharon',
        'She told the whole class that it worked.',
        { hearts: ['daniel', 'rebecca', 'joan', 'esther'] },
      ],
      [
        'rebecca',
        'I had been praying the same, only quietly.',
        { hearts: ['daniel', 'florence', 'harriet'] },
      ],
      ['gideon', 'In Gulu they simply start the song.'],
    ],
  },
  {
    by: 'wilson',
    at: '-6d 18:20',
    clip: 'the-mangoes-are-ripe',
    caption: 'Two years of silence, four words. Whom will you write to? #family',
    views: 187,
    likes: {
      amen: ['erisa', 'daniel', 'agnes', 'samuel'],
      heart: ['ruth', 'florence', 'margaret', 'miriam', 'teopista'],
    },
    saved: ['samuel', 'moses', 'ruth'],
    comments: [
      [
        'moses',
        'I have written to my brother just now. He asked which mangoes.',
        { hearts: ['wilson', 'ruth'] },
      ],
      ['wilson', 'Then buy some, my son.', { answers: 1, hearts: ['moses', 'agnes', 'charles', 'florence'] }],
    ],
  },
  {
    by: 'rebecca',
    at: 'sat 17:05',
    clip: 'come-on-sunday',
    caption: 'Nine o’clock, Orvane House, Kikoni. Half past nine is also a time. #sunday',
    views: 156,
    likes: {
      heart: ['lydia', 'winnie', 'esther', 'stella', 'phiona'],
      amen: ['godfrey', 'samuel', 'agnes'],
    },
    comments: [
      ['lydia', 'The noisy baby accepts.', { hearts: ['rebecca', 'margaret', 'esther', 'ruth'] }],
      ['godfrey', 'The van leaves at 8:15. The van does not know half past nine.'],
    ],
  },
  {
    by: 'erisa',
    at: '-2d 21:30',
    clip: 'let-it-be-you',
    caption: 'Psalm 121:4. Good night. The sheep are counted.',
    views: 134,
    likes: {
      amen: ['samuel', 'daniel', 'charles', 'agnes', 'wilson'],
      pray: ['ruth', 'patience'],
      heart: ['florence', 'lydia'],
    },
    saved: ['lydia', 'patience', 'timothy'],
    comments: [
      [
        'lydia',
        'Can you send this to Ezra, please. He is seven weeks old and has questions.',
        { hearts: ['erisa', 'ruth', 'margaret'] },
      ],
    ],
  },
  {
    by: 'charles',
    at: '-7d 16:10',
    clip: 'i-will-wait',
    caption: 'Homework. It takes ten seconds and I shall know whether you have done it. #thankyou',
    views: 92,
    likes: { heart: ['joan', 'phiona', 'ruth'], praise: ['timothy', 'gideon'], amen: ['wilson'] },
    comments: [
      [
        'timothy',
        'Done, Mwalimu. She answered with a voice note of four minutes.',
        { hearts: ['charles', 'joan'] },
      ],
    ],
  },
  {
    by: 'agnes',
    at: '-8d 19:45',
    clip: 'come-when-you-are-tired',
    caption: 'Put it down for a moment. Matthew 11:28',
    views: 118,
    likes: {
      pray: ['erisa', 'patience', 'samuel'],
      heart: ['ruth', 'joan', 'harriet', 'winnie'],
      amen: ['daniel'],
    },
    saved: ['joan', 'winnie'],
  },
  {
    by: 'wilson',
    at: '-10d 12:30',
    clip: 'patience',
    caption: 'Forty-one years today. She chose the bench. She chooses most things. #married',
    views: 203,
    likes: {
      heart: ['diana', 'arthur', 'rebecca', 'florence', 'esther', 'stella'],
      praise: ['daniel', 'gideon', 'charles'],
    },
    saved: ['arthur', 'diana'],
    comments: [
      ['arthur', 'Taking notes.', { hearts: ['diana', 'wilson'] }],
      ['diana', 'Good.', { answers: 1, hearts: ['arthur', 'rebecca', 'joan', 'ruth', 'wilson'] }],
    ],
  },
  {
    by: 'patience',
    at: '-11d 18:00',
    clip: 'two-heavy-bags',
    caption: 'The job said no. The road home said something else. @joan.k was the one with the bags.',
    views: 81,
    likes: { heart: ['joan', 'ruth', 'sharon', 'stella'], fire: ['emmanuel', 'samuel'] },
    comments: [
      ['joan', 'They were pineapples. She still asked for a second bag.', { hearts: ['patience', 'ruth'] }],
    ],
  },
  {
    by: 'harriet',
    at: '-12d 20:20',
    clip: 'everyone-in-the-house',
    caption: 'Matthew 5:15. I know who it was, and there is a spoon missing too. #lamp',
    views: 97,
    likes: { heart: ['winnie', 'rebecca', 'godfrey'], amen: ['charles', 'agnes'], fire: ['brian'] },
    comments: [
      ['brian', 'I can explain the spoon.', { hearts: ['harriet', 'emmanuel', 'timothy', 'patience'] }],
    ],
  },
  {
    by: 'samuel',
    at: '-1d 08:10',
    clip: 'a-slow-bus',
    caption: 'Filmed between Wandegeya and Wandegeya. What made you smile today? #slowbus',
    views: 76,
    likes: { heart: ['patience', 'joan', 'emmanuel', 'esther'], praise: ['godfrey'], amen: ['timothy'] },
    saved: ['emmanuel'],
    comments: [
      ['godfrey', 'My van would have been there already.', { hearts: ['samuel', 'brian', 'timothy'] }],
      ['phiona', 'My nephews sang in the bath. All verses. #slowbus'],
    ],
  },
];

export interface Story {
  by: Who;
  at: Moment;
  words: string;
  /** One of the five colours for words alone. */
  colour?: 0 | 1 | 2 | 3 | 4;
  picture?: string;
  clip?: string;
  /** Fifteen seconds of the recorded tune, from this one on. */
  tuneFrom?: number;
  seen: Who[];
}

export const stories: Story[] = [
  {
    by: 'rebecca',
    at: '-130m',
    colour: 0,
    words: '78 years young today. Happy birthday, Jjajja Florence! 💜',
    seen: ['esther', 'joan', 'samuel', 'harriet'],
  },
  {
    by: 'daniel',
    at: '-320m',
    colour: 1,
    words: 'His mercies are new every morning. Also on mornings without coffee.\n\nLamentations 3:22-23',
    seen: ['ruth', 'esther', 'erisa'],
  },
  {
    by: 'harriet',
    at: '-75m',
    picture: 'meal',
    words: 'The big pot is on. You are invited, yes, you.',
    seen: ['brian', 'winnie'],
  },
  {
    by: 'ruth',
    at: '-240m',
    colour: 3,
    words: 'Off the night shift. Three babies, one sunrise. God is good.',
    seen: ['joan', 'lydia', 'florence', 'miriam', 'esther'],
  },
  {
    by: 'ruth',
    at: '-235m',
    picture: 'sunrise',
    words: 'This one.',
    seen: ['joan', 'lydia', 'florence', 'miriam'],
  },
  {
    by: 'joel',
    at: '-410m',
    colour: 4,
    words: 'New strings on the old guitar. It forgave me.',
    tuneFrom: 5,
    seen: ['miriam', 'timothy', 'isaac', 'samuel'],
  },
  {
    by: 'samuel',
    at: '-520m',
    picture: 'campus',
    words: 'Kikoni Community: tea from seven, questions until nine.',
    seen: ['emmanuel', 'patience', 'joan', 'ruth', 'esther'],
  },
  {
    by: 'miriam',
    at: '-200m',
    clip: 'choir',
    words: 'Ninety minutes of rehearsal, seven good seconds.',
    seen: ['timothy', 'phiona'],
  },
  {
    by: 'joan',
    at: '-60m',
    colour: 2,
    words: 'From P4: “Teacher, when God rested on the seventh day, who was on duty?”',
    seen: ['sharon', 'samuel'],
  },
];

/** Who follows whom beyond their own conversation partners. */
export const follows: Partial<Record<Who, Who[]>> = {
  esther: ['daniel', 'rebecca', 'samuel', 'ruth', 'peter', 'miriam', 'harriet', 'florence', 'joan'],
  samuel: ['daniel', 'esther', 'emmanuel', 'patience', 'brian', 'ruth', 'joan', 'peter', 'gideon'],
  ruth: ['joan', 'miriam', 'lydia', 'florence', 'daniel', 'peter', 'esther', 'winnie', 'harriet'],
  joan: ['ruth', 'sharon', 'samuel', 'charles', 'florence', 'winnie', 'miriam', 'peter'],
  daniel: ['rebecca', 'samuel', 'esther', 'miriam', 'gideon'],
  rebecca: ['daniel', 'florence', 'harriet', 'ruth', 'winnie'],
  miriam: ['joel', 'timothy', 'phiona', 'ruth', 'daniel'],
  florence: ['ruth', 'joan', 'brian', 'rebecca', 'daniel', 'miriam'],
  brian: ['emmanuel', 'samuel', 'peter', 'patience', 'sharon'],
  patience: ['samuel', 'joan', 'ruth', 'sharon', 'miriam'],
  emmanuel: ['sharon', 'brian', 'samuel', 'peter', 'joel'],
  sharon: ['emmanuel', 'joan', 'ruth', 'rebecca'],
  peter: ['daniel', 'miriam', 'samuel', 'stella'],
  winnie: ['joan', 'ruth', 'esther', 'florence', 'harriet'],
  lydia: ['ruth', 'margaret', 'rebecca'],
  timothy: ['miriam', 'joel', 'ruth', 'daniel'],
  charles: ['joan', 'daniel', 'gideon'],
  diana: ['arthur', 'joan', 'ruth', 'stella'],
  arthur: ['diana', 'joel', 'daniel'],
  harriet: ['winnie', 'rebecca', 'ruth', 'joan'],
};

/** The feed's own private messages. A number in place of words shares that post of the list above. */
export const feedMessages: {
  at: Moment;
  unread?: number;
  lines: [from: Who, to: Who, text: string | number][];
}[] = [
  {
    at: '-9d 15:05',
    lines: [
      ['joan', 'ruth', 4],
      ['joan', 'ruth', 'We are peeling on Sunday. I have said yes for both of us.'],
      ['ruth', 'joan', 'You have WHAT?'],
      ['ruth', 'joan', sticker('lol')],
    ],
  },
  {
    at: '-85m',
    unread: 2,
    lines: [
      ['peter', 'ruth', 'May I use your “Three babies, one sunrise” for the Sunday film?'],
      ['peter', 'ruth', 0],
    ],
  },
  {
    at: '-1d 15:10',
    unread: 1,
    lines: [
      ['esther', 'samuel', 5],
      ['esther', 'samuel', '46 conversations?! May I quote that in the yearly report?'],
    ],
  },
  {
    at: '-2d 14:25',
    unread: 1,
    lines: [
      ['peter', 'esther', 'I need the oldest picture of the car wash that you have. For the anniversary.'],
      ['esther', 'peter', 'It is in the green folder, under “Miracles, other”.'],
      ['peter', 'esther', 'You have a folder for that 😄'],
    ],
  },
  {
    at: '-3d 16:05',
    unread: 1,
    lines: [
      ['sharon', 'joan', 'Your baptism film has 200 views. Somebody in Kisumu watched it four times.'],
      ['joan', 'sharon', 'That must be Winnie’s aunt!'],
      ['sharon', 'joan', 'She wants to know if we have a church there as well.'],
    ],
  },
];
