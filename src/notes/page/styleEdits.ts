import { mapText } from '#/notes/blocks';
import type { Style } from '#/notes/inline';
import { type Doc, FROM, holds, plain, type Runs, TO } from '#/notes/page/doc';
import { caretBehind, looks, restyle, widened } from '#/notes/page/runs';

const eachChosen = (doc: Doc, change: (runs: Runs, inside: boolean) => Runs): Doc => {
  let inside = false;
  return mapText(doc, (runs) => {
    const changed = change(runs, inside);
    inside = (inside || holds(runs, FROM)) && !holds(runs, TO);
    return changed;
  });
};

/** A bare caret acts on the word around it and stays where it is: the next letter would replace a selected word. */
export function onWord(doc: Doc, change: (doc: Doc) => Doc): Doc {
  let letters = -1;
  const wide = mapText(doc, (runs) => {
    const word = widened(runs);
    if (word !== runs) letters = plain(runs).indexOf(FROM);
    return word;
  });
  const changed = change(wide);
  if (letters < 0) return changed;
  return mapText(changed, (runs) => (holds(runs, FROM) ? caretBehind(runs, letters) : runs));
}

const restyled = (doc: Doc, change: (style: Style) => Style): Doc =>
  eachChosen(doc, (runs, inside) => restyle(runs, inside, change));

function looksOf(doc: Doc): Style[] {
  const found: Style[] = [];
  eachChosen(doc, (runs, inside) => {
    found.push(...looks(runs, inside));
    return runs;
  });
  return found;
}

const without = (style: Style, ...marks: (keyof Style)[]): Style =>
  Object.fromEntries(Object.entries(style).filter(([mark]) => !marks.includes(mark as keyof Style)));

type Flag = 'b' | 'i' | 'u' | 's';

/** Takes the mark away where all the selected words have it, else gives it to all. */
export function toggleMark(doc: Doc, mark: Flag): Doc {
  const has = looksOf(doc).every((style) => style[mark]);
  return restyled(doc, (style) => (has ? without(style, mark) : { ...style, [mark]: true }));
}

export function setSize(doc: Doc, size: 'big' | 'sm'): Doc {
  const has = looksOf(doc)[0]?.[size];
  return restyled(doc, (style) => {
    const normal = without(style, 'big', 'sm');
    return has ? normal : { ...normal, [size]: true };
  });
}

export const setColor = (doc: Doc, mark: 'h' | 'c', key: string | null): Doc =>
  restyled(doc, (style) => (key ? { ...style, [mark]: key } : without(style, mark)));

/** Only a link stays a link. */
export const clearStyle = (doc: Doc): Doc => restyled(doc, ({ a }) => (a ? { a } : {}));

/** Links the selected words, or writes the address where nothing is selected. */
export function setLink(doc: Doc, address: string): Doc {
  let isBare = false;
  mapText(doc, (runs) => {
    isBare ||= holds(runs, FROM + TO);
  });
  if (!isBare) return restyled(doc, (style) => ({ ...style, a: address }));
  return mapText(doc, (runs) =>
    runs.flatMap((run) => {
      const [before, after] = run.t.split(FROM + TO);
      if (after === undefined) return [run];
      const { a: _, ...plain } = run;
      return [
        { ...run, t: before! },
        { ...plain, t: address, a: address },
        { ...plain, t: ` ${FROM}${TO}` },
        { ...run, t: after },
      ].filter((part) => part.t);
    }),
  );
}
