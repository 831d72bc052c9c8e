import { playing } from '#/core/busy';
import { createStore, type Store } from '#/core/store';
import { type AudioPlayer, createPlayer, type PlayState, setAudioMode } from '#/platform/audio';
import { takeTurn } from '#/platform/hush';
import { type BookPart, type BuiltinBook, nameOf } from '#/teaching/book/book';
import { getTiming, recordingOf } from '#/teaching/book/recordings';
import {
  blockAt,
  type NarrationTiming,
  nextSpeed,
  segmentAt,
  startAt,
  stepFrom,
} from '#/teaching/book/timing';

interface Heard {
  /** A part is being read aloud, or paused. */
  on: boolean;
  /** The part that is read aloud. */
  ach: number | null;
  /** The timing of the part is being fetched. */
  busy: boolean;
  /** What the member should know; empty for nothing. */
  msg: string;
  rate: number;
  playing: boolean;
  time: number;
  dur: number;
  /** The stretch that is spoken now, and its blocks. */
  seg: number;
  blocks: readonly number[];
}

export interface Listen {
  now: Store<Heard>;
  /** Reads a part from one of its blocks on, or with its heading. */
  start(part: number, block?: number): Promise<void>;
  toggle(): void;
  stop(): void;
  jump(step: -1 | 1): void;
  toBlock(block: number): void;
  speed(): void;
  clear(): void;
  /** Frees the sound; nothing can be heard afterwards. */
  close(): void;
}

const NO_BLOCKS: readonly number[] = [];
const SILENT = { on: false, ach: null, playing: false, time: 0, dur: 0, seg: -1, blocks: NO_BLOCKS };
const NOT_RECORDED = 'The audio for this chapter is still being recorded. Please try again a little later.';
const NOT_HEARD = 'Listening needs the internet. Check your connection and try again.';

/**
 * The voice that reads a book, part after part. It hears its player directly: while the app is away, no screen is drawn
 * that could lead it on. `onPart` tells which part follows.
 */
export function createListen(
  book: BuiltinBook,
  parts: readonly BookPart[],
  onPart: (part: number) => void,
): Listen {
  const now = createStore<Heard>({ ...SILENT, busy: false, msg: '', rate: 1 });
  let player: AudioPlayer | null = null;
  let timing: NarrationTiming | null = null;
  /** Where the recording begins once it has loaded. */
  let pending: number | null = null;
  /** Whether nothing else was started while it loaded. */
  let isTurn = () => true;
  /** The latest start or stop; an answer to an earlier one comes too late. */
  let turn = 0;
  let ended = false;
  /** Where the sound was sent, and how often it has told an older place since. */
  let sent: { to: number; late: number } | null = null;

  const change = (part: Partial<Heard>) => now.set((before) => ({ ...before, ...part }));

  const play = () => {
    if (player?.state.ended) seek(0);
    player?.play();
    playing();
  };

  const seek = (to: number) => {
    sent = { to, late: 0 };
    player?.seek(to);
  };

  /** A phone goes on telling the old place for a moment; the page would follow it there and back. */
  function placeOf(position: number): number {
    if (pending !== null) return pending;
    if (sent && Math.abs(position - sent.to) > 1.5 && sent.late < 8) {
      sent.late += 1;
      return sent.to;
    }
    sent = null;
    return position;
  }

  function hear(sound: PlayState): void {
    if (!timing) return;
    if (sound.failed) {
      stop();
      change({ msg: NOT_HEARD });
      return;
    }
    const time = placeOf(sound.position);
    const seg = segmentAt(timing.segs, time);
    change({
      playing: sound.playing,
      time,
      dur: timing.dur || sound.duration,
      seg,
      blocks: timing.segs[seg]?.b ?? NO_BLOCKS,
    });
    if (sound.playing) playing();
    if (sound.loaded && pending !== null) {
      const at = pending;
      pending = null;
      if (at) seek(at);
      player?.setRate(now.get().rate);
      if (isTurn()) play();
    }
    const over = sound.ended && !ended;
    ended = sound.ended;
    if (over) goOn();
  }

  function goOn(): void {
    const next = now.get().ach! + 1;
    if (next < parts.length) {
      void start(next);
      onPart(next);
    } else stop();
  }

  async function start(part: number, block?: number): Promise<void> {
    turn += 1;
    const mine = turn;
    change({ busy: true, msg: '' });
    const found = await getTiming(book.id, part).catch(() => undefined);
    if (turn !== mine) return;
    change({ busy: false });
    if (!found) return change({ msg: found === null ? NOT_RECORDED : NOT_HEARD });
    timing = found;
    pending = startAt(found.segs, block);
    sent = null;
    ended = false;
    change({ ...SILENT, on: true, ach: part, dur: found.dur });
    const source = recordingOf(book.id, part, found);
    isTurn = takeTurn();
    if (player) player.load(source);
    else {
      player = createPlayer(source);
      player.subscribe(hear);
    }
    player.lockScreen({
      title: nameOf(parts[part]!, 'colon'),
      artist: `${book.title} · ${book.speaker}`,
      album: book.title,
    });
    hear(player.state);
  }

  function stop(): void {
    turn += 1;
    timing = null;
    pending = null;
    player?.pause();
    player?.lockScreen(null);
    change({ ...SILENT, busy: false });
  }

  void setAudioMode({ background: true });
  return {
    now,
    start,
    stop,
    toggle() {
      if (now.get().playing) player?.pause();
      else play();
    },
    jump(step) {
      const to = timing && stepFrom(timing.segs, now.get().seg, step);
      if (to !== null) seek(to);
    },
    toBlock(block) {
      const at = timing && blockAt(timing.segs, block);
      if (at === null) return;
      seek(at);
      if (!now.get().playing) play();
    },
    speed() {
      const rate = nextSpeed(now.get().rate);
      change({ rate });
      player?.setRate(rate);
    },
    clear: () => change({ msg: '' }),
    close() {
      stop();
      player?.remove();
      player = null;
      void setAudioMode({ background: false });
    },
  };
}
