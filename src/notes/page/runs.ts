import { type InlinePiece, JOINT, type Style } from '#/notes/inline';
import { bare, FROM, plain, type Runs, SIGNS, TO } from '#/notes/page/doc';

const BARE = FROM + TO;

/** The words on both sides of a sign, which goes. */
export function splitAt(runs: Runs, sign: string): [before: Runs, after: Runs] {
  const at = runs.findIndex((run) => run.t.includes(sign));
  if (at < 0) return [runs, []];
  const run = runs[at]!;
  const [left = '', ...right] = run.t.split(sign);
  const part = (t: string): Runs => (t ? [{ ...run, t }] : []);
  return [
    [...runs.slice(0, at), ...part(left)],
    [...part(right.join(sign)), ...runs.slice(at + 1)],
  ];
}

export const unsigned = (runs: Runs): Runs =>
  runs.map((run) => ({ ...run, t: run.t.replace(SIGNS, '') })).filter((run) => run.t);

/** Both signs together where only one of them stood. */
export const caretAt = (runs: Runs, end: 'start' | 'end'): Runs => {
  const near = end === 'start' ? runs[0] : runs.at(-1);
  const sign: InlinePiece = { ...near, t: BARE };
  return end === 'start' ? [sign, ...runs] : [...runs, sign];
};

/** The caret behind so many letters; between two looks it takes the first. */
export function caretBehind(runs: Runs, letters: number): Runs {
  let left = letters;
  return unsigned(runs).map((run) => {
    const at = left;
    left = at > run.t.length ? at - run.t.length : -1;
    return at >= 0 && left < 0 ? { ...run, t: run.t.slice(0, at) + BARE + run.t.slice(at) } : run;
  });
}

/** The line without its first `count` letters, for a typed sign that has done its work. */
export function withoutStart(runs: Runs, count: number): Runs {
  let left = count;
  return runs.flatMap((run) => {
    const letters = [...run.t].filter((letter) => {
      if (left === 0 || letter === FROM || letter === TO) return true;
      left -= letter.length;
      return false;
    });
    return letters.length > 0 ? [{ ...run, t: letters.join('') }] : [];
  });
}

const WORD = /[\p{L}\p{N}_’']/u;

/** A bare caret inside a word becomes the whole word; elsewhere it stays. */
export function widened(runs: Runs): Runs {
  const words = plain(runs);
  const caret = words.indexOf(BARE);
  if (caret < 0) return runs;
  const text = bare(runs);
  let start = caret;
  let end = caret;
  while (start > 0 && WORD.test(text.charAt(start - 1))) start--;
  while (end < text.length && WORD.test(text.charAt(end))) end++;
  if (start === end) return runs;
  const signed: Runs = [];
  let at = 0;
  for (const run of unsigned(runs)) {
    const next = at + run.t.length;
    let t = run.t;
    if (end > at && end <= next) t = t.slice(0, end - at) + TO + t.slice(end - at);
    if (start >= at && start < next) t = t.slice(0, start - at) + FROM + t.slice(start - at);
    signed.push({ ...run, t });
    at = next;
  }
  return signed;
}

/** The runs cut where the selection begins and ends, each with whether it lies inside. */
function cut(runs: Runs, inside: boolean): { run: InlinePiece; inside: boolean }[] {
  let within = inside;
  return runs.flatMap((run) =>
    (run.t.match(/(?!$)\ue000?[^\ue000\ue001]*\ue001?/g) ?? []).map((t) => {
      if (t.includes(FROM)) within = true;
      const part = { run: { ...run, t }, inside: within };
      if (t.includes(TO)) within = false;
      return part;
    }),
  );
}

/**
 * Gives the selected part of one line another look, or what is typed next at a bare caret: a sign that nobody sees
 * holds the look open. `inside`: the selection began in an earlier line.
 */
export const restyle = (runs: Runs, inside: boolean, change: (style: Style) => Style): Runs =>
  cut(runs, inside).map((part) => {
    if (!part.inside) return part.run;
    const { t, ...style } = part.run;
    return { ...change(style), t: t === BARE ? JOINT + t : t };
  });

/** The looks of the selected letters of one line, or of the bare caret. */
export const looks = (runs: Runs, inside: boolean): Style[] =>
  cut(runs, inside)
    .filter(({ run, inside }) => inside && (run.t === BARE || run.t.replace(SIGNS, '').trim()))
    .map((part) => part.run);
