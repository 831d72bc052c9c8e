import type { KidsStory } from '#/kids/stories/types';

export const children: KidsStory = {
  id: 'children',
  title: 'Jesus Loves Children',
  ref: 'Mark 10',
  colors: ['#FF8FB8', '#F2607F'],
  testament: 'new',
  pages: [
    {
      text: 'Mothers and fathers wanted Jesus to bless their children. So along they came, big ones, small ones and one wriggly baby.',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#6CC24A', 32],
      sprites: [
        ['@sun', 14, 14, 18, 'spin'],
        ['@man', 82, 61.8, 54, 'walk', 300],
        ['@woman', 46, 61.7, 60, 'walk'],
        ['@baby', 46, 71, 24, 'shake'],
        ['@kid_boy', 18, 76.1, 40, 'bounce'],
        ['@kid_girl', 68, 80.3, 34, 'bounce', 300],
        ['🦋', 66, 18, 9, 'float'],
      ],
    },
    {
      text: '"Stop!" said his friends. "Jesus is busy. He has no time for little children." The children looked down at their toes.',
      bg: ['#9DB7CE', '#F0E4D2'],
      ground: ['#5FA84A', 32],
      sprites: [
        ['@jesus', 86, 58.2, 38, 'none'],
        ['@disciple', 60, 62.7, 62, 'none'],
        ['✋🏾', 38, 36, 16, 'shake'],
        ['@kid_girl2', 12, 72.2, 38, 'none'],
        ['@boy', 31, 79.2, 36, 'none'],
      ],
    },
    {
      text: 'But Jesus was not pleased with his friends. "Let the little children come to me," he said. "Do not stop them."',
      bg: ['#FFC861', '#FFF3D0'],
      ground: ['#6CC24A', 32],
      sprites: [
        ['@sun', 14, 14, 17, 'spin'],
        ['@disciple', 88, 59.1, 40, 'none'],
        ['@jesus_cheer', 51, 60.6, 66, 'sway'],
        ['@kid_boy', 13, 78.2, 36, 'bounce'],
        ['@kid_girl', 86, 81.3, 32, 'bounce', 300],
        ['@heart', 80, 18, 11, 'pulse'],
      ],
    },
    {
      text: 'Then how they ran! Fast ones, slow ones and shy ones. "God\'s kingdom belongs to children like these," said Jesus. "Come to God just as they do."',
      bg: ['#7FD4FF', '#F2FCFF'],
      ground: ['#6CC24A', 42],
      sprites: [
        ['@tree', 15, 46, 44, 'none'],
        ['@kid_girl2', 29, 52, 27, 'walk', 600],
        ['@jesus_cheer', 74, 55.7, 62, 'none'],
        ['@kid_boy2', 47, 51.5, 27, 'walk'],
        ['@boy', 14, 78.2, 36, 'walk', 200],
        ['@kid_girl', 47, 79.2, 36, 'bounce'],
        ['🐕', 72, 90.5, 15, 'walk', 400],
        ['🦋', 44, 18, 9, 'float'],
      ],
    },
    {
      text: 'He took them all in his arms and blessed them, every single one. And do you know what? Jesus loves you, too!',
      bg: ['#FFAECF', '#FFF3D0'],
      ground: ['#6CC24A', 32],
      sprites: [
        ['@rainbow', 50, 32, 69, 'pulse'],
        ['@jesus', 50, 60.7, 60, 'none'],
        ['@baby', 50, 69, 23, 'sleep'],
        ['@kid_girl', 28, 74.1, 40, 'none'],
        ['@kid_boy', 73, 74.1, 40, 'none'],
        ['@kid_boy2', 12, 80.3, 34, 'bounce'],
        ['@kid_girl2', 89, 80.3, 34, 'bounce', 300],
        ['@heart', 12, 40, 9, 'rise'],
        ['@heart', 88, 40, 9, 'rise', 700],
      ],
    },
  ],
  quiz: [
    {
      q: 'Whom did the parents bring to Jesus?',
      options: [
        ['🐐', 'Their goats'],
        ['👵🏾', 'Their grannies'],
        ['🧒🏾', 'Their children'],
      ],
      answer: 2,
    },
    {
      q: 'What did Jesus say about the children?',
      options: [
        ['🤗', 'Let them come'],
        ['🤫', 'Be quiet'],
        ['⏰', 'Come tomorrow'],
      ],
      answer: 0,
    },
    {
      q: 'Whom does Jesus love?',
      options: [
        ['🏆', 'Only the winners'],
        ['🌍', 'Every child'],
        ['🧦', 'Only tidy people'],
      ],
      answer: 1,
    },
  ],
};
