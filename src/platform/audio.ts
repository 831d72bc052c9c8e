import { useEffect, useState } from 'react';
import { type AudioPlayer, type MediaSource, type PlayState, STILL } from '#/platform/audio.types';
import { onHush } from '#/platform/hush';
import { createPlayer as create } from '#/platform/sound';

export type { AudioPlayer, MediaSource, PlayState } from '#/platform/audio.types';
export { setAudioMode } from '#/platform/sound';

export function createPlayer(...of: Parameters<typeof create>): AudioPlayer {
  const player = create(...of);
  const off = onHush(player.pause);
  const { remove } = player;
  player.remove = () => {
    off();
    remove();
  };
  return player;
}

const keyOf = (source: MediaSource | null) => (typeof source === 'object' ? source?.uri : source);

/** A player for as long as the screen shows and the source stays; null without a source. */
export function useAudio(
  source: MediaSource | null,
  options?: { everyMs?: number },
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
