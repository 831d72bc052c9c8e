import { type ReactNode, startTransition, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useInsets } from '#/core/layout';
import { useTrack } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { createStore } from '#/core/store';
import { measureAgain } from '#/platform/measure';
import { shareText } from '#/platform/share';
import { Block } from '#/teaching/book/Block';
import { type BookPart, type BookProgress, minutesOf, nameOf, shareRead } from '#/teaching/book/book';
import { leadOf, quoteText } from '#/teaching/book/bookText';
import { Ending, PreviousPart } from '#/teaching/book/Ending';
import type { Listen } from '#/teaching/book/listen';
import type { PageLook } from '#/teaching/book/looks';
import { Note, PlayerBar } from '#/teaching/book/PlayerBar';
import { BottomBar, TopBar } from '#/teaching/book/ReaderBars';
import type { ReadingProps } from '#/teaching/book/reading.types';

/** The line of the screen, below the top bar, on which the member is taken to read. */
const EYES = 160;
/** More than ever lies between two blocks. */
const GAP = 60;
const AFTER = 400;

interface Place {
  top: number;
  height: number;
}

/** Where the blocks of the page lie, and which of them the member reads. */
function usePlaces(jump: (y: number) => void) {
  const [page] = useState(() => ({
    y: 0,
    places: new Map<number, Place>(),
    /** What is read, and how far into it: stays under the eyes when the letters grow or the phone turns. */
    read: { block: 0, part: 0 },
  }));
  const visibleBlock = () => {
    let block = 0;
    for (const [at, { top }] of page.places) if (top <= page.y + EYES && at > block) block = at;
    return block;
  };
  return {
    page,
    visibleBlock,
    moved(y: number) {
      page.y = y;
      const block = visibleBlock();
      const place = page.places.get(block);
      page.read = { block, part: place ? (y + EYES - place.top) / place.height : 0 };
    },
    placed(at: number, place: Place) {
      // A browser tells so of a page that was hidden.
      if (!place.height) return;
      const before = page.places.get(at);
      page.places.set(at, place);
      if (!before || !page.y || at !== page.read.block) return;
      if (before.top === place.top && before.height === place.height) return;
      jump(Math.max(0, place.top + page.read.part * place.height - EYES));
    },
  };
}

/** False for a moment, in which a cheap phone shows the first lines before it draws dozens of others. */
function useRest(atOnce: boolean): boolean {
  const [whole, setWhole] = useState(atOnce);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setWhole(true)), 60);
    return () => clearTimeout(timer);
  }, []);
  return whole;
}

/** One part of a book as a page that scrolls. */
export function Reading(props: ReadingProps) {
  const { book, parts, ch, look, startY, startBlock, listen, onSave } = props;
  const { colors } = look;
  const part = parts[ch]!;
  const insets = useInsets();
  const scroll = useRef<ScrollView>(null);
  const scrollTo = (y: number, animated: boolean) => scroll.current?.scrollTo({ y, animated });
  const { page, visibleBlock, moved, placed } = usePlaces((y) => jump(y));
  // Known before the page tells of it: only the member's own scrolling moves the bars.
  const jump = (y: number) => {
    page.y = y;
    scrollTo(y, false);
  };
  const [scrolled] = useState(() => createStore(0));
  const on = listen.now.use((now) => now.on);
  const here = listen.now.use((now) => now.ach === ch);
  const [bars, setBars] = useState(true);
  const shown = useTrack(bars ? 1 : 0, 220);
  const opened = useTrack(1, 220, undefined, 0);
  const whole = useRest(startY > 0 || startBlock !== undefined);

  const progress = (y: number, f: number): BookProgress => ({
    ch,
    y,
    pct: shareRead(parts, ch, f),
    label: nameOf(part, 'long'),
  });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    onSave({ ...progress(startY, 0), block: startBlock });
    return () => clearTimeout(timer.current);
  }, []);
  useEffect(() => {
    if (on) setBars(true);
  }, [on]);

  /** The page's height when its blocks last told their places. */
  const measured = useRef(0);
  const follow = (y: number, height: number, seen: number) => {
    // A browser pulls a page back that has become shorter, before any block has told its new place.
    if (height < measured.current - 1) return;
    const step = y - page.y;
    moved(y);
    const f = Math.min(1, Math.max(0, y / Math.max(1, height - seen)));
    scrolled.set(f);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => onSave({ ...progress(y, f), block: visibleBlock() }), AFTER);
    if (on) return;
    if (step > 12 && y > 120) setBars(false);
    else if (step < -12 || y < 60) setBars(true);
  };
  const restored = useRef(startY === 0 && startBlock === undefined);
  const restore = () => {
    // A newer edition may lack the block.
    const isThere = startBlock !== undefined && startBlock < part.blocks.length;
    const block = isThere ? page.places.get(startBlock) : null;
    if (restored.current || !measured.current || block === undefined) return;
    restored.current = true;
    // On a phone that was turned since, or after the voice, only the block tells where it was.
    const into = block ? startY + EYES - block.top : 0;
    const isLast = startBlock === part.blocks.length - 1;
    const elsewhere = block && (into < 0 || (!isLast && into > block.height + GAP));
    jump(elsewhere ? Math.max(0, block.top - EYES) : startY);
  };

  const seg = listen.now.use((now) => (now.ach === ch ? now.seg : -1));
  const active = useIsActive();
  const followed = useRef(-1);
  const catchUp = () => {
    // A hidden page can't scroll, and one that opened hidden doesn't know its places before it shows.
    if (!active || seg === followed.current) return;
    const first = seg < 0 ? undefined : listen.now.get().blocks[0];
    const top = first === undefined || first < 0 ? 0 : page.places.get(first)?.top;
    if (top === undefined) return;
    followed.current = seg;
    if (first !== undefined && Math.abs(top - page.y - 170) > 140) scrollTo(Math.max(0, top - 170), true);
  };
  useEffect(catchUp, [seg, active]);

  // The same for the life of the page, so that no block is drawn again for them.
  const [onBlock] = useState(() => ({
    tap(at: number) {
      if (listen.now.get().ach === ch) listen.toBlock(at);
      else setBars((before) => !before);
    },
    hold: (at: number) => void shareText(quoteText(part.blocks[at]!, book)),
    place: (at: number, place: Place) => newest.current(at, place),
  }));
  const newest = useRef(placed);
  newest.current = (at, place) => {
    placed(at, place);
    if (at === startBlock) restore();
    if (at === listen.now.get().blocks[0]) catchUp();
  };

  return (
    <View style={[styles.page, { backgroundColor: colors.bg }]}>
      <Animated.View style={[styles.page, { opacity: opened }]}>
        <ScrollView
          ref={scroll}
          scrollEventThrottle={32}
          onScroll={({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) =>
            follow(contentOffset.y, contentSize.height, layoutMeasurement.height)
          }
          onContentSizeChange={(_width, height) => {
            measureAgain(scroll.current);
            measured.current = height;
            restore();
          }}
          showsVerticalScrollIndicator={false}
          style={styles.scroll}
          contentContainerStyle={[
            styles.column,
            { paddingTop: insets.top + 74, paddingBottom: insets.bottom + (on ? 170 : 90) },
          ]}
        >
          {ch > 0 && <PreviousPart {...props} />}
          <Head part={part} look={look} />
          <Blocks part={part} whole={whole} look={look} listen={listen} here={here} onBlock={onBlock} />
          {whole && <Ending {...props} />}
        </ScrollView>
      </Animated.View>
      <TopBar
        {...props}
        shown={shown}
        visible={bars}
        onListen={() => void listen.start(ch, visibleBlock())}
      />
      <BottomBar {...props} shown={shown} visible={bars} scrolled={scrolled} />
      {on && <PlayerBar listen={listen} night={look.theme === 'night'} />}
      <Note listen={listen} />
    </View>
  );
}

