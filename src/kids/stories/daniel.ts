import type { KidsStory } from '#/kids/stories/types';

export const daniel: KidsStory = {
  id: 'daniel',
  title: 'Daniel and the Lions',
  ref: 'Daniel 6',
  colors: ['#FFC04D', '#F0803C'],
  testament: 'old',
  pages: [
    {
      text: 'Daniel loved God. Three times a day he went to his open window, knelt down and prayed. He was wise and honest, and the king liked him.',
      bg: ['#FFD08A', '#FFF1D2'],
      ground: ['#A9744C', 26],
      sprites: [
        ['⬜', 76, 36, 24, 'none'],
        ['🌅', 76, 36, 20, 'none'],
        ['@dove', 61, 24, 15, 'fly'],
        ['@daniel_pray', 37, 62.3, 66, 'none'],
        ['@heart', 13, 28, 9, 'rise'],
        ['@heart', 25, 15, 8, 'rise', 900],
        ['🐈', 82, 86.2, 18, 'sway'],
      ],
    },
    {
      text: 'Some men were jealous. They tricked the king into making a new law: "Pray only to the king! If you pray to God, you go to the lions."',
      bg: ['#8E6BC4', '#F0DDFB'],
      ground: ['#8E4F5C', 28],
      sprites: [
        ['@badman', 84, 67, 48, 'sway', 900],
        ['@badman', 14, 67, 48, 'sway'],
        ['@king', 50, 61.7, 60, 'none'],
        ['💭', 21, 20, 24, 'float'],
        ['🦁', 21, 19, 13, 'float'],
        ['📜', 69, 89.6, 17, 'shake'],
      ],
    },
    {
      text: 'Did Daniel stop? No! He prayed, just as he always did. So the men took him to the lions. The king was very sad. "May your God save you!" he said.',
      bg: ['#4A3F8C', '#FF9E6B'],
      ground: ['#B8744A', 30],
      sprites: [
        ['@tomb', 72, 54.4, 58, 'none'],
        ['@lion', 72, 73.3, 21, 'sway'],
        ['@king', 16, 65.9, 50, 'none'],
        ['💧', 20, 56.5, 4, 'rain'],
        ['@daniel', 42, 66.8, 54, 'walk'],
        ['@soldier', 90, 77.2, 36, 'none'],
      ],
    },
    {
      text: 'It was dark in there. The lions looked at Daniel. But God sent an angel, who shut their mouths. Yawn! The big cats lay down and slept.',
      bg: ['#12143A', '#5A4A94'],
      ground: ['#5E4650', 34],
      sprites: [
        ['✨', 12, 16, 10, 'twinkle'],
        ['✨', 32, 9, 7, 'twinkle', 500],
        ['✨', 91, 12, 8, 'twinkle', 900],
        ['@angel', 62, 44.6, 64, 'float'],
        ['@daniel', 20, 57.9, 50, 'none'],
        ['@lion_sleep', 77, 76.5, 42, 'sleep'],
        ['@lion_sleep', 32, 79.4, 40, 'sleep', 600],
        ['🐭', 55, 91.5, 8, 'sleep'],
      ],
    },
    {
      text: 'In the morning the king ran to see. "Daniel! Are you alive?" "Yes, my king! God kept me safe." Not one scratch! The king was so happy that he told everyone about Daniel\'s God.',
      bg: ['#FFC46B', '#FFF3CE'],
      ground: ['#C98450', 30],
      sprites: [
        ['@tomb', 72, 53.4, 56, 'none'],
        ['@sun', 34, 15, 22, 'spin'],
        ['@king', 18, 63.8, 54, 'bounce'],
        ['@daniel', 48, 66.8, 54, 'none'],
        ['@lion', 80, 75.6, 40, 'sway'],
        ['@heart', 33, 38, 9, 'pulse'],
        ['🐭', 62, 91.5, 8, 'bounce', 400],
      ],
    },
  ],
  quiz: [
    {
      q: 'How often did Daniel pray each day?',
      options: [
        ['0️⃣', 'Never'],
        ['🎂', 'On his birthday'],
        ['🙏🏾', 'Three times'],
      ],
      answer: 2,
    },
    {
      q: "Who shut the lions' mouths?",
      options: [
        ['👼🏾', "God's angel"],
        ['🦷', 'A dentist'],
        ['🐭', 'A brave mouse'],
      ],
      answer: 0,
    },
    {
      q: 'How was Daniel in the morning?',
      options: [
        ['🤕', 'Hurt'],
        ['😊', 'Safe and well'],
        ['🦁', 'He had a mane'],
      ],
      answer: 1,
    },
  ],
};
