import type { Who } from './people.ts';
import { place, sticker, type Talk } from './talk.ts';

export interface Conversation {
  /** Who has not read the other's last lines, and how many of them. */
  unread?: [reader: Who, lines: number];
  talks: Talk[];
}

export const conversations: Conversation[] = [
  {
    unread: ['ruth', 1],
    talks: [
      {
        at: 'wed-18 21:40',
        lines: [
          [
            'ruth',
            'Good evening, Esther. Sorry that it is so late. My mother has to be operated on. I can’t be there on Sunday.',
          ],
          ['esther', 'Never mind Sunday. How will you get there?'],
          ['ruth', 'I will look for a bus.'],
          ['esther', 'Godfrey will be at your gate at seven with the van. He has already said yes.'],
          ['ruth', 'I don’t know what to say.'],
          ['esther', 'Say “good night, Esther”. Then do what it says.'],
        ],
      },
      {
        at: 'mon-3 10:20',
        lines: [
          ['esther', 'Congratulations on the diploma! May I put it in the announcements?'],
          ['ruth', 'Please not with the old picture.'],
          ['esther', 'The one with the umbrella?'],
          ['ruth', 'THAT one.'],
          ['esther', 'Too late for last year, but this time you choose.', { reactions: { ruth: '😂' } }],
        ],
      },
      {
        at: '-80m',
        lines: [
          ['esther', 'Could you stand at the first-aid table on Sunday? Margaret is travelling.'],
          ['ruth', 'Yes, of course. I come off the night shift at seven, so I will be there but not clever.'],
          ['esther', 'Then no. You sleep, and I will ask Lydia. But thank you.'],
        ],
      },
    ],
  },
  {
    unread: ['samuel', 2],
    talks: [
      {
        at: 'thu-3 17:30',
        lines: [
          [
            'samuel',
            'Ruth, Kikoni Community would like to invite you as a guest. Topic: “How not to be sick before exams”.',
          ],
          ['ruth', 'Sleep, water, vegetables. I am finished, that was the whole talk.'],
          ['samuel', 'Could you say it for 20 minutes? And look at them while you say “sleep”?'],
          ['ruth', 'With pleasure. I have a special look for it.'],
        ],
      },
      {
        at: '-55m',
        lines: [
          [
            'ruth',
            'There is a girl in ward 3, second-year student. Nobody visits her. She said yes when I asked if somebody from church may come.',
          ],
          [
            'ruth',
            'Visiting time is from four to six. She likes football, of all things. Could somebody from the Friday team come along?',
          ],
        ],
      },
    ],
  },
  {
    unread: ['esther', 1],
    talks: [
      {
        at: 'tue-2 09:10',
        lines: [
          [
            'samuel',
            'Esther, two new communities want to start. I have rooms, I have leaders, I have no chairs.',
          ],
          ['esther', 'How many?'],
          ['samuel', 'Chairs or communities?'],
          ['esther', 'With you the two numbers grow together 😄'],
          ['esther', 'There are 24 in the store, behind the Christmas donkey.'],
          ['samuel', 'You are the reason that things happen here.', { reactions: { esther: '❤️' } }],
        ],
      },
      {
        at: '-1d 17:20',
        lines: [
          [
            'esther',
            'Two reports from last week are still missing. I am not naming anybody. Baraka Community.',
          ],
          ['samuel', 'I will call Emmanuel. He has the numbers on his hand, in pen.'],
        ],
      },
      {
        at: '-18m',
        lines: [
          [
            'samuel',
            'Baraka’s report is in! He had to stop washing his left hand for two days, but it is in.',
          ],
        ],
      },
    ],
  },
  {
    unread: ['joan', 1],
    talks: [
      {
        at: 'mon-10 11:00',
        lines: [
          [
            'esther',
            'Welcome to the baptism class, Joan! It starts on Saturday at ten, four times. Do you have any questions?',
          ],
          ['joan', 'Is there a test?'],
          ['esther', 'No.'],
          ['joan', 'I am a teacher, this makes me nervous.'],
          ['esther', 'There are biscuits.'],
          ['joan', 'I feel better.'],
        ],
      },
      {
        at: '-2d 12:35',
        lines: [
          ['joan', 'May Sunday School have the small hall on Saturday? We are building an ark. A large one.'],
          ['esther', 'How large?'],
          ['joan', 'Biblical.'],
          [
            'esther',
            'You may have it until two. Then the choir needs it, and Miriam doesn’t sing with animals.',
          ],
        ],
      },
      {
        at: '-40m',
        lines: [
          [
            'esther',
            'The hardware shop has given us eleven big cardboard boxes for the ark. They stand in my office. I stand outside it.',
          ],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: 'fri-4 13:05',
        lines: [
          ['joan', 'Samuel, a question from P4 for Friday night: “Did Jesus like school?”'],
          ['samuel', 'He was found in the temple, asking the teachers questions.'],
          ['joan', 'So he was that child.'],
          ['samuel', 'He was very much that child.', { reactions: { joan: '😂' } }],
        ],
      },
      {
        at: '-3d 17:45',
        lines: [
          ['samuel', 'Could you help to lead Wandegeya Community for one month? Patience has exams.'],
          ['joan', 'I have been baptised for six weeks, Samuel.'],
          ['samuel', 'Peter preached after fifty days. You have a little time left.'],
          ['joan', 'You people are dangerous. Yes. One month.'],
          ['samuel', sticker('glory')],
        ],
      },
    ],
  },
  {
    unread: ['ruth', 1],
    talks: [
      {
        at: 'sat-6 19:00',
        lines: [
          [
            'miriam',
            'You sang with your eyes closed today. Good. Next time with the door closed as well, the neighbours joined in.',
          ],
          ['ruth', '😂 I will take that as praise.'],
        ],
      },
      {
        at: '-1d 14:50',
        lines: [
          [
            'miriam',
            'Would you sing the first verse alone for Jjajja tomorrow? She asked for “the nurse with the quiet voice”.',
          ],
          ['ruth', 'Alone? In front of people?'],
          ['miriam', 'In front of cake.'],
          ['ruth', 'All right. For her.'],
          ['miriam', '', { voice: 'hum' }],
        ],
      },
      {
        at: '-16m',
        lines: [
          ['miriam', 'Start on the low note, as in the recording. And breathe. She loves you already.'],
        ],
      },
    ],
  },
  {
    unread: ['ruth', 2],
    talks: [
      {
        at: 'tue-3 08:30',
        lines: [
          ['florence', 'Good morning my child wasuze otya'],
          ['ruth', 'Bulungi, Jjajja! Wasuze otya nnyabo?'],
          ['florence', 'Bulungi. My knee is talking again'],
          ['ruth', 'What does it say?'],
          ['florence', 'Rain'],
          ['ruth', 'I will pass by after work and look at it. And bring the ointment.'],
          ['florence', 'Bring yourself the ointment can stay'],
        ],
      },
      {
        at: '-2d 09:05',
        lines: [
          ['florence', 'How do I make the letters big'],
          ['ruth', 'On your phone? Settings, then Display, then Text size.'],
          ['florence', 'I pressed something now it speaks to me in French'],
          ['ruth', 'Don’t touch anything, I am coming 😂'],
        ],
      },
      {
        at: '-100m',
        lines: [
          ['florence', 'They all wrote to me today Ruth all of them'],
          ['florence', 'Come early I want to show you the hat'],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: 'thu-4 18:20',
        lines: [
          ['daniel', 'Ruth, Rebecca just told me about your results. We are dancing in the kitchen.'],
          ['ruth', 'Thank you, Pastor! I can’t believe it yet.'],
          [
            'daniel',
            'Would you tell it on Sunday? Three minutes. Somebody in the third row is about to give up on a course.',
          ],
          ['ruth', 'Who?'],
          [
            'daniel',
            'I don’t know yet. There is always somebody in the third row.',
            { reactions: { ruth: '🙏' } },
          ],
        ],
      },
      {
        at: 'sun-4 15:00',
        lines: [
          ['daniel', 'It was Timothy. He told me afterwards. He is staying in pharmacy.'],
          ['ruth', 'I am so glad that I didn’t know.'],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: '-4d 03:10',
        lines: [
          ['lydia', 'Are you on night shift? He has hiccups. Is that a disease'],
          ['ruth', 'It is a hobby. All babies have it. Is he drinking?'],
          ['lydia', 'Like a lorry'],
          ['ruth', 'Then both of you are doing very well. Lie down.'],
          ['lydia', sticker('thankyou')],
        ],
      },
      {
        at: '-1d 15:55',
        lines: [
          ['ruth', '📹 Video call · 6:12'],
          ['lydia', 'He smiled at you! He has never smiled at the television.'],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: '-6d 18:15',
        lines: [
          ['ruth', 'Mandazi question. How do you get them so soft?'],
          [
            'winnie',
            'Coconut milk, and you leave the dough alone for an hour. Nobody can leave it alone, that is the secret.',
          ],
          ['ruth', 'So it is a spiritual exercise.'],
          ['winnie', 'You people turn everything into a sermon 😂 I like it here.'],
          ['winnie', place('Winnie’s Oven', 'Bakery, Kikoni, next to the blue pharmacy', 0.3351, 32.5602)],
        ],
      },
    ],
  },
  {
    unread: ['joan', 2],
    talks: [
      {
        at: 'sat-3 16:00',
        lines: [
          ['sharon', 'Next Sunday: Jonah. I need a whale.'],
          ['joan', 'I have two bed sheets and a brother with a bicycle pump.'],
          ['sharon', 'I knew that God sent you.'],
        ],
      },
      {
        at: '-125m',
        lines: [
          ['sharon', '37 children on Sunday, Joan. THIRTY-SEVEN. In the first year we were nine and a dog.'],
          ['sharon', 'Can you bring scissors? Not the sharp ones. You know for whom.'],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: 'wed-4 20:00',
        lines: [
          [
            'charles',
            'Miss Kemigisha, I still have 36 years of geography lessons in boxes. Could a young colleague use them?',
          ],
          ['joan', 'Mwalimu! Are you sure?'],
          ['charles', 'The rivers have not moved much.'],
          [
            'joan',
            'I will come on Saturday with a wheelbarrow and a cake.',
            { reactions: { charles: '👏' } },
          ],
        ],
      },
    ],
  },
  {
    unread: ['esther', 2],
    talks: [
      {
        at: 'thu-2 16:10',
        lines: [
          ['daniel', 'Esther, do I have anything on Thursday?'],
          ['esther', 'Open door from two to five. Five people have already asked. One of them is your wife.'],
          ['daniel', 'What does she want?'],
          ['esther', 'An appointment with her husband 😄'],
          ['daniel', 'Put her first. And put nothing after her.', { reactions: { esther: '❤️' } }],
        ],
      },
      {
        at: '-110m',
        lines: [
          [
            'daniel',
            'Could you print the sermon notes in large letters this week? Mzee Wilson holds them out of the window to read them.',
          ],
          ['daniel', 'And thank you. For this and for the forty things I haven’t noticed.'],
        ],
      },
    ],
  },
  {
    unread: ['esther', 1],
    talks: [
      {
        at: '-3d 11:25',
        lines: [
          ['moses', 'There is a receipt here for “1 donkey (Christmas)”.'],
          ['esther', 'It is made of papier-mâché.'],
          ['moses', 'It says “including transport”.'],
          ['esther', 'It went by boda. With a helmet.'],
          ['moses', 'I will book it under “Travel”.', { reactions: { esther: '🤣' } }],
        ],
      },
      {
        at: '-65m',
        lines: [
          [
            'moses',
            'The Sunday count is verified and banked. It agrees to the shilling. I am going home to tell my children.',
          ],
        ],
      },
    ],
  },
  {
    talks: [
      {
        at: '-2d 10:05',
        lines: [
          ['godfrey', 'The van needs two tyres. The front left one is smooth like Pastor’s shoes.'],
          ['esther', 'Send me a picture of the tyre, please. Not of the shoes.'],
          ['godfrey', 'The mechanic can do it on Thursday, before the hospital visits.'],
          ['esther', 'Go ahead. And eat something on the way, Harriet asks.'],
        ],
      },
    ],
  },
  {
    unread: ['samuel', 1],
    talks: [
      {
        at: 'fri-2 22:05',
        lines: [
          ['emmanuel', 'Nineteen people in a room for twelve tonight. One sat in the wardrobe.'],
          ['samuel', 'Inside?'],
          ['emmanuel', 'He said that it had good acoustics for prayer.', { reactions: { samuel: '😂' } }],
          ['samuel', 'Then it is time to multiply. Who could lead the second group?'],
          ['emmanuel', 'Patience. She doesn’t know it yet, but everybody already asks her everything.'],
        ],
      },
      {
        at: '-33m',
        lines: [['emmanuel', 'The man from the wardrobe wants to be baptised!! I am shouting in a taxi']],
      },
    ],
  },
  {
    talks: [
      {
        at: 'mon-2 20:30',
        lines: [
          ['daniel', 'How are you, Samuel? Not the communities. You.'],
          ['samuel', 'Tired. Happy. Mostly tired.'],
          ['daniel', 'Take Monday off. That is not advice, it is my job.'],
          ['samuel', 'Who visits the hostels then?'],
          ['daniel', 'I do. I still know how to eat chapati on a stairway.', { reactions: { samuel: '🙏' } }],
        ],
      },
      {
        at: '-4d 19:40',
        lines: [
          ['samuel', 'I slept until ten. I saw my own mother. Thank you.'],
          ['daniel', sticker('peace')],
        ],
      },
    ],
  },
];
