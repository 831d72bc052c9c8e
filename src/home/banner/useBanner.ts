import { useEffect, useMemo, useRef, useState } from 'react';
import { afterIntro } from '#/core/intro';
import { useIsActive } from '#/core/navigation';
import { createStore } from '#/core/store';
import { CLIPS } from '#/home/banner/clips';
import { type BannerClip, chapterAt, deckOf, type GatheringInfo } from '#/home/banner/deck';
import { decideSound } from '#/home/banner/sound';
import { useVoice } from '#/platform/audio';
import { type PlayState, STILL } from '#/platform/audio.types';

interface Position {
  index: number;
  time: number;
  paused: boolean;
}

/** For the life of the app: where the banner stands, and what the member said about its sound. */
const kept: { position: Position | null; muted: boolean | null } = { position: null, muted: null };

/** The deck, the clip that plays, and what can be done with it. */
export function useBanner(gathering: GatheringInfo | null) {
  const active = useIsActive();
  const there = gathering !== null;
  // A banner that stands open past midnight keeps its clips.
  const deck = useMemo(() => deckOf(there, new Date()), [there]);
  const [at, setAt] = useState(() => {
    const before = kept.position && kept.position.index < deck.length ? kept.position : null;
    return { index: before?.index ?? 0, from: before?.time ?? 0, clip: deck[before?.index ?? 0]!.key };
  });
  const [paused, setPaused] = useState(() => kept.position?.paused ?? false);
  const [started, setStarted] = useState(kept.position !== null);
  const [quiet, setQuiet] = useState(kept.muted ?? true);
  // A sermon goes on under this screen, and the banner is silent meanwhile unless the member wants to hear both.
  const voice = useVoice();
  const [both, setBoth] = useState(false);
  useEffect(() => setBoth(false), [voice]);
  const muted = quiet || (voice && !both);
  /** It changes several times a second: each part of the banner is drawn again only for what it shows of it. */
  const [played] = useState(() => createStore(STILL));
  /** Counts the rounds through the deck: the gathering's words come in anew. */
  const [run, setRun] = useState(0);
  /** Counts the tries at a film that didn't load: each takes a new player. */
  const [attempt, setAttempt] = useState(0);

  // A deck that shrank may have no such clip any more.
  const index = at.index < deck.length ? at.index : 0;
  const clip: BannerClip = deck[index]!;
  const chapters = clip.key === 'gathering' ? gatheringChapters(gathering) : clip.chapters;
  const chapter = played.use(({ position }) => chapterAt(chapters, position));
  const playing = played.use((now) => now.playing);

  useEffect(() => {
    let open = true;
    decideSound().then((aloud) => {
      if (open && kept.muted === null) setQuiet(!aloud);
    });
    let wait: ReturnType<typeof setTimeout> | undefined;
    if (!started) {
      afterIntro(() => {
        if (open) wait = setTimeout(() => setStarted(true), 150);
      });
    }
    return () => {
      open = false;
      clearTimeout(wait);
    };
  }, []);

  const show = (next: number) => {
    const to = (next + deck.length) % deck.length;
    if (to === 0) setRun((before) => before + 1);
    played.set(STILL);
    setPaused(false);
    setAt({ index: to, from: 0, clip: deck[to]!.key });
  };

  const latest = useRef({ index, paused, show });
  latest.current = { index, paused, show };
  const over = useRef('');
  const onState = (now: PlayState) => {
    const { index: on, paused: held, show: go } = latest.current;
    played.set(now);
    kept.position = { index: on, time: now.position, paused: held };
    if (!now.ended) over.current = '';
    else if (over.current !== clip.key) {
      over.current = clip.key;
      go(on + 1);
    }
  };

  return {
    deck,
    clip,
    index,
    run,
    chapters,
    chapter,
    played,
    playing,
    paused,
    muted,
    show,
    playPause() {
      setPaused(playing);
      if (kept.position) kept.position.paused = playing;
      if (!playing) setStarted(true);
      if (played.get().failed) {
        played.set(STILL);
        setAttempt(attempt + 1);
      }
    },
    toggleSound() {
      kept.muted = !muted;
      setQuiet(!muted);
      setBoth(muted);
    },
    video: {
      source: CLIPS[clip.key],
      position: clip.key === at.clip ? at.from : 0,
      playing: started && active && !paused,
      muted,
      beside: true,
      onState,
    },
    attempt,
    started,
  };
}

const gatheringChapters = (gathering: GatheringInfo | null): BannerClip['chapters'] => [
  [0, gathering ? `${gathering.title} · ${gathering.day}` : ''],
];
