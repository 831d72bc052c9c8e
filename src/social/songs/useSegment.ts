import { useEffect } from 'react';
import { useForeground } from '#/platform/appState';
import { type PlayState, useAudio } from '#/platform/audio';
import { useHushed } from '#/platform/hush';
import { isOver } from '#/social/songs/part';

/** Plays a part of a song again and again while `wanted`, for as long as the screen shows and the app is in front. */
export function useSegment(
  uri: string | null | undefined,
  start: number | null | undefined,
  seconds: number | null | undefined,
  wanted: boolean,
): PlayState {
  const hushed = useHushed();
  const playing = useForeground() && !hushed && wanted;
  const { player, state } = useAudio(uri ?? null);
  const from = start || 0;

  useEffect(() => {
    if (!player) return;
    if (!playing) return player.pause();
    player.seek(from);
    player.play();
  }, [player, playing, from]);

  const over = playing && isOver(state, from, seconds || 30);
  useEffect(() => {
    if (!over || !player) return;
    player.seek(from);
    // A player that has reached its end stands still until it is told to play.
    player.play();
  }, [over, player]);
  return state;
}
