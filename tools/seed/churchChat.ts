import { place, sticker, type Talk } from './talk.ts';

/** The one room in which the whole church talks, with the last days in it. */
export const churchChat: Talk[] = [
  {
    at: 'sun-2 13:15',
    lines: [
      [
        'esther',
        'Good afternoon, family. For everyone who is new: Sunday service starts at 9:00 at Orvane House, Kikoni. Midweek service is on Wednesday at 6 pm, youth on Friday at 5.30 pm. The office opens from Tuesday to Friday, 9 to 4. Karibu!',
        { pinned: true, reactions: { winnie: '❤️', samuel: '👍', harriet: '🙌' } },
      ],
      ['godfrey', 'The van leaves Wandegeya stage at 8:15. At 8:16 it also leaves, but without you 😄'],
      [
        'timothy',
        'I can confirm this from experience.',
        { answers: 1, reactions: { godfrey: '😂', brian: '😂' } },
      ],
    ],
  },
  {
    at: 'sun 12:50',
    lines: [
      ['wilson', 'Thank you, Pastor Daniel. I am 71 and I heard something new about the lost sheep today.'],
      [
        'daniel',
        'Thank you, Mzee. You are the only one in the room who has really gone out to look for one at night.',
        {
          answers: 1,
          reactions: { wilson: '🙏', charles: '👏', rebecca: '❤️' },
        },
      ],
      ['wilson', 'Two. One was in the neighbour’s kitchen.'],
      ['peter', '', { picture: 'church', reactions: { esther: '❤️', joan: '🔥', florence: '❤️', ruth: '🙌' } }],
      ['peter', 'Last night, when the first ones came to pray. The pictures of this morning follow.'],
      ['phiona', 'Who left a very small left shoe in Sunday School? It has a lion on it.'],
      ['lydia', 'That is ours! He walked home on one foot and did not say a word.'],
      ['sharon', 'It sits on my table, next to three water bottles and somebody’s tooth.'],
      ['margaret', 'A tooth?!'],
      [
        'sharon',
        'A milk tooth. In a tissue. With a name on it. I run a serious office.',
        {
          reactions: { margaret: '😂', rebecca: '😂', lydia: '😂', emmanuel: '🤣' },
        },
      ],
    ],
  },
  {
    at: 'wed 15:30',
    lines: [
      ['esther', 'Midweek service tonight at six. We pray for everyone who writes exams this term.'],
      ['isaac', 'The microphones are charged. All of them. I checked twice.'],
      ['miriam', 'Isaac, you are a blessing.', { answers: 1 }],
      ['patience', 'Please put me on the list 🙏 Statistics on Friday.'],
      [
        'agnes',
        'You are in the book, my daughter. You and Brian and the Odongo boy.',
        {
          answers: 1,
          reactions: { patience: '🥹', brian: '🙏', isaac: '🙏' },
        },
      ],
      ['brian', 'How do you know that I have a paper on Friday, Mama Agnes?'],
      ['agnes', 'Your face on Sunday.'],
    ],
  },
  {
    at: 'fri 20:40',
    lines: [
      [
        'emmanuel',
        'Friday football: Kikoni 3, Wandegeya 3. Nobody lost, everybody prayed, Brian fell into the drain.',
      ],
      ['brian', 'I was following the ball.'],
      [
        'emmanuel',
        'The ball was on the other side.',
        { answers: 1, reactions: { patience: '😂', samuel: '😂', sharon: '😂' } },
      ],
      ['emmanuel', '', { picture: 'football', reactions: { brian: '🔥', samuel: '💪' } }],
      ['harriet', 'Was he hurt? Did he eat?'],
      ['brian', 'I am fine, Mama Harriet. I had a rolex.'],
      ['harriet', 'That is not food, that is a rumour. Come tomorrow.'],
    ],
  },
  {
    at: 'sat 14:20',
    lines: [
      [
        'teopista',
        'The church is swept, the flowers are in. Thank you to the eleven who came. Mwebale nnyo!',
      ],
      ['stella', 'The new curtains as well! Who noticed?'],
      [
        'rebecca',
        'I noticed. They make the whole room stand up straight.',
        { answers: 1, reactions: { stella: '❤️' } },
      ],
      ['charles', 'Has anybody seen my reading glasses? I last used them on Tuesday, in a boat, in Mark 4.'],
      ['ruth', 'On your head, Mwalimu?'],
      [
        'charles',
        'I have now found them. I thank the congregation for its discretion.',
        {
          reactions: { ruth: '🤓', joan: '😂', timothy: '😂', gideon: '👏', diana: '😂' },
        },
      ],
    ],
  },
  {
    at: '-3d 17:35',
    lines: [
      [
        'diana',
        'The invitations are printed! If you are reading this, you are invited. If you can cook, you are very invited.',
      ],
      [
        'arthur',
        'If you can dance, please write to me in private.',
        { reactions: { joan: '😂', ruth: '😂', joel: '🎸' } },
      ],
      [
        'gideon',
        'I have married 214 couples. None of them could dance. All of them managed.',
        {
          reactions: { arthur: '🙏', diana: '❤️', daniel: '😂' },
        },
      ],
    ],
  },
  {
    at: '-2d 16:10',
    lines: [
      [
        'moses',
        'The roof fund has reached 8,450,000 shillings. Three quarters of the way. Every coin is written down, also the 500 from Sunday School.',
      ],
      ['sharon', 'They voted on it. It was that or sweets.'],
      [
        'moses',
        'Then it is the largest gift we have had.',
        {
          answers: 1,
          reactions: { sharon: '🥹', daniel: '❤️', rebecca: '❤️', esther: '🙌', margaret: '❤️' },
        },
      ],
      ['erisa', 'Mukama yeebazibwe.'],
      ['gideon', sticker('amen')],
    ],
  },
  {
    at: '-1d 13:20',
    lines: [
      ['lydia', 'He slept for five hours. FIVE. Whoever prayed for that, thank you.'],
      [
        'margaret',
        'I did, at midnight. I was awake so that you needn’t be.',
        {
          answers: 1,
          reactions: { lydia: '😭', ruth: '❤️', rebecca: '❤️' },
        },
      ],
      [
        'winnie',
        'I am still learning names. Is the gentleman with the white beard the one who fixed my gate yesterday, without a word?',
      ],
      ['esther', 'That is Mzee Erisa. He will say that it was nothing.'],
      ['erisa', 'It was only a hinge.'],
      ['esther', '🙂', { answers: 2, reactions: { winnie: '😂' } }],
      ['samuel', place('Acacia Court Hostel', 'Kikoni, second gate', 0.3359, 32.5614)],
      [
        'samuel',
        'For those who asked: this is where Kikoni Community meets. Tea from seven, the Word from half past.',
      ],
    ],
  },
  {
    at: '-150m',
    lines: [
      ['rebecca', 'Family, today our Jjajja Florence is 78! 🎂'],
      ['harriet', 'HAPPY BIRTHDAY JJAJJA! The big pot is on the fire.', { reactions: { florence: '❤️' } }],
      [
        'brian',
        'Happy birthday Jjajja! You gave me lunch on my first day in Kampala. I still remember the sauce.',
      ],
      ['winnie', sticker('blessed')],
      [
        'daniel',
        'Seventy-eight years, and not one visitor went home hungry. We thank God for you, Mama.',
        {
          reactions: { rebecca: '❤️', erisa: '🙏', agnes: '🙏', ruth: '❤️', joan: '❤️', samuel: '❤️' },
        },
      ],
      ['florence', 'Thank you my children. Who taught you to make an old woman cry on the telephone'],
      [
        'florence',
        'I am wearing the hat',
        {
          reactions: {
            joan: '💜',
            ruth: '💜',
            esther: '💜',
            stella: '💜',
            phiona: '💜',
            patience: '💜',
            teopista: '💜',
          },
        },
      ],
    ],
  },
  {
    at: '-22m',
    lines: [
      [
        'miriam',
        'Choir, and everybody who would like to sing for Jjajja today: all eleven verses. I have the words on paper.',
      ],
      ['joel', 'I will bring the adungu. And somebody to carry it.'],
      ['timothy', 'I have been volunteered, I see.', { answers: 1, reactions: { joel: '😂' } }],
      ['gideon', 'In Gulu we have a thirteenth verse.'],
      [
        'miriam',
        'Then we shall have twelve and thirteen. Reverend, please come early.',
        {
          answers: 1,
          reactions: { gideon: '🙌', florence: '❤️' },
        },
      ],
    ],
  },
];
