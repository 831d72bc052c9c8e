import { DANGER_ANSWER, inDanger } from '../danger.ts';
import type { Library, Verse } from './knowledge.ts';
import { HOW_TO, OWN_LIFE, PLACES, STORIES, TOPICS, type Topic } from './topics.ts';
import { stem, wordsOf } from './words.ts';

export interface Message {
  role: 'user' | 'model';
  text: string;
}

interface Passage {
  book: number;
  chapter: number;
  from: number;
  to: number;
}

const COMMON = new Set(
  'a about after all also am an and any are as at be because been before being but by can could did do does dont for from get give go had has have he her here him his how i if im in into is it its just know like make may me mean means meaning more my need no not of on one or our out please say says see she should show so some tell than that the their them then there these they thing things this to up us verse verses want was we were what when where which who why will with word words would you your bible god lord question explain answer help'
    .split(' ')
    .map(stem),
);

function nameOf(library: Library, { book, chapter, from, to }: Passage): string {
  const [name, chapters] = library.books[book]!;
  const place = `${name === 'Psalms' ? 'Psalm' : name} ${chapter}`;
  if (from === 1 && to > 1 && to === chapters[chapter - 1]?.length) return place;
  return `${place}:${from}${to > from ? `-${to}` : ''}`;
}

const textOf = (library: Library, { book, chapter, from, to }: Passage): string =>
  (library.books[book]![1][chapter - 1] ?? [])
    .slice(from - 1, to)
    .join(' ')
    .trim();

/** A speech may begin or end outside of the verses. */
function closed(text: string): string {
  const missing = text.split('“').length - text.split('”').length;
  const whole = missing > 0 ? `${text}”` : missing < 0 ? `“${text}` : text;
  return whole.replaceAll('“', '‘').replaceAll('”', '’');
}

const quote = (library: Library, passage: Passage): string =>
  `> “${closed(textOf(library, passage))}”\n> **${nameOf(library, passage)} ${library.version}**`;

/** The places that a text names, as "John 3:16" or "Psalm 23". */
export function passagesIn(library: Library, text: string): Passage[] {
  const found: Passage[] = [];
  for (const [, name = '', chapter, from, to] of text.matchAll(
    /\b((?:[1-3]\s)?[A-Z][a-z]+(?:\sof\s[A-Z][a-z]+)?)\s(\d{1,3})(?::(\d{1,3}))?(?:\s?[-–]\s?(\d{1,3}))?/gi,
  )) {
    const wanted = name
      .toLowerCase()
      .replace(/^psalm$/, 'psalms')
      .replace(/^revelations$/, 'revelation');
    // "read John 3" also matches with the word before the book.
    const last = wanted.split(' ').at(-1);
    const find = (one: string | undefined) =>
      library.books.findIndex(([known]) => known.toLowerCase() === one);
    const whole = find(wanted);
    const book = whole >= 0 ? whole : find(last);
    const verses = library.books[book]?.[1][Number(chapter) - 1];
    if (!verses) continue;
    const start = Math.min(Number(from ?? 1), verses.length);
    const end = from ? Math.min(Math.max(start, Number(to ?? start)), verses.length) : verses.length;
    found.push({ book, chapter: Number(chapter), from: start, to: end });
  }
  return found;
}

/** How strongly a text speaks of something; its signs are beginnings of words. */
function weigh(text: string, signs: string): number {
  const words = ` ${wordsOf(text).join(' ')} `;
  return signs.split(', ').reduce((sum, sign) => {
    const plain = wordsOf(sign).join(' ');
    const whole = plain.length <= 4 && !plain.includes(' ');
    if (!words.includes(whole ? ` ${plain} ` : ` ${plain}`)) return sum;
    return sum + (plain.includes(' ') ? 3 : 1);
  }, 0);
}

function best<Item>(items: Item[], score: (item: Item) => number): Item | null {
  let found: Item | null = null;
  let most = 0;
  for (const item of items) {
    const points = score(item);
    if (points > most) [found, most] = [item, points];
  }
  return found;
}

