const WEB = /\b((?:https?:\/\/|www\.)[^\s<>"]*[^\s<>".,:;!?'’”)\]}…])/i;

/** A text with its web addresses taken apart: they stand at the odd places. */
export const webParts = (text: string): string[] => text.split(WEB);

export const addressOf = (link: string): string => (/^www\./i.test(link) ? `https://${link}` : link);

/** A text that runs from right to left: its last line ends where other texts have room for the time. */
export const isLeftward = (text: string): boolean =>
  /^\P{L}*[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/u.test(text);

const FACE = String.raw`\p{Extended_Pictographic}[\uFE0F\p{Emoji_Modifier}]?`;
const EMOJI = String.raw`(?:\p{Regional_Indicator}{2}|${FACE}(?:\u200D${FACE})*)`;
const FEW = new RegExp(String.raw`^\s*(?:${EMOJI}\s*){1,3}$`, 'u');

/** One to three emojis and nothing else: they are shown large. */
export const isFewEmojis = (text: string): boolean => FEW.test(text);
