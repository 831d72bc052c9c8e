import type { KidsStory } from '#/kids/stories/types';

export const samaritan: KidsStory = {
  id: 'samaritan',
  title: 'The Kind Stranger',
  ref: 'Luke 10',
  colors: ['#7BC96F', '#3C8F7C'],
  testament: 'new',
  pages: [
    {
      text: 'Jesus told this story. A man was walking down a lonely road. Then robbers came! They took all he had, and left him lying there, hurt and alone.',
      bg: ['#E0A878', '#FBEBD3'],
      ground: ['#DDAA58', 38],
      sprites: [
        ['@stone', 46, 63.8, 9, 'none'],
        ['@stone', 54, 63.9, 13, 'none'],
        ['@badman', 73, 58.4, 26, 'walk'],
        ['@badman', 91, 59.4, 26, 'walk', 300],
        ['💰', 82, 69.7, 10, 'shake'],
        ['@hurt', 38, 64.3, 64, 'none'],
        ['🌵', 88, 88.2, 18, 'none'],
      ],
    },
    {
      text: 'Someone was coming! It was a priest from the temple. Would he help? No. He looked away and walked by on the other side.',
      bg: ['#FFC861', '#FFF3D0'],
      ground: ['#DDAA58', 38],
      sprites: [
        ['@sun', 14, 15, 18, 'spin'],
        ['@stone', 50, 65.4, 12, 'none'],
        ['@eli', 75, 52.9, 50, 'walk'],
        ['@hurt', 32, 69.4, 56, 'none'],
        ['🌵', 89, 90.5, 15, 'none'],
      ],
    },
    {
      text: 'Another important temple helper came along. Surely he would stop? But he hurried straight past, without a word.',
      bg: ['#FFB07A', '#FFF0D6'],
      ground: ['#DDAA58', 38],
      sprites: [
        ['@cloud', 78, 14, 28, 'drift'],
        ['@hurt', 76, 58.5, 42, 'none'],
        ['🌵', 11, 67.9, 14, 'none'],
        ['@wiseman', 32, 62.5, 68, 'walk'],
        ['💨', 58, 92, 13, 'drift'],
        ['🦎', 88, 91.8, 12, 'none'],
      ],
    },
    {
      text: 'Then came a man from Samaria. People said, "Samaritans are not our friends!" But he stopped. He washed the sore places, and lifted the man onto his own donkey.',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#DDAA58', 40],
      sprites: [
        ['@sun', 88, 13, 18, 'spin'],
        ['@donkey', 67, 64.3, 62, 'none'],
        ['@hurt', 79, 48.6, 40, 'none'],
        ['@samaritan', 22, 64.7, 62, 'sway'],
        ['@heart', 46, 22, 12, 'pulse'],
      ],
    },
    {
      text: 'He took him to an inn and paid for his bed. "Who was the good neighbour?" asked Jesus. "Now you go and do the same!"',
      bg: ['#3A3384', '#FFA873'],
      ground: ['#C9924E', 34],
      sprites: [
        ['@moon', 14, 14, 16, 'float'],
        ['⭐', 36, 10, 5, 'twinkle'],
        ['@tent', 72, 48, 60, 'none'],
        ['@donkey', 11, 63.6, 36, 'none'],
        ['@man', 56, 65.1, 42, 'none'],
        ['@samaritan', 31, 66.8, 54, 'none'],
        ['@hurt', 82, 76.5, 42, 'none'],
        ['💰', 48, 92, 11, 'bounce'],
      ],
    },
  ],
  quiz: [
    {
      q: 'Who needed help on the road?',
      options: [
        ['🐪', 'A lazy camel'],
        ['🤕', 'A hurt man'],
        ['👑', 'A king'],
      ],
      answer: 1,
    },
    {
      q: 'Who stopped to help him?',
      options: [
        ['❤️', 'The Samaritan'],
        ['🏃🏾', 'The robbers'],
        ['🦜', 'A parrot'],
      ],
      answer: 0,
    },
    {
      q: 'What does Jesus want us to do?',
      options: [
        ['🙈', 'Look away'],
        ['🏃🏾', 'Hurry past'],
        ['🤝', 'Help each other'],
      ],
      answer: 2,
    },
  ],
};