const topicOf = (text: string): Topic | null => best(TOPICS, ({ signs }) => weigh(text, signs));

/** The verses that hold most of the rarer words asked for. */
function search(library: Library, text: string, most: number, without: Passage[] = []): Verse[] {
  const wanted = [...new Set(wordsOf(text).map(stem))].filter((word) => !COMMON.has(word));
  const points = new Map<number, number>();
  let reach = 0;
  for (const word of wanted) {
    const places = library.index.get(word);
    if (!places) continue;
    const worth = Math.log(library.verses.length / places.length);
    reach += worth;
    for (const place of places) points.set(place, (points.get(place) ?? 0) + worth);
  }
  const isKnown = ({ book, chapter, verse }: Verse) =>
    without.some(
      (one) => one.book === book && one.chapter === chapter && one.from <= verse && verse <= one.to,
    );
  return [...points]
    .map(([place, score]) => {
      const verse = library.verses[place]!;
      return { verse, score, rank: score / (1 + verse.words.length / 60) };
    })
    .filter(({ verse, score }) => score >= reach * 0.45 && !isKnown(verse))
    .sort((a, b) => b.rank - a.rank)
    .slice(0, most)
    .map(({ verse }) => verse);
}

const passageOf = ({ book, chapter, verse }: Verse): Passage => ({ book, chapter, from: verse, to: verse });

/** A devotion that speaks of a topic more than in passing. */
function devotionFor(library: Library, { signs }: Topic): string {
  const found = best(library.devotions, ({ title, text }) => {
    const words = ` ${wordsOf(`${title} ${title} ${text}`).join(' ')} `;
    const told = signs.split(', ').reduce((sum, sign) => sum + words.split(` ${sign}`).length - 1, 0);
    return told >= 4 ? told : 0;
  });
  return found
    ? `\n\nThe devotion **${found.title}** speaks of this too: you find it in the Devotion tab.`
    : '';
}

function topicAnswer(library: Library, topic: Topic, { from = 0, most = 3 } = {}): string {
  const passages = passagesIn(library, topic.verses);
  const chosen = passages.slice(from, from + most);
  return [`## ${topic.title}`, topic.lead, ...chosen.map((passage) => quote(library, passage))].join('\n\n');
}

function explain(library: Library, passages: Passage[]): string {
  const [first] = passages;
  if (!first) return '';
  const chapter = library.books[first.book]![1][first.chapter - 1]!;
  const whole = first.from === 1 && first.to === chapter.length;
  const around: Passage = {
    ...first,
    from: Math.max(1, first.from - 2),
    to: Math.min(chapter.length, first.to + 2),
  };
  const shown = whole ? { ...first, to: Math.min(first.to, 6) } : first;
  const words = textOf(library, shown);
  const others = search(library, words, 3, [first, around]).map(passageOf);
  return [
    `## ${nameOf(library, first)}`,
    quote(library, shown),
    whole
      ? 'So the chapter begins. Read on in the Bible tab; it takes a few minutes.'
      : '### What stands around it',
    whole ? '' : textOf(library, { ...around, to: first.from - 1 }),
    whole ? '' : `**…** ${textOf(library, { ...around, from: first.to + 1 })}`,
    others.length ? '### Verses that share its words' : '',
    ...others.map((passage) => quote(library, passage)),
    '### To think about',
    '- Who speaks here, and to whom?\n- What does it show of God?\n- What would change today if I trusted this?',
    'Tap a word in the Bible tab to see what stands behind it in Greek or Hebrew.',
  ]
    .filter(Boolean)
    .join('\n\n');
}

