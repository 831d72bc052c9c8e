import { useEffect, useState, useSyncExternalStore } from 'react';
import { type AudioPlayer, type MediaSource, type PlayState, STILL } from '#/platform/audio.types';
import { isHushed, takeTurn } from '#/platform/hush';
import { observable } from '#/platform/observable';
import { createPlayer as create } from '#/platform/sound';

export type { AudioPlayer, MediaSource, PlayState } from '#/platform/audio.types';
export { setAudioMode } from '#/platform/sound';

interface Options {
  /** Milliseconds between two reports of the place. */
  everyMs?: number;
  /** A short sound, which is heard beside others. */
  effect?: boolean;
}

const heard = observable<{ voice: AudioPlayer | null }>({ voice: null });
const isVoice = () => heard.get().voice !== null;

/** Whether a voice is heard. A film that plays beside it is silent meanwhile. */
export const useVoice = (): boolean => useSyncExternalStore(heard.subscribe, isVoice, isVoice);

/** One is heard at a time, and none during a call or a recording: after it they wait to be started again. */
export function createPlayer(source: MediaSource, { effect = false, ...options }: Options = {}): AudioPlayer {
  const player = create(source, options);
  const { play, pause, remove } = player;
  let isHeard = () => false;
  const fallSilent = () => heard.get().voice === player && heard.set({ voice: null });
  if (!effect)
    player.subscribe(({ playing }) => {
      // A phone goes on by itself with what it stopped when the app left the front, also if a call has brought it back.
      if (playing && isHushed()) pause();
      else if (playing) heard.set({ voice: player });
      else fallSilent();
    });
  player.play = () => {
    if (isHushed()) return;
    if (!effect) isHeard = takeTurn(pause);
    play();
  };
  player.remove = () => {
    if (isHeard()) takeTurn();
    fallSilent();
    remove();
  };
  return player;
}

const keyOf = (source: MediaSource | null) => (typeof source === 'object' ? source?.uri : source);

/** A player for as long as the screen shows and the source stays; null without a source. */
export function useAudio(
  source: MediaSource | null,
  options?: Options,
): { player: AudioPlayer | null; state: PlayState } {
  const [player, setPlayer] = useState<AudioPlayer | null>(null);
  const [state, setState] = useState(STILL);
  useEffect(() => {
    if (source === null) return;
    const made = createPlayer(source, options);
    const off = made.subscribe(setState);
    setPlayer(made);
    setState(made.state);
    return () => {
      off();
      made.remove();
      setPlayer(null);
      setState(STILL);
    };
  }, [keyOf(source)]);
  return { player, state };
}
