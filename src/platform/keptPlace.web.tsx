import { Component, createRef } from 'react';
import { View } from 'react-native';

/** Whoever is as near to the first row sees the next one come, where the browser lets them. */
const NEAR = 80;
/** While a list moves, it tells so more often. */
const RESTS = 200;
/** By then it is where it was sent, also on a slow phone. */
const ARRIVES = 1500;
/** Under a finger, and after it, Chromium's list goes on from wherever it is put. */
const GOES_ON = CSS.supports('overflow-anchor', 'auto');

/** The first row in sight, and how far it is from the edge. */
interface Held {
  row: HTMLElement;
  way: number;
}

/**
 * The head of a list that keeps in place what is read while rows come in before it. With each of them the list guesses
 * anew how high those are that it doesn't draw. Safari lets all that follows move, Chromium now and then a row, and with
 * a finger on the list most of them. A list that would be stopped by this is left to the browser: one on its way to a
 * message, and in Safari any that moves.
 */
export class KeptPlace extends Component {
  private head = createRef<View>();
  private place = 0;
  private movesUntil = 0;
  /** What was missing to the right place, where the list ended too early. */
  private due = 0;

  private get rows(): HTMLElement {
    return (this.head.current as unknown as HTMLElement).parentElement!.parentElement!;
  }

  private get page(): HTMLElement {
    return this.rows.parentElement!;
  }

  override componentDidMount() {
    const { page } = this;
    const moves = (ms: number) => {
      this.movesUntil = Math.max(this.movesUntil, performance.now() + ms);
    };
    const scrolled = () => {
      if (page.scrollTop === this.place) return;
      this.due = 0;
      if (!GOES_ON || performance.now() < this.movesUntil) moves(RESTS);
    };
    page.addEventListener('scroll', scrolled, { passive: true });
    const scroll = page.scroll.bind(page) as (to?: ScrollToOptions) => void;
    page.scroll = (to?: unknown) => {
      this.due = 0;
      moves(ARRIVES);
      scroll(to as ScrollToOptions);
    };
  }

  override getSnapshotBeforeUpdate(): Held | null {
    const { scrollTop } = this.page;
    if (scrollTop <= NEAR || performance.now() < this.movesUntil) return null;
    const row = ([...this.rows.children] as HTMLElement[]).find(
      ({ offsetTop, offsetHeight }) => offsetTop + offsetHeight > scrollTop,
    );
    return row ? { row, way: row.offsetTop - scrollTop - this.due } : null;
  }

  override componentDidUpdate(_props: object, _state: object, held: Held | null) {
    if (!held?.row.isConnected) return;
    const { page } = this;
    // Asked where the row is, the browser first does what it does by itself.
    const off = () => held.row.offsetTop - page.scrollTop - held.way;
    if (off()) page.scrollTop += off();
    this.due = off();
    this.place = page.scrollTop;
  }

  override render() {
    return <View ref={this.head} />;
  }
}