/** Chapters of a book, or verses of a subject, laid on a number of days. */
function plan(library: Library, text: string, subject: string): string | null {
  const days = Math.min(31, Math.max(2, Number(/(\d+)[\s-]*days?/i.exec(text)?.[1] ?? 7)));
  const asked = `${text} ${subject}`;
  const book = best(library.books, ([name]) =>
    new RegExp(`\\b${name}\\b`, 'i').test(asked) ? name.length : 0,
  );
  if (book) {
    const [name, chapters] = book;
    const count = Math.min(days, chapters.length);
    const lines = Array.from({ length: count }, (_, day) => {
      const from = Math.floor((day * chapters.length) / count) + 1;
      const to = Math.floor(((day + 1) * chapters.length) / count);
      const range = Array.from({ length: to - from + 1 }, (_, at) => `${name} ${from + at}:1`);
      return `- [ ] **Day ${day + 1}:** ${range[0]!.replace(':1', '')}${to > from ? ` to ${to}` : ''} (start at ${range[0]})`;
    });
    return [
      `## ${name} in ${count} days`,
      ...lines,
      '',
      'Save this to your notebook, and tick each day.',
    ].join('\n');
  }
  const topic = topicOf(subject) ?? topicOf(text);
  if (!topic) return null;
  const own = passagesIn(library, topic.verses);
  const more = search(library, topic.signs.replaceAll(',', ' '), days, own).map(passageOf);
  const lines = [...own, ...more]
    .slice(0, days)
    .map((passage, day) => `- [ ] **Day ${day + 1}:** ${nameOf(library, passage)}`);
  return [
    `## ${topic.title}: ${lines.length} days`,
    'Read the verse in the morning, and once more before you sleep.',
    '',
    ...lines,
    '',
    `For each day: ${topic.prayer}`,
  ].join('\n');
}

const FOLLOWS =
  /^(?:explain it more simply|give me more verses|pray with me about this|turn this into a \d+-day plan)/i;
const HELLO =
  /^(?:hi|hello|hey|good (?:morning|afternoon|evening)|shalom|praise god)\b[\s!.,]*(?:veyla)?[\s!.]*$/i;
const THANKS = /^(?:thanks?|thank you|amen|god bless you)\b.{0,24}$/i;
const WHO =
  /\b(?:who|what) are you\b|\bare you (?:an? )?(?:ai|robot|human|person|real)\b|\byour name\b|\bveyla\b.*\b(?:person|real|human|robot|ai)\b|\bwho is veyla\b/i;

const HOW = /^(?:how|where|when|can|could) (?:do|can|could|is|are|does|i|we)\b/i;

const NOTHING = `I found nothing for that. I look things up in the Bible, the devotions and the help centre, so plain words work best. You could ask:

- "Explain John 3:16"
- "Verses about peace"
- "A 7-day plan for the Gospel of Mark"
- "How do I join a home group?"`;

function helpFor(library: Library, text: string): string | null {
  const place = best(PLACES, ([signs]) => weigh(text, signs));
  const aboutApp =
    /\bapp\b|\b(?:do|can) i\b|\binternet\b|\boffline\b|\bwhere\b|\bchurch\b|\bhalvo\b|\bturn on\b|\bopen\b/i.test(
      text,
    );
  const wanted = wordsOf(text)
    .map(stem)
    .filter((word) => !COMMON.has(word));
  const entry = best(library.help, ([question]) => {
    const words = new Set(wordsOf(question).map(stem));
    const hits = wanted.filter((word) => words.has(word)).length;
    return hits >= Math.max(1, Math.ceil(wanted.length / 2)) ? hits : 0;
  });
  if (place && (aboutApp || weigh(text, place[0]) >= 3)) return place[1];
  return aboutApp && entry ? `**${entry[0]}**\n\n${entry[1]}` : null;
}

const OWN = /\b(?:i|im|ive|my|me|we|us|our)\b/;

/** Whether somebody speaks of themselves. A verse that they recall may say "I" as well, and doesn't count. */
function isOwn(text: string, { verses }: Library, [first]: Passage[]): boolean {
  const words = wordsOf(text);
  if (!OWN.test(words.join(' '))) return false;
  const verse =
    first &&
    verses.find(
      (one) => one.book === first.book && one.chapter === first.chapter && one.verse === first.from,
    );
  const shared = words.map(stem).filter((word) => verse?.words.includes(word));
  const telling = new Set(shared.filter((word) => !COMMON.has(word))).size;
  return telling < 3 && (words.length < 4 || shared.length < 0.7 * words.length);
}

