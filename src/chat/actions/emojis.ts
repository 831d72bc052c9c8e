import { tick } from '#/platform/haptics';

/** The reactions that are one tap away. */
export const QUICK = ['🙏', '\u2764\uFE0F', '🙌', '😂', '🔥', '😮', '😢'];

/** What a quick reaction is called by screen readers that don't name emojis. */
export const QUICK_NAMES = ['Amen', 'Love', 'Praise', 'Laugh', 'Fire', 'Wow', 'Sad'];

const FULL =
  '👍 👏 🥰 😍 🤗 😇 ✝️ 🕊️ 👑 💯 ✨ 🎉 💪 🙂 😊 😁 🤣 😅 🥲 😭 😔 🤔 😳 😎 🤩 🥳 😴 🤝 👌 ✌️ 🫶 💜 💛 🧡 💙 💚 🌟 ⭐ 🌍 🎶 📖 ⛪ 🍞 🍷 💐 🌹 ☀️ 🌈';
export const ALL = FULL.split(' ');

/** What a hand feels when a message is chosen. */
export const buzz = tick;
