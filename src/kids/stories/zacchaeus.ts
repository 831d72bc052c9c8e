import type { KidsStory } from '#/kids/stories/types';

export const zacchaeus: KidsStory = {
  id: 'zacchaeus',
  title: 'Zacchaeus Up a Tree',
  ref: 'Luke 19',
  colors: ['#5FCB7A', '#2F9E8F'],
  testament: 'new',
  pages: [
    {
      text: 'Zacchaeus was rich, but he had no friends. He collected money from the people, and he always took too much. That was not fair!',
      bg: ['#FFC861', '#FFF3D0'],
      ground: ['#DDAA58', 34],
      sprites: [
        ['@city', 50, 46.5, 50, 'none'],
        ['@woman', 13, 62.1, 42, 'none'],
        ['@man', 87, 62.1, 42, 'shake'],
        ['@zac', 50, 62.7, 60, 'sway'],
        ['💰', 23, 90.2, 18, 'none'],
        ['💰', 36, 91.3, 13, 'none'],
        ['💰', 65, 90.9, 14, 'none'],
        ['💰', 79, 89.7, 19, 'none'],
      ],
    },
    {
      text: 'One day Jesus came to town. Zacchaeus wanted to see him. He jumped. He stretched. But all he saw was backs and elbows!',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#DDAA58', 34],
      sprites: [
        ['@sun', 50, 12, 17, 'spin'],
        ['@jesus', 13, 54.2, 38, 'walk'],
        ['@woman', 36, 60.9, 52, 'none'],
        ['@man', 60, 58.7, 60, 'none'],
        ['@zac', 86, 77.2, 38, 'bounce'],
        ['❗', 86, 46, 9, 'pulse'],
      ],
    },
    {
      text: 'So he ran ahead and climbed up a tree. A rich man up a tree! Now he could see everything, and he felt clever.',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#6CC24A', 28],
      sprites: [
        ['@cloud', 14, 13, 24, 'drift'],
        ['@tree', 67, 60, 69, 'none'],
        ['@zac', 67, 38, 36, 'sway'],
        ['🌿', 58, 55, 16, 'sway'],
        ['🌿', 74, 55, 16, 'sway', 400],
        ['🐦', 90, 24, 11, 'float'],
        ['@jesus', 11, 63.3, 32, 'walk'],
        ['@disciple', 28, 66.3, 30, 'walk', 300],
        ['🐢', 88, 90.8, 12, 'walk'],
      ],
    },
    {
      text: 'But Jesus stopped right under the tree and looked up. "Zacchaeus, come down quickly! Today I want to stay at your house." Zacchaeus nearly fell off his branch!',
      bg: ['#FFC861', '#FFF3D0'],
      ground: ['#6CC24A', 28],
      sprites: [
        ['@tree', 70, 57, 69, 'none'],
        ['@zac', 72, 33, 40, 'shake'],
        ['🌿', 62, 52, 16, 'sway'],
        ['🌿', 79, 52, 16, 'sway', 400],
        ['@disciple', 11, 66.1, 42, 'none'],
        ['@jesus', 35, 65.7, 60, 'sway'],
        ['❗', 50, 16, 9, 'pulse'],
        ['🐢', 87, 90.3, 13, 'walk'],
      ],
    },
    {
      text: 'What a happy day! "I took too much," said Zacchaeus. "I will pay back four times more, and give the poor half of everything." Jesus smiled. "I came to find the lost."',
      bg: ['#FFC08F', '#FFF5E0'],
      ground: ['#B9764A', 30],
      sprites: [
        ['@jesus', 22, 61.7, 60, 'none'],
        ['@zac', 52, 67.9, 52, 'bounce'],
        ['@woman', 85, 63, 48, 'none'],
        ['@kid_girl', 78, 81.3, 32, 'bounce', 400],
        ['@heart', 40, 20, 12, 'pulse'],
        ['💰', 66, 91.3, 13, 'none'],
        ['@bread', 36, 92, 14, 'none'],
      ],
    },
  ],
  quiz: [
    {
      q: 'Why did Zacchaeus climb the tree?',
      options: [
        ['🥭', 'To pick a mango'],
        ['👀', 'To see Jesus'],
        ['🐈', 'To save a cat'],
      ],
      answer: 1,
    },
    {
      q: 'What did Jesus say to him?',
      options: [
        ['🏠', 'Let me visit you'],
        ['😠', 'Go away'],
        ['🎪', 'Join the circus'],
      ],
      answer: 0,
    },
    {
      q: 'What did Zacchaeus do with his money?',
      options: [
        ['🕳️', 'He buried it'],
        ['🎩', 'He bought a hat'],
        ['🤲🏾', 'He gave it back'],
      ],
      answer: 2,
    },
  ],
};
