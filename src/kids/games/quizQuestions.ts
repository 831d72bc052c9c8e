import type { ArtName } from '#/kids/kit/pictures';

export interface QuizQuestion {
  question: string;
  answer: string;
  /** Three, one of them the answer. */
  options: readonly string[];
  art: ArtName;
}

export const QUIZ_QUESTIONS: readonly QuizQuestion[] = [
  { question: 'Who built the ark?', answer: 'Noah', options: ['Noah', 'Moses', 'Peter'], art: 'ark' },
  {
    question: 'God put a promise in the sky. What was it?',
    answer: 'A rainbow',
    options: ['A kite', 'A rainbow', 'An aeroplane'],
    art: 'rainbow',
  },
  {
    question: 'Who found baby Moses in the river?',
    answer: "The king's daughter",
    options: ['A fisherman', 'A hippo', "The king's daughter"],
    art: 'basket2',
  },
  {
    question: 'Who held his stick over the sea?',
    answer: 'Moses',
    options: ['Moses', 'Jonah', 'Samuel'],
    art: 'moses',
  },
  {
    question: 'Who got a coat of many colours?',
    answer: 'Joseph',
    options: ['Goliath', 'Joseph', 'Eli'],
    art: 'joseph_coat',
  },
  {
    question: 'David won with a sling and a small...',
    answer: 'Stone',
    options: ['Spoon', 'Stone', 'Banana'],
    art: 'david',
  },
  {
    question: 'Ruth stayed with someone who was sad. Who was it?',
    answer: 'Naomi',
    options: ['Naomi', 'Esther', 'Miriam'],
    art: 'ruth',
  },
  {
    question: 'Where did Daniel spend the night?',
    answer: 'With the lions',
    options: ['In a hotel', 'In a tree', 'With the lions'],
    art: 'lion',
  },
  {
    question: 'How long was Jonah inside the fish?',
    answer: 'Three days',
    options: ['Three days', 'Three minutes', 'Three years'],
    art: 'whale',
  },
  {
    question: 'In which town was Jesus born?',
    answer: 'Bethlehem',
    options: ['Jericho', 'Bethlehem', 'Nineveh'],
    art: 'manger',
  },
  {
    question: 'Wise men came to see Jesus. What did they follow?',
    answer: 'A star',
    options: ['A map', 'A camel', 'A star'],
    art: 'wiseman',
  },
  {
    question: 'What did Jesus say to the wind and the waves?',
    answer: 'Be still!',
    options: ['Be still!', 'Blow harder!', 'Good morning!'],
    art: 'boat',
  },
  {
    question: 'A boy shared his lunch. What was in it?',
    answer: 'Bread and fish',
    options: ['Rice and beans', 'Bread and fish', 'Cake and juice'],
    art: 'basket',
  },
  {
    question: 'Who climbed a tree to see Jesus?',
    answer: 'Zacchaeus',
    options: ['Zacchaeus', 'David', 'Noah'],
    art: 'zac',
  },
  {
    question: 'One sheep was lost. What did the shepherd do?',
    answer: 'He looked for it',
    options: ['He went to bed', 'He bought a goat', 'He looked for it'],
    art: 'shepherd',
  },
  {
    question: 'On Easter morning the tomb was empty. Why?',
    answer: 'Jesus is alive',
    options: ['It was too small', 'Jesus is alive', 'It was the wrong one'],
    art: 'tomb',
  },
];
