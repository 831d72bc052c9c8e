/** The members of the demonstration church. Every one of them is invented. */
export interface Person {
  name: string;
  username: string;
  /** Number of the portrait in supabase/seed/avatars. */
  portrait: number;
  /** How long ago they joined. */
  days: number;
  /** A file of supabase/seed/pictures behind the name on their page. */
  cover?: string;
  title?: string;
  bio?: string;
  verse?: string;
  /** Days until the next birthday. */
  birthday?: number;
  /** `administrator` may do everything; `leader` leads without being one. */
  leads?: 'administrator' | 'leader';
  verified?: boolean;
  /** Only followers see what they post. */
  quiet?: boolean;
}

const people = {
  daniel: {
    name: 'Daniel Lubwama',
    username: 'pastordaniel',
    portrait: 1,
    days: 1460,
    cover: 'bible',
    title: 'Senior Pastor',
    bio: 'Husband of Rebecca, father of three, servant of this family. My door is open on Thursdays, and there is tea.',
    verse: 'Philippians 1:6',
    birthday: 74,
    leads: 'administrator',
    verified: true,
  },
  rebecca: {
    name: 'Rebecca Lubwama',
    username: 'rebecca.lubwama',
    portrait: 2,
    days: 1460,
    title: 'Women’s Ministry',
    bio: 'I collect recipes, grandmothers’ proverbs and people who say they are “just passing by”.',
    verse: 'Proverbs 31:25',
    birthday: 12,
    leads: 'leader',
    verified: true,
  },
  esther: {
    name: 'Esther Nansubuga',
    username: 'esther',
    portrait: 11,
    days: 1205,
    cover: 'church',
    title: 'Church Administrator',
    bio: 'If it has a key, a form or a date, ask me. If it has a cake, invite me.',
    verse: '1 Corinthians 14:40',
    birthday: 118,
    leads: 'administrator',
    verified: true,
  },
  samuel: {
    name: 'Samuel Katende',
    username: 'sam.katende',
    portrait: 8,
    days: 980,
    cover: 'campus',
    title: 'Communities Coordinator',
    bio: 'Walks from hostel to hostel with a Bible and too many chapatis. Youth on Fridays.',
    verse: 'Acts 2:46',
    birthday: 201,
    leads: 'leader',
  },
  ruth: {
    name: 'Ruth Nakitto',
    username: 'ruth.nakitto',
    portrait: 4,
    days: 640,
    cover: 'sunrise',
    bio: 'Nurse, alto, early riser against my will.',
    verse: 'Psalm 121',
    birthday: 33,
  },
  joan: {
    name: 'Joan Kemigisha',
    username: 'joan.k',
    portrait: 6,
    days: 165,
    cover: 'baptism',
    bio: 'I teach Primary Four. They teach me patience.',
    verse: 'Isaiah 40:31',
    birthday: 66,
  },
  miriam: {
    name: 'Miriam Kirabo',
    username: 'miriam_sings',
    portrait: 15,
    days: 1120,
    cover: 'choir',
    title: 'Worship Leader',
    bio: 'Choir on Saturdays at three. Three means three.',
    verse: 'Psalm 96:1',
    birthday: 152,
    leads: 'leader',
  },
  charles: {
    name: 'Charles Ssebunya',
    username: 'mwalimu.charles',
    portrait: 26,
    days: 1390,
    title: 'Elder, Bible Study',
    bio: 'Taught geography for 36 years. Still cannot pass a map without stopping.',
    verse: '2 Timothy 3:16',
    birthday: 90,
    leads: 'leader',
  },
  florence: {
    name: 'Florence Nabukenya',
    username: 'jjajja.florence',
    portrait: 7,
    days: 1455,
    bio: 'Grandmother of eleven, and of anybody who comes hungry.',
    verse: 'Psalm 71:18',
    birthday: 0,
  },
  erisa: {
    name: 'Erisa Kiggundu',
    username: 'mzee.erisa',
    portrait: 10,
    days: 1450,
    cover: 'prayer',
    title: 'Elder, Prayer',
    bio: 'Up at five with my radio off. The Lord speaks more quietly than the news.',
    verse: 'Lamentations 3:22-23',
    birthday: 240,
  },
  gideon: {
    name: 'Gideon Ocan',
    username: 'rev.ocan',
    portrait: 3,
    days: 700,
    title: 'Visiting Teacher',
    bio: 'Retired from the pulpit, not from the Gospel. Gulu and Kampala.',
    verse: 'Romans 5:1-5',
    birthday: 310,
  },
  moses: {
    name: 'Moses Tumwine',
    username: 'moses.tumwine',
    portrait: 12,
    days: 860,
    title: 'Finance',
    bio: 'I count things twice. Blessings too.',
    verse: 'Luke 16:10',
    birthday: 182,
  },
  harriet: {
    name: 'Harriet Akello',
    username: 'harriet.cooks',
    portrait: 9,
    days: 1010,
    cover: 'meal',
    title: 'Hospitality',
    bio: 'Nobody leaves this compound without eating. Nobody.',
    verse: 'Hebrews 13:2',
    birthday: 47,
  },
  wilson: {
    name: 'Wilson Byaruhanga',
    username: 'wilson.b',
    portrait: 16,
    days: 1300,
    bio: 'Cows in Mbarara, grandchildren in Ntinda, heart in both.',
    verse: 'Psalm 23',
    birthday: 275,
  },
  agnes: {
    name: 'Agnes Najjuma',
    username: 'agnes.najjuma',
    portrait: 21,
    days: 1280,
    bio: 'Send me your prayer and I will write it in the green book.',
    verse: 'Philippians 4:6',
    birthday: 131,
  },
  margaret: {
    name: 'Margaret Kabahuma',
    username: 'margaret.k',
    portrait: 32,
    days: 930,
    title: 'Welfare',
    bio: 'Retired midwife. Half of Kikoni was once smaller than my handbag.',
    verse: 'Isaiah 46:4',
    birthday: 220,
  },
  teopista: {
    name: 'Teopista Namuli',
    username: 'teopista',
    portrait: 25,
    days: 1190,
    bio: 'Tomatoes, onions and encouragement. Wandegeya market, third row.',
    verse: 'Matthew 6:26',
    birthday: 19,
  },
  diana: {
    name: 'Diana Kyomugisha',
    username: 'diana.kyomugisha',
    portrait: 19,
    days: 540,
    cover: 'flowers',
    bio: 'Advocate by day. Bride by and by.',
    verse: 'Micah 6:8',
    birthday: 99,
  },
  arthur: {
    name: 'Arthur Kwesiga',
    username: 'arthur.kwesiga',
    portrait: 30,
    days: 760,
    bio: 'Learning to dance before the wedding. Pray for my feet, and for Diana’s.',
    verse: 'Song of Songs 8:7',
    birthday: 28,
  },
  sharon: {
    name: 'Sharon Babirye',
    username: 'sharon.babirye',
    portrait: 17,
    days: 420,
    title: 'Sunday School',
    bio: 'Older twin by eleven minutes, and I have never let him forget it.',
    verse: 'Mark 10:14',
    birthday: 7,
  },
  emmanuel: {
    name: 'Emmanuel Kato',
    username: 'kato_emma',
    portrait: 24,
    days: 420,
    cover: 'football',
    bio: 'Younger twin. Better at football. Goalkeeper of the Friday team.',
    verse: 'Joshua 1:9',
    birthday: 7,
  },
  joel: {
    name: 'Joel Wabwire',
    username: 'joel.strings',
    portrait: 14,
    days: 590,
    bio: 'Guitar, adungu, and whatever else has strings.',
    verse: 'Psalm 33:3',
    birthday: 167,
  },
  timothy: {
    name: 'Timothy Mukisa',
    username: 'timothy.m',
    portrait: 20,
    days: 480,
    bio: 'Tenor. Pharmacy student. Usually humming in the library.',
    verse: '1 Timothy 4:12',
    birthday: 58,
  },
  phiona: {
    name: 'Phiona Nabirye',
    username: 'phiona.n',
    portrait: 29,
    days: 510,
    bio: 'Soprano, tailor, aunt of the two loudest boys in Sunday School.',
    verse: 'Zephaniah 3:17',
    birthday: 194,
  },
  stella: {
    name: 'Stella Anyango',
    username: 'stella.stitches',
    portrait: 23,
    days: 365,
    bio: 'I sew kitenge. If your trousers fit on Sunday, you know whom to thank.',
    verse: 'Exodus 35:35',
    birthday: 256,
  },
  peter: {
    name: 'Peter Lokiru',
    username: 'peter.frames',
    portrait: 22,
    days: 610,
    title: 'Media',
    bio: 'Behind the camera so that I needn’t smile in front of it.',
    verse: 'Psalm 19:1',
    birthday: 80,
  },
  isaac: {
    name: 'Isaac Odongo',
    username: 'isaac.sound',
    portrait: 18,
    days: 330,
    bio: 'Sound desk. When nobody notices me, it was a good Sunday.',
    verse: '1 Kings 19:12',
    birthday: 143,
  },
  brian: {
    name: 'Brian Mugabi',
    username: 'brian.mugabi',
    portrait: 5,
    days: 215,
    bio: 'Computer science, second year. Powered by rolex and grace.',
    verse: 'Jeremiah 29:11',
    birthday: 2,
  },
  patience: {
    name: 'Patience Atim',
    username: 'patience.atim',
    portrait: 13,
    days: 190,
    bio: 'My parents named me in faith.',
    verse: 'James 1:4',
    birthday: 111,
  },
  lydia: {
    name: 'Lydia Asiimwe',
    username: 'lydia.a',
    portrait: 27,
    days: 405,
    bio: 'New mother. If I answer at 3 am, that is why.',
    verse: 'Psalm 127:3',
    birthday: 37,
    quiet: true,
  },
  godfrey: {
    name: 'Godfrey Wafula',
    username: 'godfrey.drives',
    portrait: 28,
    days: 720,
    bio: 'I drive the church van. Seat belts first, then singing.',
    verse: 'Psalm 121:8',
    birthday: 230,
  },
  winnie: {
    name: 'Winnie Achieng',
    username: 'winnie.bakes',
    portrait: 31,
    days: 26,
    bio: 'Baker from Kisumu, new in town. My mandazi speak for me.',
    verse: 'Psalm 34:8',
    birthday: 171,
  },
} satisfies Record<string, Person>;

export type Who = keyof typeof people;
export const PEOPLE: Record<Who, Person> = people;
export const everybody = Object.keys(PEOPLE) as Who[];

/** Ids stay the same from one seeding to the next, so that a repeat after a break replaces and never doubles. */
export const idOf = (who: Who): string =>
  `5eed0000-0000-4000-8000-${String(everybody.indexOf(who) + 1).padStart(12, '0')}`;

export interface SignIn {
  who: 'administrator' | 'leader' | 'shepherd' | 'finance' | 'member' | 'friend';
  email: string;
  password: string;
  name: string;
}

const signIn = (who: SignIn['who'], person: Who): SignIn => ({
  who,
  email: emailOf(person),
  password: 'welcome-home',
  name: PEOPLE[person].name,
});
export const emailOf = (who: Who): string => `${who}@example.org`;

/** Those whom a newcomer can sign in as. */
export const SIGN_INS: SignIn[] = [
  signIn('administrator', 'esther'),
  signIn('leader', 'samuel'),
  signIn('shepherd', 'patience'),
  signIn('finance', 'moses'),
  signIn('member', 'ruth'),
  signIn('friend', 'joan'),
];
