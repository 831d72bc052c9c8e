import { withoutJoints } from '#/notes/inline';
import { toolbar } from '#/notes/page/bar';
import { colorReader, markRules, palettesOf } from '#/notes/page/colors';
import { docText, readDoc } from '#/notes/page/doc';
import { followTaps } from '#/notes/page/followTaps';
import type { PageCalls, PageMessage, PageOptions, PageSettings, PageTheme } from '#/notes/page/protocol';
import { linkify, unlink } from '#/notes/page/refs';
import { docHtml } from '#/notes/page/render';
import { keepOnLines } from '#/notes/page/ruled';
import { surface as makeSurface } from '#/notes/page/surface';
import { activeTools, toolRunner } from '#/notes/page/tools';
import { followTyping } from '#/notes/page/typing';

declare global {
  interface Window {
    noteOptions: PageOptions;
    ReactNativeWebView?: { postMessage(text: string): void };
    ed: { [Name in keyof PageCalls]: (...values: PageCalls[Name]) => void } & {
      html2md(): string;
      md2html(text: string): string;
    };
  }
}

/** Most milliseconds without typing before the app hears of a change. */
const REPORT = 250;
/** What is told takes at most this part of the time: a short text is told at once, before anything else is tapped. */
const SHARE = 0.1;
/** Somebody may write without such a pause: what the app hasn't heard is lost when it is closed. */
const LONGEST = 2000;
/** Milliseconds between two words to the app about where a moving text stands. */
const MOVING = 100;
const SIZES: Record<string, number> = { hand: 21 };
const FACES = { hand: 'Caveat', type: 'Special Elite' };
const VEILS = { light: 'rgba(255,255,255,.38)', dark: 'rgba(12,4,18,.32)' };

const options = window.noteOptions;
const byId = (id: string): HTMLElement => document.getElementById(id)!;
const [root, frame, behind] = [byId('text'), byId('frame'), byId('behind')];
const page = document.body;

function post(message: PageMessage): void {
  try {
    window.ReactNativeWebView?.postMessage(JSON.stringify(message));
  } catch {
    // Nobody listens; the next change tells the whole text again.
  }
}

function paint(theme: PageTheme): void {
  const { ink, mute, bg, primary, onPrimary, line, link, raised, bar, barInk, rule, box } = theme;
  const values = { ink, mute, bg, primary, line, link, raised, bar, rule, 'on-primary': onPrimary };
  const own = { 'bar-ink': barInk, 'bar-line': line, 'bar-raised': raised, 'bar-mute': mute };
  for (const [name, value] of Object.entries({ ...values, ...own })) {
    document.documentElement.style.setProperty(`--${name}`, value);
  }
  for (const [name, [fill, edge, title]] of Object.entries(box)) {
    document.documentElement.style.setProperty(`--${name}-fill`, fill);
    document.documentElement.style.setProperty(`--${name}-edge`, edge);
    document.documentElement.style.setProperty(`--${name}-ink`, title);
  }
}

const PAPERS = ['plain', 'lined', 'margin', 'grid', 'dots'];
const FONTS = ['sans', 'serif', 'hand', 'type'];
/** A newer app may have written others. */
function knownSettings({ paper, font, size }: PageSettings): PageSettings {
  return {
    paper: PAPERS.includes(paper) ? paper : 'plain',
    font: FONTS.includes(font) ? font : 'sans',
    size: Math.min(5, Math.max(-2, size)),
  };
}

const palettes = palettesOf(options.theme);
const surface = makeSurface(root, palettes, colorReader(options.theme));
let settings = knownSettings(options.page);
let editing = false;
let refs = options.refs;
/** What the app knows of the text; of one that just opened, the page's own reading of it. */
let reported: string | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
/** How long it took to tell the text. */
let cost = 0;
/** When the first change was made that wasn't reported yet. */
let since: number | null = null;

const read = (): string => docText(surface.read());

/** `always`: also a text that the app knows already. */
function report(always = false, flush = false): void {
  clearTimeout(timer);
  since = null;
  const begun = performance.now();
  const md = read();
  cost = performance.now() - begun;
  const same = md === reported;
  if (same && !always) return;
  reported = md;
  post({ type: 'change', md, ...(flush && { flush }), ...(same && { same }) });
}

/** Read once the text shows, and before anything can change it. */
function know(): void {
  reported ??= read();
}
for (const type of ['pointerdown', 'click', 'keydown', 'beforeinput', 'compositionstart', 'paste', 'drop']) {
  document.addEventListener(type, know, { capture: true, once: true });
}

const THINGS = 'li,hr,table,.cols,.box,.fold';
function showHint(): void {
  page.classList.toggle(
    'blank',
    !withoutJoints(root.textContent ?? '').trim() && !root.querySelector(THINGS),
  );
}

function changed(): void {
  showHint();
  clearTimeout(timer);
  since ??= Date.now();
  timer = setTimeout(report, Math.min(REPORT, cost / SHARE, since + LONGEST - Date.now()));
  bar.mark();
}

function applySettings(): void {
  const { paper, font, size } = settings;
  page.classList.remove(...PAPERS, ...FONTS);
  page.classList.add(paper, font);
  page.style.setProperty('--size', `${(SIZES[font] ?? 16.5) + 1.5 * size}px`);
  if (font === 'hand' || font === 'type') needFace(font);
  toLines();
}
const toLines = keepOnLines(root, () => settings.paper === 'lined' || settings.paper === 'margin');

