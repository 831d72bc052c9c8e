import type { AudioMode, AudioPlayer, MediaSource } from '#/platform/audio.types';
import { STILL } from '#/platform/audio.types';
import { observable } from '#/platform/observable';
import { addressOf } from '#/platform/source';

export function createPlayer(source: MediaSource, { everyMs = 250 }: { everyMs?: number } = {}): AudioPlayer {
  const state = observable(STILL);
  const element = new Audio();
  let timer: ReturnType<typeof setInterval> | undefined;

  const place = () => state.set({ position: element.currentTime });
  const still = (change: object) => {
    clearInterval(timer);
    state.set({ playing: false, position: element.currentTime, ...change });
  };
  element.onplaying = () => {
    clearInterval(timer);
    timer = setInterval(place, everyMs);
    state.set({ playing: true, ended: false });
  };
  element.onpause = () => still({});
  element.onended = () => still({ ended: true });
  element.onerror = () => still({ failed: true });
  element.onseeked = place;
  element.ondurationchange = () =>
    state.set({ loaded: true, duration: Number.isFinite(element.duration) ? element.duration : 0 });
  element.preload = 'auto';
  const load = (next: MediaSource) => {
    clearInterval(timer);
    state.set(STILL);
    try {
      element.src = addressOf(next);
    } catch {
      state.set({ failed: true });
    }
  };
  load(source);

  return {
    get state() {
      return state.get();
    },
    load,
    // Refused before the first touch of the page; the state then stays as it is.
    play: () => void element.play()?.catch(() => {}),
    pause: () => element.pause(),
    seek(seconds) {
      state.set({ ended: false, position: seconds });
      element.currentTime = seconds;
    },
    setRate(rate) {
      element.playbackRate = rate;
    },
    setVolume(volume) {
      element.volume = Math.min(1, Math.max(0, volume));
    },
    loop(on) {
      element.loop = on;
    },
    lockScreen(shown) {
      if (!('mediaSession' in navigator)) return;
      navigator.mediaSession.metadata = shown ? new MediaMetadata(shown) : null;
    },
    subscribe: state.subscribe,
    remove() {
      clearInterval(timer);
      element.onerror = null;
      element.pause();
      // Also ends a download that is under way.
      element.removeAttribute('src');
      element.load();
    },
  };
}

/** A browser mixes and routes sound by itself. */
export const setAudioMode = async (_change: AudioMode): Promise<void> => {};
