import { useEffect } from 'react';
import { useVoice } from '#/platform/audio';
import { useHushed, useTurn } from '#/platform/hush';
import type { VideoProps } from '#/platform/video.types';

/** Whether a film plays now, and whether it is silent: with sound it stops the voice before it, and gives way to the next. */
export function useFilm(
  { playing = false, muted = false, beside = false }: VideoProps,
  inSight: boolean,
  leaveFullScreen: () => void,
) {
  const hushed = useHushed();
  const on = !hushed && playing;
  const voice = useVoice();
  const silent = muted || (voice && !beside);
  useTurn(on && !muted && !beside);
  useEffect(() => {
    // It lies over the whole app: nobody would see who calls.
    if (hushed) leaveFullScreen();
  }, [hushed]);
  // A silent film that has been scrolled away costs as much as one that is watched.
  return { playing: on && (inSight || !silent), muted: silent };
}
