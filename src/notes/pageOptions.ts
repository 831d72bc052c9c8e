import { type ScriptureRef, splitRefs } from '#/core/scripture';
import type { Look } from '#/core/theme';
import { HIGHLIGHTS, TEXT_COLORS } from '#/notes/inline';
import { type Note, tintOf } from '#/notes/note';
import type { PageOptions, PageTheme } from '#/notes/page/protocol';
import { toPage } from '#/platform/toPage';

const BOXES = {
  light: {
    gold: ['#FFF6DE', '#F5D27A', '#7A5200'],
    green: ['#E6F8EC', '#9ADBB2', '#11663A'],
    blue: ['#E7F0FF', '#A8C6F5', '#1D4ED8'],
    pink: ['#FFE9F0', '#F2A9C2', '#A3285A'],
    violet: ['#F0EAFF', '#C6B3F5', '#5B34B5'],
  },
  dark: {
    gold: ['rgba(249,178,51,0.12)', 'rgba(249,178,51,0.35)', '#FFD27A'],
    green: ['rgba(34,184,98,0.12)', 'rgba(34,184,98,0.35)', '#7DE3A8'],
    blue: ['rgba(59,130,246,0.14)', 'rgba(59,130,246,0.38)', '#A9C8FF'],
    pink: ['rgba(229,97,140,0.14)', 'rgba(229,97,140,0.38)', '#FFB0CB'],
    violet: ['rgba(139,92,246,0.15)', 'rgba(139,92,246,0.4)', '#CDBBFF'],
  },
} satisfies Record<string, PageTheme['box']>;

/** The page in the colours of the app's theme, on the note's own. */
function pageTheme({ dark, colors }: Look, color: string): PageTheme {
  const tone = dark ? 'dark' : 'light';
  const hl = Object.entries(HIGHLIGHTS).map(([key, each]) => [key, { bg: each[tone], name: each.name }]);
  const tc = Object.entries(TEXT_COLORS).map(([key, each]) => [key, { c: each[tone], name: each.name }]);
  return {
    ink: colors.ink,
    mute: colors.mute,
    bg: tintOf(color, dark) ?? colors.bg,
    primary: dark ? '#E6A3EE' : colors.primary,
    onPrimary: dark ? '#2A0A2E' : '#FFFFFF',
    // See-through, so that the cells of a table show on every colour of a note.
    line: dark ? 'rgba(255,255,255,0.16)' : 'rgba(58,10,62,0.14)',
    link: colors.link,
    raised: dark ? 'rgba(255,255,255,0.06)' : 'rgba(58,10,62,0.05)',
    bar: dark ? '#1C1020' : '#FFFFFF',
    barInk: colors.ink,
    rule: dark ? 'rgba(255,255,255,0.10)' : 'rgba(58,10,62,0.10)',
    hl: Object.fromEntries(hl),
    tc: Object.fromEntries(tc),
    box: BOXES[tone],
  };
}

export interface Reference {
  text: string;
  ref: ScriptureRef;
}

/** The Bible references of a text, each wording once. */
export function referencesOf(body: string): Reference[] {
  const found = new Map<string, ScriptureRef>();
  for (const { text, ref } of splitRefs(body)) if (ref && !found.has(text)) found.set(text, ref);
  return [...found].map(([text, ref]) => ({ text, ref }));
}

const HINT = 'Start writing… Tip: type "- " for a list, "1. " for numbers, "# " for a heading';

export const optionsFor = (note: Note, look: Look, editable: boolean, refs: Reference[]): PageOptions => ({
  md: note.body,
  theme: pageTheme(look, note.color),
  placeholder: HINT,
  editable,
  page: { paper: note.paper ?? 'plain', font: note.font ?? 'sans', size: note.size ?? 0 },
  refs: refs.map((each) => each.text),
});

/** The packed page with its options in place. */
export const editorHtml = (page: string, options: PageOptions): string =>
  page.replace('null/* options */', () => toPage(options));