const asked = new Set<string>();
function needFace(font: keyof typeof FACES): void {
  if (!asked.has(font)) post({ type: 'face', font });
  asked.add(font);
}

const runTool = toolRunner({
  surface,
  options,
  settings: () => settings,
  setSettings(change) {
    settings = { ...settings, ...change };
    applySettings();
    post({ type: 'page', ...settings });
    bar.mark();
  },
  ask(k) {
    // What is still unsaid goes out first, and the keyboard closes.
    root.blur();
    report();
    post({ type: 'tool', k });
  },
  changed,
});

const bar = toolbar(options, {
  run: runTool,
  active: () => (editing ? activeTools(surface) : new Set()),
  settings: () => settings,
  selected: () => surface.range().toString(),
  needFaces() {
    needFace('hand');
    needFace('type');
  },
});

followTyping(surface, { changed, runTool });
followTaps(root, {
  isEditing: () => editing,
  post,
  ticking: () => surface.step(''),
  ticked: () => report(true),
});
root.addEventListener('blur', () => {
  if (editing) report();
});
// The title or a sheet of the app has taken over.
window.addEventListener('blur', () => bar.close());
document.addEventListener('selectionchange', () => {
  if (!editing || document.activeElement !== root) return;
  surface.remember();
  bar.mark();
});

const firstInSight = () => [...root.children].find((each) => each.getBoundingClientRect().bottom > 0);

/** References are marked bold while reading and take more room: the first whole line in sight stays in its place. */
function inPlace(change: () => void): void {
  const topOf = (each: Element) => each.getBoundingClientRect().top;
  const block = firstInSight();
  const lines = block ? [block, ...block.querySelectorAll('li,div'), block.nextElementSibling ?? block] : [];
  const line = lines.find((each) => topOf(each) >= 0) ?? block;
  const top = line && topOf(line);
  const untouched = frame.scrollTop === opened;
  change();
  if (top !== undefined) frame.scrollTop += topOf(line!) - top;
  if (untouched) opened = frame.scrollTop;
}

/** How far it is scrolled, as long as it stands where it opened. */
let opened: number | undefined;
function toPlace(): void {
  const { at } = options;
  if (!at) return;
  // The heights of all that stands above it have to be known.
  page.classList.add('whole');
  toLines();
  if (at === 'last') [...root.querySelectorAll('a.ref')].at(-1)?.scrollIntoView({ block: 'center' });
  else frame.scrollTop += (root.children[at.block]?.getBoundingClientRect().top ?? 0) + at.above;
  opened = frame.scrollTop;
}

let telling: ReturnType<typeof setTimeout> | undefined;
function tellSpot(): void {
  telling = undefined;
  const block = firstInSight();
  if (!block) return;
  const above = -block.getBoundingClientRect().top;
  post({ type: 'spot', at: { block: [...root.children].indexOf(block), above } });
}

window.ed = {
  insertMd(text) {
    know();
    runTool(`md:${text}`);
  },
  focus() {
    root.focus();
    surface.toEnd();
  },
  flush() {
    know();
    report(true, true);
  },
  setEditable(on) {
    editing = on;
    inPlace(() => {
      page.classList.toggle('editing', on);
      root.contentEditable = String(on);
      if (on) {
        unlink(root);
        bar.draw();
      } else {
        bar.close();
        linkify(root, refs);
      }
    });
    showHint();
  },
  setRefs(next) {
    refs = next ?? [];
    if (!editing) inPlace(() => linkify(root, refs));
  },
  setBackground(address, tone) {
    page.classList.remove('picture', 'on-light', 'on-dark');
    document.documentElement.style.background = '';
    behind.removeAttribute('style');
    if (!tone) return;
    page.classList.add('picture', `on-${tone}`);
    document.documentElement.style.background = 'transparent';
    if (address) {
      behind.style.backgroundImage = `url(${JSON.stringify(address)})`;
      behind.style.setProperty('--veil', VEILS[tone]);
    }
  },
  setFace(font, files) {
    for (const [weight, base64] of Object.entries(files)) {
      const face = new FontFace(FACES[font], `url(data:font/ttf;base64,${base64})`, { weight });
      // Once read, it changes the words at once; not every browser keeps them in sight by itself.
      face.load().then(
        () => {
          inPlace(() => document.fonts.add(face));
          // The lines break anew: each opening would lead one further.
          if (font === settings.font && frame.scrollTop === opened) toPlace();
        },
        () => {},
      );
    }
  },
  html2md: read,
  md2html: (text) => docHtml(readDoc(text), palettes),
};

paint(options.theme);
document.head.appendChild(document.createElement('style')).textContent = markRules(options.theme);
byId('hint').textContent = options.placeholder;
try {
  document.execCommand('styleWithCSS', false, 'false');
  document.execCommand('defaultParagraphSeparator', false, 'div');
} catch {
  // A browser that refuses these settings writes other markup, which the reader understands too.
}
surface.load(options.md);
applySettings();
window.ed.setEditable(options.editable);
// Folds and boxes have room for a finger below the text, not only on it.
frame.addEventListener('click', (event) => {
  if (editing && event.target === frame) window.ed.focus();
});
frame.addEventListener('scroll', () => {
  telling ??= setTimeout(tellSpot, MOVING);
});
// A tap may lead away at once.
frame.addEventListener('click', () => telling && tellSpot(), true);
post({ type: 'ready' });
requestAnimationFrame(() => {
  toPlace();
  setTimeout(know);
});