const FIRST = 6;

interface BlocksProps {
  part: BookPart;
  whole: boolean;
  look: PageLook;
  listen: Listen;
  /** The voice reads this part. */
  here: boolean;
  onBlock: {
    tap(at: number): void;
    hold(at: number): void;
    place(at: number, place: Place): void;
  };
}

function Blocks({ part, whole, look, listen, here, onBlock }: BlocksProps): ReactNode {
  const spoken = listen.now.use((now) => now.blocks);
  const lead = useMemo(() => leadOf(part), [part]);
  return (whole ? part.blocks : part.blocks.slice(0, FIRST)).map((block, at) => (
    <Block
      key={at}
      block={block}
      at={at}
      lead={at === lead}
      lit={here && spoken.includes(at)}
      look={look}
      onTap={onBlock.tap}
      onHold={onBlock.hold}
      onPlace={onBlock.place}
    />
  ));
}

function Head({ part, look }: { part: BookPart; look: PageLook }) {
  const { size, colors, letters } = look;
  const rule = <View style={[styles.rule, { backgroundColor: colors.gold }]} />;
  return (
    <View style={styles.head}>
      <Text style={[styles.kicker, { color: colors.gold }]}>{part.n ? `CHAPTER ${part.n}` : ' '}</Text>
      <Text
        role="heading"
        style={[
          styles.centred,
          { color: colors.ink, fontSize: 1.65 * size, lineHeight: 2.1 * size },
          letters.heavy,
        ]}
      >
        {part.title}
      </Text>
      {part.sub ? <Text style={[styles.sub, { color: colors.accent }]}>{part.sub.toUpperCase()}</Text> : null}
      <View aria-hidden style={styles.ornament}>
        {rule}
        <Text style={{ color: colors.gold, fontSize: 14 }}>✦</Text>
        {rule}
      </View>
      <Text style={[styles.small, { color: colors.soft }]}>{minutesOf(part)} min read</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  // The page keeps what is read under the eyes; a browser that tried the same would move it twice.
  scroll: { overflowAnchor: 'none' } as object,
  page: { flex: 1 },
  column: { width: '100%', maxWidth: 724, alignSelf: 'center', paddingHorizontal: 22 },
  head: { alignItems: 'center', gap: 8, paddingTop: 18, paddingBottom: 28 },
  kicker: { fontSize: 13, lineHeight: 18, fontWeight: '800', letterSpacing: 2.4 },
  centred: { textAlign: 'center' },
  sub: { fontSize: 13, lineHeight: 19, fontWeight: '700', letterSpacing: 1.4, textAlign: 'center' },
  ornament: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 6 },
  rule: { width: 34, height: 1.5 },
  small: { fontSize: 13, lineHeight: 18 },
});
