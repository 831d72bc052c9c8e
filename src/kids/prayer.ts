import type { ScenePage } from '#/kids/kit/sprites';

/** The lines of the bedtime prayer, as the narration speaks them. */
export const BEDTIME_LINES = [
  'Dear God, thank you for today. Thank you for the sun, for songs and games, for my family and all my friends.',
  'I am sorry for the wrong things I did. Please keep me safe tonight, and stay with everyone I love.',
  "Thank you, God, for your love, and that you are always near me. In Jesus' name, amen, and good night.",
] as const;

export const BEDTIME_SCENE: ScenePage = {
  bg: ['#0B0B2E', '#3B2A7A'],
  ground: ['#241A52', 26],
  sprites: [
    ['@moon', 76, 20, 30, 'float'],
    ['⭐', 14, 14, 6, 'twinkle'],
    ['✨', 34, 26, 7, 'twinkle', 500],
    ['⭐', 52, 10, 5, 'twinkle', 900],
    ['✨', 90, 44, 6, 'twinkle', 300],
    ['⭐', 10, 44, 5, 'twinkle', 700],
    ['@girl', 34, 66, 40, 'sleep'],
    ['@sheep', 74, 76, 24, 'sleep', 600],
    ['💤', 86, 60, 9, 'float'],
  ],
};
