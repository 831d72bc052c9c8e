import type { ScenePage } from '#/kids/kit/sprites';

export const ARK_SCENE: ScenePage = {
  bg: ['#8FE3FF', '#E8FBFF'],
  ground: ['#4A9BE8', 30],
  sprites: [
    ['@rainbow', 50, 30, 80, 'pulse'],
    ['@sun', 86, 14, 18, 'spin'],
    ['@cloud', 16, 16, 20, 'drift'],
    ['@ark', 50, 60, 62, 'sway'],
    ['🌊', 12, 92, 16, 'sway'],
    ['🌊', 36, 94, 16, 'sway', 300],
    ['🌊', 62, 92, 16, 'sway', 600],
    ['🌊', 88, 94, 16, 'sway', 200],
  ],
};

/** One for each star, in the order in which they come. */
export const ARK_ANIMALS: readonly string[] = [
  '@dove @sheep @lion @elephant @giraffe @whale @donkey @camel',
  '🐒 🦓 🐢 🦜 🐇 🦛 🦋 🐆 🦩 🐝 🦔 🐧 🦘 🐿️ 🦉 🐞 🐬 🦚 🐊 🦒 🐼 🐨 🦁 🐯 🦊',
  '🐻 🐮 🐷 🐸 🐙 🦀 🐳 🦭 🦦 🦥 🐓 🦢 🦌 🐎 🦬 🐕 🐈 🐹 🦄 🐉 🦕 🦖 🐌 🐠 🦈',
].flatMap((row) => row.split(' '));
