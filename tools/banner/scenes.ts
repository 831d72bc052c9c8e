import type { BannerClip } from '../../src/home/banner/deck.ts';

/** What a chapter of a clip shows; its caption and its start come from the deck. */
export interface Scene {
  /** A screen of the app, by its name in `screens.ts`, inside a drawn phone. */
  screen?: string;
  /** A picture of the demonstration church behind everything. */
  picture?: string;
  /** Signs of other services (by their name among the icons, with a colour of each). */
  signs?: [icon: string, colour: string][];
  /** Drawings of the children's corner: file, left and foot in % of the picture, height in %. */
  figures?: [file: string, left: number, foot: number, tall: number][];
  /** The church's own emblem. */
  emblem?: true;
  /** The sphere that stands for the assistant. */
  orb?: true;
  under?: string;
  /** Without words: the app lays its own over it. */
  bare?: true;
}

const ONLINE: Record<string, [string, string]> = {
  youtube: ['logo-youtube', '#FF0033'],
  facebook: ['logo-facebook', '#1877F2'],
  instagram: ['logo-instagram', '#E1306C'],
  tiktok: ['logo-tiktok', '#111111'],
  x: ['logo-x', '#111111'],
  whatsapp: ['logo-whatsapp', '#25D366'],
};
const signs = Object.values(ONLINE);

export const SCENES: Record<BannerClip['key'], Scene[]> = {
  birthday: [
    { picture: 'flowers', under: 'The whole church celebrates with you' },
    { picture: 'meal', under: 'Grace, joy and many more years' },
  ],
  gathering: [{ picture: 'church', bare: true }],
  welcome: [
    { emblem: true, under: 'One family, every day of the week' },
    { picture: 'prayer', under: 'Knowing Christ, and making him known' },
    { screen: 'sermons', under: 'Watch again, or live' },
    { screen: 'church', under: 'The whole church in one room' },
    { screen: 'profile', under: 'See who is who' },
    { screen: 'private', under: 'Write, speak, send pictures' },
    { screen: 'meet', under: 'Pray and study face to face' },
    { screen: 'notes', under: 'Keep what you heard' },
    { screen: 'bible', under: 'Nine versions, also without a network' },
    { screen: 'devotion', under: 'A word for every morning' },
    { screen: 'updates', under: 'Never miss what happens' },
    { screen: 'wall', under: 'Nobody prays alone' },
    { signs, under: 'Wherever you are' },
    ...signs.map((sign) => ({ signs: [sign] })),
    { signs, under: 'Follow, share, invite' },
    { emblem: true, picture: 'sunrise', under: 'We are glad that you are here' },
  ],
  theme: [
    { picture: 'church', under: 'Church goes on when the doors close' },
    { picture: 'campus', under: 'At school and at work' },
    { picture: 'football', under: 'In all that you do' },
    { picture: 'sunrise', under: 'Matthew 5:14' },
  ],
  rozu: [
    { orb: true, under: 'The church’s own assistant' },
    { screen: 'ask', under: 'Ask about any verse' },
    { screen: 'ask-prepare', under: 'Sermons, lessons, small groups' },
    { picture: 'prayer', orb: true, under: 'At any hour' },
    { screen: 'ask-encourage', under: 'A verse when you need one' },
    { screen: 'ask-call', under: 'Just talk' },
    { orb: true, picture: 'sunrise', under: 'Tap Veyla AI on your home page' },
  ],
  ocfilm: [
    { screen: 'feed', under: 'Clips of the church family' },
    { screen: 'feed-next', under: 'Up for the next one' },
    { screen: 'feed-like', under: 'Heart, amen, fire, praise' },
    { screen: 'feed-comments', under: 'Say what it means to you' },
    { screen: 'feed-compose', under: 'Film, choose a song, post' },
    { screen: 'home', under: 'One tap away' },
  ],
  kids: [
    { screen: 'kids', figures: [['kidslogo', 8, 6, 46]], under: 'Come in and play' },
    {
      figures: [
        ['noah', 8, 4, 62],
        ['ark', 28, 2, 52],
        ['david', 62, 4, 52],
        ['jonah', 80, 4, 48],
      ],
      under: 'From the garden to the empty tomb',
    },
    { screen: 'kids-cartoons' },
    { screen: 'kids-verse' },
    { screen: 'kids-paint' },
    {
      figures: [
        ['moon', 80, 66, 24],
        ['samuel_pray', 30, 4, 52],
        ['lion_sleep', 58, 3, 30],
      ],
      under: 'Good night, and God bless you',
    },
    { screen: 'kids-match' },
    { screen: 'kids-quiz' },
    { screen: 'kids-words', figures: [['noah', 8, 4, 54]] },
    { screen: 'kids-ark' },
    {
      figures: [
        ['kid_girl', 12, 4, 46],
        ['jesus', 38, 3, 62],
        ['kid_boy', 62, 4, 46],
        ['sheep', 80, 3, 28],
      ],
      under: 'Only a grown-up can open the door',
    },
  ],
};
