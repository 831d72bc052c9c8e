// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { type Ref, useImperativeHandle } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { createPlayer } from '#/platform/audio';
import { hush } from '#/platform/hush';
import { VideoView } from '#/platform/video.tsx';
import { VideoView as WebVideoView } from '#/platform/video.web.tsx';

const player = vi.hoisted(() => ({
  isOn: false,
  muted: false,
  webkitExitFullscreen() {},
  get paused() {
    return !this.isOn;
  },
  get playing() {
    return this.isOn;
  },
  play() {
    this.isOn = true;
  },
  pause() {
    this.isOn = false;
  },
  addListener: () => ({ remove() {} }),
}));
vi.mock('#/platform/device', () => ({
  lazy: () => () => ({
    useVideoPlayer: () => player,
    VideoView({ ref }: { ref: Ref<object> }) {
      useImperativeHandle(ref, () => ({
        exitFullscreen: async () => player.webkitExitFullscreen(),
      }));
      return null;
    },
  }),
}));
vi.mock('expo-image', () => ({ Image: () => null }));
const voice = vi.hoisted(() => ({ isHeard: false }));
vi.mock('#/platform/sound', () => ({
  createPlayer() {
    let tell = (_: { playing: boolean }) => {};
    const turn = (playing: boolean) => () => {
      voice.isHeard = playing;
      tell({ playing });
    };
    return {
      play: turn(true),
      pause: turn(false),
      subscribe(fn: typeof tell) {
        tell = fn;
      },
    };
  },
}));
afterEach(cleanup);

let seen: DocumentVisibilityState = 'visible';
Object.defineProperty(document, 'visibilityState', { get: () => seen });
const turn = (state: DocumentVisibilityState) =>
  act(() => {
    seen = state;
    document.dispatchEvent(new Event('visibilitychange'));
  });

test.each([
  ['goes on', { playing: true }, true],
  ['stays held', { playing: false }, false],
  ['with buttons waits', { playing: true, controls: true }, false],
])('a film that the phone has stopped %s on the return to the app', (_, props, isOn) => {
  render(<VideoView source="film.mp4" {...props} />);
  expect(player.isOn).toBe(props.playing);
  turn('hidden');
  player.isOn = false;
  turn('visible');
  expect(player.isOn).toBe(isOn);
});

const BOTH = [
  ['phone', VideoView, () => player],
  ['browser', WebVideoView, () => document.querySelector('video')!],
] as const;

test.each(BOTH)('on a %s a film leaves the full screen to a call', (_, View, film) => {
  render(<View source="film.mp4" playing controls />);
  let isFull = true;
  Object.assign(film(), {
    webkitExitFullscreen() {
      isFull = false;
    },
  });
  let over = () => {};
  act(() => {
    over = hush();
  });
  expect(isFull).toBe(false);
  act(over);
});

test.each(BOTH)('on a %s a film stops the voice before it and is silent under the next', (_, View, film) => {
  const sermon = createPlayer('sermon.mp3');
  act(sermon.play);
  const { rerender } = render(<View source="film.mp4" playing beside />);
  expect([voice.isHeard, film().muted]).toEqual([true, false]);
  rerender(<View source="film.mp4" playing />);
  expect([voice.isHeard, film().muted]).toEqual([false, false]);
  act(sermon.play);
  expect([voice.isHeard, film().muted]).toEqual([true, true]);
});

test.each(BOTH)('on a %s a film with buttons stands after a recording as before it', (_, View, film) => {
  render(<View source="film.mp4" playing controls />);
  const record = () => {
    let over = () => {};
    act(() => {
      over = hush();
    });
    expect(film().paused).toBe(true);
    act(over);
  };
  record();
  expect(film().paused).toBe(false);
  film().pause();
  record();
  expect(film().paused).toBe(true);
});
