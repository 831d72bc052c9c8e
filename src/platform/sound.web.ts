import type { AudioMode, AudioPlayer, MediaSource } from '#/platform/audio.types';
import { STILL } from '#/platform/audio.types';
import { observable } from '#/platform/observable';
import { addressOf } from '#/platform/source';
import { begin, leavePlayer, takePlayer } from '#/platform/tap.web';

export function createPlayer(source: MediaSource, { everyMs = 250 }: { everyMs?: number } = {}): AudioPlayer {
  const state = observable(STILL);
  let timer: ReturnType<typeof setInterval> | undefined;
  let giveUp = () => {};

  const place = () => state.set({ position: element.currentTime });
  const still = (change: object) => {
    clearInterval(timer);
    state.set({ playing: false, position: element.currentTime, ...change });
  };
  let element = takePlayer('audio', {
    playing() {
      clearInterval(timer);
      timer = setInterval(place, everyMs);
      state.set({ playing: true, ended: false });
    },
    pause: () => still({}),
    ended: () => still({ ended: true }),
    error: () => still({ failed: true }),
    seeked: place,
    durationchange: () =>
      state.set({ loaded: true, duration: Number.isFinite(element.duration) ? element.duration : 0 }),
  });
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
    play() {
      giveUp();
      if (element.error) {
        // What was lost on the way may come through now.
        const { currentTime } = element;
        state.set({ failed: false });
        element.load();
        element.currentTime = currentTime;
      }
      giveUp = begin(element);
    },
    pause() {
      giveUp();
      element.pause();
    },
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
      giveUp();
      clearInterval(timer);
      leavePlayer(element);
      // Whoever still calls must not reach the next sound of that player.
      element = document.createElement('audio');
    },
  };
}

/** A browser mixes and routes sound by itself. */
export const setAudioMode = async (_change: AudioMode): Promise<void> => {};
