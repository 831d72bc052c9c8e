import { useEffect, useMemo, useState } from 'react';
import { type InterlinearChapter, loadInterlinear } from '#/bible/interlinear';
import { PLACE_KEY, readerPlace, soundPlace } from '#/bible/places';
import type { Reader } from '#/bible/reader/reader';
import { nextPlace, secondsToRead, soundSettings } from '#/bible/reader/steps';
import { useStreak, useToday } from '#/bible/streak';
import { loadBook, useBible } from '#/bible/text';
import { loadXref } from '#/bible/xref';
import { kv } from '#/core/kv';
import { useIsActive } from '#/core/navigation';
import { isForeground } from '#/platform/appState';

const OFFLINE =
  'Connect to the internet once to download this chapter in Hebrew/Greek. After that it works offline.';
const NEXT_AHEAD = 1500;

/** Leaves work that nobody waits for until the new chapter is on the screen. Gives the way to call it off. */
function afterPaint(work: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(work);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

/** Follows a value once everything else that changed with it has been painted. */
export function useLater<Value>(value: Value): Value {
  const [later, setLater] = useState(value);
  useEffect(() => afterPaint(() => setLater(value)), [value]);
  return later;
}

/** Takes up the stored place and settings, and keeps them from then on. True once the reader may be drawn. */
export function usePlaceMemory({ state, put, move }: Reader, linked: boolean): boolean {
  const [known] = useState(linked || readerPlace.loaded || readerPlace.known);
  const placeRead = state.use((now) => now.placeRead);

  useEffect(() => {
    let mounted = true;
    const first = state.get();
    kv.getJson(PLACE_KEY).then((stored) => {
      if (!mounted) return;
      const { mode, ...settings } = soundSettings(stored);
      put({ ...settings, ...(mode && { side: mode }) });
      const { book, chapter, version } = state.get();
      // A link or a step that came meanwhile is newer than what is stored.
      const moved = book !== first.book || chapter !== first.chapter || version !== first.version;
      const place = linked || moved || readerPlace.known ? {} : soundPlace(stored);
      move({ ...place, ...(mode && { mode }), placeRead: true });
    });
    return () => {
      mounted = false;
    };
  }, []);

  const kept = state.use(({ version, book, chapter, size, font, mode, refs }) =>
    JSON.stringify({ version, book, chapter, size, font, mode, refs }),
  );
  useEffect(() => {
    const { version, book, chapter } = state.get();
    Object.assign(readerPlace, { version, book, chapter });
    if (!placeRead) return undefined;
    readerPlace.known = true;
    return afterPaint(() => kv.setText(PLACE_KEY, kept));
  }, [kept, placeRead]);

  return known || placeRead;
}

/** The texts of the open chapter, as far as they are here: verse n stands at n - 1. */
export function useChapterText({ state }: Reader): readonly string[] {
  const version = state.use((now) => now.version);
  const book = state.use((now) => now.book);
  const chapter = state.use((now) => now.chapter);
  const ready = useBible(version, book, chapter);
  return useMemo(() => loadBook(version, book)[chapter] ?? [], [version, book, chapter, ready]);
}

/** Brings what belongs to a chapter besides its text: links, original words, the member's notes on it. */
export function useChapterExtras({ state, put, readNotes }: Reader): void {
  const book = state.use((now) => now.book);
  const chapter = state.use((now) => now.chapter);
  const tries = state.use((now) => now.tries);
  const active = useIsActive();

  useEffect(() => {
    let shown = true;
    const off = afterPaint(() => loadXref(book, chapter).then((links) => shown && put({ links })));
    return () => {
      shown = false;
      off();
    };
  }, [book, chapter]);

  useEffect(() => {
    let shown = true;
    const take = (original: InterlinearChapter) => {
      if (!shown) return;
      put({ original });
      const next = nextPlace({ book, chapter });
      if (next) setTimeout(() => loadInterlinear(next.book, next.chapter).catch(() => {}), NEXT_AHEAD);
    };
    const fail = () => shown && put({ originalError: OFFLINE });
    const off = afterPaint(() => loadInterlinear(book, chapter).then(take, fail));
    return () => {
      shown = false;
      off();
    };
  }, [book, chapter, tries]);

  useEffect(() => (active ? afterPaint(readNotes) : undefined), [active, book, chapter]);
}

export function useReadToday({ state }: Reader): boolean {
  const { days } = useStreak();
  const today = useToday();
  const key = state.use(({ book, chapter }) => `${book}:${chapter}`);
  return days[today]?.refs.includes(key) ?? false;
}

/** Counts a chapter as read once it was long enough in front of a member. */
export function useReadingTimer({ state, credit }: Reader, verses: number, readToday: boolean): void {
  const active = useIsActive();
  const panel = state.use((now) => now.panel);
  const book = state.use((now) => now.book);
  const chapter = state.use((now) => now.chapter);
  useEffect(() => {
    if (!active || panel || verses === 0 || readToday) return;
    let seconds = 0;
    const timer = setInterval(() => {
      if (!isForeground()) return;
      seconds++;
      if (seconds < secondsToRead(verses)) return;
      clearInterval(timer);
      credit(seconds);
    }, 1000);
    return () => clearInterval(timer);
  }, [active, panel, book, chapter, verses, readToday]);
}
