// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { VideoView } from '#/platform/video.tsx';

const player = vi.hoisted(() => ({
  isOn: false,
  play() {
    this.isOn = true;
  },
  pause() {
    this.isOn = false;
  },
  addListener: () => ({ remove() {} }),
}));
vi.mock('#/platform/device', () => ({
  lazy: () => () => ({ useVideoPlayer: () => player, VideoView: () => null }),
}));
vi.mock('expo-image', () => ({ Image: () => null }));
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
