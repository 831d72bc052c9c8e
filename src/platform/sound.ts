import type { AudioMode, AudioPlayer, MediaSource } from '#/platform/audio.types';
import { STILL } from '#/platform/audio.types';
import { lazy } from '#/platform/device';
import { isTalking, onTalksOver } from '#/platform/hush';
import { observable } from '#/platform/observable';

const audio = lazy('ExpoAudio', () => require('expo-audio') as typeof import('expo-audio'));

/** Native calls fail on some phones, and on a player that is already freed: never a reason to stop. */
function quietly(run: () => unknown): void {
  try {
    const result = run();
    if (result instanceof Promise) result.catch(() => {});
  } catch {
    // The caller can do nothing about a player that fails.
  }
}

export function createPlayer(source: MediaSource, { everyMs = 250 }: { everyMs?: number } = {}): AudioPlayer {
  const state = observable(STILL);
  let latest = source;
  // In the phone's own mode the first sound would stop every film.
  if (!mode) void setAudioMode({});
  const loaded = audio();
  const player = loaded?.createAudioPlayer(source, { updateInterval: everyMs });
  if (!player) state.set({ failed: true });
  const listening = player?.addListener('playbackStatusUpdate', (status) => {
    state.set({
      playing: status.playing,
      loaded: status.isLoaded,
      position: status.currentTime,
      duration: Number.isFinite(status.duration) ? status.duration : 0,
      ended: status.didJustFinish || (state.get().ended && !status.playing),
      // Told once, and followed at once by states without it.
      failed: Boolean(status.error) || (state.get().failed && !status.isLoaded),
    });
  });
  const load = (next: MediaSource) => {
    latest = next;
    state.set({ ...STILL, failed: !player });
    quietly(() => player?.replace(next));
  };
  const seek = (seconds: number) => {
    state.set({ ended: false, position: seconds });
    quietly(() => player?.seekTo(seconds));
  };
  return {
    get state() {
      return state.get();
    },
    load,
    play() {
      const { failed, position } = state.get();
      if (failed) {
        // What was lost on the way may come through now.
        load(latest);
        seek(position);
      }
      quietly(() => player?.play());
    },
    pause: () => quietly(() => player?.pause()),
    seek,
    setRate: (rate) => quietly(() => player?.setPlaybackRate(rate, 'high')),
    setVolume: (volume) =>
      quietly(() => {
        if (player) player.volume = volume;
      }),
    loop: (on) =>
      quietly(() => {
        if (player) player.loop = on;
      }),
    lockScreen: (shown) =>
      quietly(() => {
        if (!shown) player?.clearLockScreenControls();
        else {
          const { title, artist, album } = shown;
          player?.setActiveForLockScreen(true, { title, artist, albumTitle: album });
        }
      }),
    subscribe: state.subscribe,
    remove() {
      listening?.remove();
      quietly(() => {
        // Gives the sound back to other apps.
        player?.pause();
        player?.remove();
        // Only this frees it: `remove` takes it from a list, and it would play on.
        player?.release();
      });
    },
  };
}

let mode: AudioMode | undefined;

/**
 * Changes what is given and leaves the rest. Sound is always heard in silent mode. During a call it waits for the end:
 * every change of mode takes it from the ear or the headphones to the loudspeaker.
 */
export async function setAudioMode(change: AudioMode): Promise<void> {
  mode = { ...mode, ...change };
  if (isTalking()) return;
  const { recording = false, background = false, earpiece = false } = mode;
  try {
    await audio()?.setAudioModeAsync({
      playsInSilentMode: true,
      allowsRecording: recording,
      shouldPlayInBackground: background,
      shouldRouteThroughEarpiece: earpiece,
      // The lock screen only knows a player that has the sound for itself.
      interruptionMode: background ? 'doNotMix' : 'mixWithOthers',
    });
  } catch {
    // Without the new mode the phone plays in its ordinary one.
  }
}

onTalksOver(() => void setAudioMode({}));
