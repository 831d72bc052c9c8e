import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { FlatList, GestureResponderEvent, View } from 'react-native';
import { type Reader, useReader, useReaderState } from '#/bible/reader/reader';

const PAUSE = 400;
const RETRY = 120;
/** By then an animated scroll has ended. */
const SETTLED = 700;
const TRIES = 12;
/** A verse that is looked for comes to stand this far down the list. */
const DOWN = 0.2;
/** Height of the bars that act on a choice, with their margin. */
const BAR = 250;
/** From a finger to the end of its line and of the next. */
const LINES = 60;
/** A verse of which less shows has been read. */
const SLIVER = 10;

/**
 * Keeps a list at the place that the reader asks for: at its top, or at the aimed verse once that is among its rows.
 * The answer goes into the list's props.
 */
export function useAim(list: RefObject<FlatList | null>, verses: readonly number[]) {
  const reader = useReader();
  const panel = useReaderState((now) => now.panel);
  const tops = useReaderState((now) => now.tops);
  const verse = useReaderState((now) => now.aim ?? now.left);
  // Each opening has its own, also of the same verse.
  const tint = useReaderState((now) => now.tint);
  const side = useReaderState((now) => now.side);
  const [aim] = useState(() => createAim(list, reader));

  const first = useRef(true);
  useLayoutEffect(() => {
    if (first.current) first.current = false;
    else list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [tops]);

  useEffect(() => {
    if (panel || verse === null || !verses.includes(verse)) return;
    aim.wait(PAUSE, () => aim.reach(verse));
    return aim.stop;
  }, [verse, tint, verses.length, panel, tops]);

  // The other view opens where this one was left.
  useEffect(() => {
    if (side !== reader.state.get().mode) aim.leave();
  }, [side]);

  const chosen = useReaderState(({ words, selection }) => words?.n ?? selection.at(-1));
  useEffect(() => {
    if (chosen !== undefined) aim.uncover(chosen);
  }, [chosen]);

  return aim.props;
}

interface Box {
  y: number;
  height: number;
}

interface Frame extends View {
  getInnerViewRef(): View;
}

const boxOf = (view: Pick<View, 'measureInWindow'>): Promise<Box> =>
  new Promise((resolve) => view.measureInWindow((_x, y, _width, height) => resolve({ y, height })));

function createAim(list: RefObject<FlatList | null>, { rows, state, put }: Reader) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** How far down the screen the list was touched last. */
  let finger = 0;
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const wait = (ms: number, then: () => void) => {
    stop();
    timer = setTimeout(then, ms);
  };

  const frame = () => list.current?.getNativeScrollRef() as Frame | null | undefined;

  /** Where a drawn verse, the list and all of its content stand in the window. */
  async function look(verse: number | undefined): Promise<[at: Box, around: Box, content: Box] | null> {
    const row = rows.get(verse ?? 0);
    const around = frame();
    return row && around ? Promise.all([boxOf(row), boxOf(around), boxOf(around.getInnerViewRef())]) : null;
  }

  /**
   * A long list draws only the rows around what it shows, and its own idea of where the others stand goes wrong when
   * the chapter changes. So a verse out of reach is guessed from the nearest row until it is drawn, then measured.
   */
  async function reach(verse: number, tries = TRIES, closest = Number.POSITIVE_INFINITY): Promise<void> {
    const away = (row: number) => Math.abs(row - verse);
    const nearest = [...rows.keys()].sort((a, b) => away(a) - away(b))[0] ?? 0;
    // A slow phone may need many steps; only those that lead nowhere are counted.
    const left = away(nearest) < closest ? TRIES : tries - 1;
    if (left === 0) return stop();
    const animated = nearest === verse && closest === Number.POSITIVE_INFINITY;
    // Also once it is there: the rows above it that are drawn later push it on.
    wait(animated ? SETTLED : RETRY, () => reach(verse, left, away(nearest)));
    const seen = await look(nearest);
    if (!seen) return;
    const [at, around, content] = seen;
    const guess = (verse - nearest) * at.height;
    const offset = at.y - content.y + guess - DOWN * Math.max(0, around.height - at.height);
    list.current?.scrollToOffset({ offset: Math.max(0, offset), animated });
  }

  /** The bar that a choice brings up must not hide what was chosen; of a verse too high for the rest, its touched line. */
  async function uncover(verse: number): Promise<void> {
    stop();
    const seen = await look(verse);
    if (!seen) return;
    const [at, around, content] = seen;
    const end = around.y + Math.max(LINES + 20, around.height - BAR);
    const by = Math.min(at.y + at.height - end, Math.max(at.y - around.y, finger + LINES - end));
    if (by > 0) list.current?.scrollToOffset({ offset: around.y - content.y + by, animated: true });
  }

  /**
   * Remembers the verse at the top of the list, unless the reader aims at one, the list is still on its way, or the
   * chapter's head shows.
   */
  async function leave(): Promise<void> {
    const before = state.get();
    const list = frame();
    if (before.aim !== null || timer || !list) return;
    const drawn = [...rows].sort(([a], [b]) => a - b);
    // All rows are measured at once, since the list is about to go.
    const [around, ...boxes] = await Promise.all([list, ...drawn.map(([, row]) => row)].map(boxOf));
    const shows = ({ y, height }: Box) => y + height > around!.y + SLIVER && y < around!.y + around!.height;
    // The verse of the last switch has come to stand below others: they would lead further up with every switch.
    if (drawn.some(([verse], i) => verse === before.left && shows(boxes[i]!))) return;
    const top = boxes.findIndex(shows);
    const { aim, tops } = state.get();
    if (aim !== null || tops !== before.tops || !boxes[top]) return;
    if (boxes[top].y < around!.y + DOWN * around!.height) put({ left: drawn[top]![0] });
  }

  /** From here on the member decides. */
  const letGo = () => {
    stop();
    if (state.get().left !== null) put({ left: null });
  };

  return {
    stop,
    wait,
    reach,
    uncover,
    leave,
    props: {
      onTouchStart({ nativeEvent }: GestureResponderEvent) {
        stop();
        finger = nativeEvent.touches[0]?.pageY ?? 0;
      },
      onScrollBeginDrag: letGo,
      // Browsers report touches and the wheel in place of a drag.
      onTouchMove: letGo,
      onWheel: letGo,
    },
  };
}
