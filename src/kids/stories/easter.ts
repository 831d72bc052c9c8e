import type { KidsStory } from '#/kids/stories/types';

export const easter: KidsStory = {
  id: 'easter',
  title: 'Jesus Is Alive!',
  ref: 'Luke 23–24',
  colors: ['#FFC94D', '#FF7F6B'],
  testament: 'new',
  pages: [
    {
      text: 'Jesus loved everyone. But some people hated him, and he died on a cross. He did it because he loves us. His friends cried. They laid him in a tomb, behind a big stone.',
      bg: ['#55557F', '#D9AFA0'],
      ground: ['#7F8C62', 30],
      sprites: [
        ['@cloud', 20, 12, 34, 'drift'],
        ['@tomb', 68, 52.3, 66, 'none'],
        ['@stone', 68, 73.2, 36, 'none'],
        ['@mary', 16, 68.9, 50, 'none'],
        ['@disciple', 40, 72, 48, 'none'],
        ['💧', 20, 61, 4, 'rain'],
        ['💧', 44, 63, 4, 'rain', 500],
        ['🌷', 91, 91.2, 11, 'sway'],
      ],
    },
    {
      text: 'On Sunday morning, very early, some women came to the tomb. But look! The big stone was rolled away, and the tomb was empty!',
      bg: ['#FF9E7A', '#FFF3C4'],
      ground: ['#6CC24A', 30],
      sprites: [
        ['@sun', 16, 18, 24, 'spin'],
        ['@tomb', 64, 50.8, 69, 'none'],
        ['@stone', 89, 80, 32, 'none'],
        ['@woman', 14, 67.9, 50, 'walk'],
        ['@mary', 38, 70.9, 50, 'none'],
        ['🌷', 66, 91.8, 12, 'sway'],
      ],
    },
    {
      text: 'Two angels stood there, shining like the sun. "Why do you look for Jesus here?" they asked. "He is not here. He is alive, just as he said!"',
      bg: ['#FFD65C', '#FFFBE6'],
      ground: ['#6CC24A', 32],
      sprites: [
        ['@tomb', 50, 51.3, 64, 'none'],
        ['✨', 20, 13, 12, 'twinkle'],
        ['✨', 80, 13, 12, 'twinkle', 500],
        ['@angel', 17, 57, 48, 'float'],
        ['@angel', 83, 57, 48, 'float', 500],
        ['@woman', 31, 79.2, 38, 'none'],
        ['@mary', 69, 79.2, 38, 'none'],
      ],
    },
    {
      text: 'The women ran as fast as they could to tell his friends. "He is alive! He is alive!" But the friends said, "What? That cannot be true!"',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#DDAA58', 32],
      sprites: [
        ['@sun', 14, 14, 18, 'spin'],
        ['@city', 51, 51.6, 40, 'none'],
        ['@mary', 13, 66.9, 50, 'walk'],
        ['@woman', 35, 70.9, 50, 'walk', 250],
        ['@man', 89, 68, 46, 'none'],
        ['@disciple', 67, 70.9, 50, 'shake'],
        ['❓', 80, 22, 11, 'pulse'],
      ],
    },
    {
      text: 'Then Jesus himself stood there. "Peace be with you!" He even ate some fish with them. Nobody was sad any more. Jesus is alive for ever!',
      bg: ['#FFC861', '#FFF8DC'],
      ground: ['#B9764A', 30],
      sprites: [
        ['✨', 20, 14, 11, 'twinkle'],
        ['✨', 80, 14, 11, 'twinkle', 500],
        ['@mary', 13, 58.1, 42, 'none'],
        ['@man', 87, 58.1, 42, 'none'],
        ['@jesus_cheer', 50, 53.6, 66, 'none'],
        ['@disciple', 22, 79.2, 38, 'bounce'],
        ['@woman', 79, 79.2, 38, 'bounce', 300],
        ['@basket', 50, 86.2, 28, 'none'],
      ],
    },
  ],
  quiz: [
    {
      q: 'What was rolled away from the tomb?',
      options: [
        ['🌑', 'A big stone'],
        ['🧀', 'A cheese'],
        ['🚗', 'A car'],
      ],
      answer: 0,
    },
    {
      q: 'What did the angels say?',
      options: [
        ['🤫', 'He is asleep'],
        ['🚪', 'Come back later'],
        ['🌅', 'He is alive'],
      ],
      answer: 2,
    },
    {
      q: 'What did Jesus eat with his friends?',
      options: [
        ['🍰', 'Cake'],
        ['🐟', 'Fish'],
        ['🍿', 'Popcorn'],
      ],
      answer: 1,
    },
  ],
};
