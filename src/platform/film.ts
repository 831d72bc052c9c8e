import { useLayoutEffect, useRef, useState } from 'react';
import { useVoice } from '#/platform/audio';
import { useHushed, useTurn } from '#/platform/hush';
import type { VideoProps } from '#/platform/video.types';

/** Whether a film plays now, and whether it is silent: with sound it stops the voice before it, and gives way to the next. */
export function useFilm({ playing = false, muted = false, beside = false }: VideoProps, inSight: boolean) {
  const on = !useHushed() && playing;
  const voice = useVoice();
  const [wanted, want] = useState(false);
  const was = useRef(muted);
  useLayoutEffect(() => {
    // Whoever turns its sound on beside a voice wants to hear both.
    want(beside && voice && was.current && !muted);
    was.current = muted;
  }, [voice, muted]);
  const silent = muted || (voice && !wanted);
  useTurn(on && !muted && !beside);
  // A silent film that has been scrolled away costs as much as one that is watched.
  return { playing: on && (inSight || !silent), muted: silent };
}