/** Answers from what the app holds. It finds and quotes; it doesn't reason, and says so. */
export function answerOffline(library: Library, messages: Message[]): string {
  const questions = messages.filter(({ role }) => role === 'user').map(({ text }) => text.trim());
  const text = questions.at(-1) ?? '';
  // What the talk is about: the newest question that stands by itself.
  const subject = questions.slice(0, -1).findLast((one) => !FOLLOWS.test(one)) ?? '';

  if (inDanger(text)) {
    const near = passagesIn(library, 'Psalms 34:18');
    return [DANGER_ANSWER, ...near.map((passage) => quote(library, passage))].join('\n\n');
  }
  if (HELLO.test(text))
    return 'Hello, and welcome! What is on your heart today? You can ask about a verse, about prayer, about the church, or how something in the app works.';
  if (THANKS.test(text)) return 'You are welcome. God bless you! 🙏';
  if (WHO.test(text))
    return 'I am **Veyla**, a program and not a person. At the moment I work offline: I find verses, devotions and help for you, but I can’t think a question through. For that, talk to a pastor or to your home group.';

  const passages = passagesIn(library, text);
  if (/^explain it more simply/i.test(text)) {
    const about = passagesIn(library, subject);
    const topic = topicOf(subject);
    const passage = about[0] ?? (topic && passagesIn(library, topic.verses)[0]);
    if (!passage) return NOTHING;
    return `I can’t put it into new words by myself, but one sentence is enough to begin with:\n\n${quote(library, { ...passage, to: passage.from })}\n\nRead it aloud, and stress another word each time. Then ask somebody in your home group what they hear in it.`;
  }
  if (/\b(?:plan|days?)\b/i.test(text) && /\bplan\b/i.test(text))
    return plan(library, text, subject) ?? NOTHING;
  if (/^give me more verses/i.test(text)) {
    const topic = topicOf(subject);
    const known = [...passagesIn(library, subject), ...(topic ? passagesIn(library, topic.verses) : [])];
    const rest = topic ? passagesIn(library, topic.verses).slice(3) : [];
    const found = search(library, topic ? topic.signs.replaceAll(',', ' ') : subject, 4 - rest.length, known);
    const more = [...rest, ...found.map(passageOf)];
    return more.length ? more.map((passage) => quote(library, passage)).join('\n\n') : NOTHING;
  }
  if (/\bpray (?:with|for) (?:me|us)\b|\b(?:write|say|give me|make) (?:me )?a prayer\b/i.test(text)) {
    const topic =
      topicOf(text.replace(/\bpray(?:er)?\b/gi, '')) ??
      topicOf(subject) ??
      TOPICS.find(({ title }) => title === 'How to pray')!;
    return `Let us pray. Say it aloud, or make the words your own.\n\n::: box gold ${topic.title}\n_${topic.prayer}_\n:::`;
  }

  const help = passages.length ? null : helpFor(library, text);
  if (help) return help;
  if (passages.length) return explain(library, passages);
  const story = best(STORIES, ([signs]) => weigh(text, signs));
  const topic = topicOf(text);
  if (story && weigh(text, story[0]) >= (topic ? weigh(text, topic.signs) : 0)) {
    const [, place, about] = story;
    return [about, ...passagesIn(library, place).map((passage) => quote(library, passage))].join('\n\n');
  }
  if (topic) {
    const count = Number(/\b(\d)\s+verses?\b/i.exec(text)?.[1] ?? 3);
    return topicAnswer(library, topic, { most: Math.min(5, count) }) + devotionFor(library, topic);
  }
  const found = search(library, text, 4).map(passageOf);
  if (isOwn(text, library, found)) return HOW.test(text) ? HOW_TO : OWN_LIFE;
  if (!found.length) return NOTHING;
  return `These verses hold your words:\n\n${found.map((passage) => quote(library, passage)).join('\n\n')}`;
}

/** Stands under the first answer of a conversation. */
export const OFFLINE_NOTE =
  '\n\n,,This is the offline Veyla: I look things up in the Bible, the devotions and the help centre.,,';
