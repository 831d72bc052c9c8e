import type { KidsStory } from '#/kids/stories/types';

export const samuel: KidsStory = {
  id: 'samuel',
  title: 'Samuel Hears God',
  ref: '1 Samuel 3',
  colors: ['#7B6BFF', '#4B3FC8'],
  testament: 'old',
  pages: [
    {
      text: "Samuel was a boy who lived in God's house. He helped Eli, the old priest, whose eyes were weak. Every morning Samuel opened the big doors wide. Good morning!",
      bg: ['#FFC96B', '#FFF6E0'],
      ground: ['#B98A5E', 30],
      sprites: [
        ['@sun', 84, 16, 26, 'spin'],
        ['@tent', 42, 45.5, 69, 'none'],
        ['@eli', 76, 65.8, 54, 'none'],
        ['@samuel', 40, 73.1, 42, 'bounce'],
        ['🐓', 14, 87, 14, 'bounce', 300],
      ],
    },
    {
      text: 'One night Samuel was in bed. "Samuel!" called a voice. He ran to Eli. "Here I am!" But Eli said, "I did not call. Go back to sleep."',
      bg: ['#0F1440', '#3C3F8F'],
      ground: ['#5A4A86', 30],
      sprites: [
        ['@moon', 14, 15, 20, 'float'],
        ['⭐', 44, 12, 6, 'twinkle'],
        ['⭐', 62, 20, 5, 'twinkle', 300],
        ['⭐', 90, 12, 6, 'twinkle', 600],
        ['🛏️', 14, 74.4, 22, 'none'],
        ['🕯️', 90, 87.7, 10, 'twinkle'],
        ['@eli', 70, 63.8, 54, 'sleep'],
        ['💤', 87, 42, 10, 'float'],
        ['@samuel', 36, 72, 44, 'walk'],
        ['❓', 43, 40, 10, 'pulse'],
      ],
    },
    {
      text: '"Samuel!" There it was again! And again he ran to Eli. Three times he ran! Poor sleepy Eli. But then Eli understood. "It is God who calls you."',
      bg: ['#1B1A5C', '#7A5CB8'],
      ground: ['#5A4A86', 30],
      sprites: [
        ['✨', 50, 14, 22, 'pulse'],
        ['✨', 20, 16, 12, 'twinkle', 300],
        ['✨', 80, 16, 12, 'twinkle', 700],
        ['@samuel', 31, 71, 46, 'bounce'],
        ['@eli', 65, 62.7, 62, 'sway'],
        ['💡', 41, 40, 10, 'pulse'],
        ['🕯️', 90, 87.7, 10, 'twinkle'],
      ],
    },
    {
      text: '"Next time," said Eli, "say this: Speak, Lord, I am listening." So Samuel went back to his bed. He lay very still, and opened his ears as wide as wide.',
      bg: ['#0F1440', '#3C3F8F'],
      ground: ['#5A4A86', 32],
      sprites: [
        ['@moon', 78, 22, 34, 'float'],
        ['⭐', 14, 14, 6, 'twinkle'],
        ['⭐', 36, 22, 5, 'twinkle', 400],
        ['⭐', 54, 11, 6, 'twinkle', 900],
        ['@eli', 88, 62.4, 26, 'sleep'],
        ['🛏️', 40, 74, 56, 'none'],
        ['@samuel_pray', 42, 64, 40, 'none'],
        ['👂🏾', 17, 48, 12, 'pulse'],
      ],
    },
    {
      text: '"Samuel! Samuel!" "Speak," said Samuel, "I am listening." And God talked with him. Samuel grew up, and all his life he told people what God said.',
      bg: ['#2B2A78', '#E0A8E0'],
      ground: ['#5A4A86', 30],
      sprites: [
        ['✨', 50, 16, 24, 'pulse'],
        ['✨', 22, 26, 13, 'twinkle', 300],
        ['✨', 79, 26, 13, 'twinkle', 700],
        ['⭐', 33, 11, 6, 'twinkle'],
        ['⭐', 68, 10, 6, 'twinkle', 500],
        ['⭐', 90, 12, 6, 'twinkle', 900],
        ['@samuel_pray', 48, 64.3, 62, 'none'],
        ['@heart', 82, 52, 11, 'rise', 400],
        ['🕯️', 13, 86.3, 13, 'twinkle'],
      ],
    },
  ],
  quiz: [
    {
      q: 'Whom did Samuel run to at night?',
      options: [
        ['👴🏾', 'Old Eli'],
        ['👑', 'King David'],
        ['🐓', 'The rooster'],
      ],
      answer: 0,
    },
    {
      q: 'Who was calling Samuel?',
      options: [
        ['🦉', 'An owl'],
        ['✨', 'God'],
        ['🐐', 'A goat'],
      ],
      answer: 1,
    },
    {
      q: 'What did Samuel say to God?',
      options: [
        ['🙉', 'Not now, please'],
        ['😴', 'I am sleeping'],
        ['👂🏾', 'I am listening'],
      ],
      answer: 2,
    },
  ],
};
