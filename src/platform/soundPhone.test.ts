import { beforeEach, expect, test, vi } from 'vitest';
import { hush, talk } from '#/platform/hush';
import { createPlayer, setAudioMode } from '#/platform/sound.ts';

const native = vi.hoisted(() => ({
  tell: (_status: object) => {},
  done: [] as string[],
  setAudioModeAsync: vi.fn(async () => {}),
}));
vi.mock('#/platform/device', () => ({
  lazy: () => () => ({
    setAudioModeAsync: native.setAudioModeAsync,
    createAudioPlayer: () => ({
      addListener(_event: string, run: (status: object) => void) {
        native.tell = run;
        return { remove() {} };
      },
      replace: (source: string) => native.done.push(`load ${source}`),
      seekTo: (seconds: number) => native.done.push(`go to ${seconds}`),
      play: () => native.done.push('play'),
      pause: () => native.done.push('pause'),
      remove: () => native.done.push('remove'),
      release: () => native.done.push('release'),
    }),
  }),
}));

beforeEach(() => {
  native.done = [];
  native.setAudioModeAsync.mockClear();
});

test('the first sound leaves films theirs', () => {
  createPlayer('a.mp3');
  createPlayer('b.mp3');
  expect(native.setAudioModeAsync).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ interruptionMode: 'mixWithOthers' }),
  );
});

test('what was lost on the way is loaded once more when it is to play again, from where it stood', () => {
  const player = createPlayer('a.mp3');
  native.tell({ isLoaded: true, currentTime: 7 });
  native.tell({ isLoaded: false, currentTime: 7, error: 'gone' });
  player.play();
  player.play();
  expect(native.done).toEqual(['load a.mp3', 'go to 7', 'play', 'play']);
});

test('a failure stays until something has loaded, and a player that is left falls silent', () => {
  const player = createPlayer('https://x.org/a.mp3');
  native.tell({ isLoaded: false, error: 'gone' });
  native.tell({ isLoaded: false, error: null });
  expect(player.state.failed).toBe(true);
  native.tell({ isLoaded: true, error: null });
  expect(player.state.failed).toBe(false);
  player.remove();
  expect(native.done).toEqual(['pause', 'remove', 'release']);
});

test('a call keeps its own mode, and what only silences changes none', async () => {
  hush()();
  expect(native.setAudioModeAsync).not.toHaveBeenCalled();
  const over = talk();
  await setAudioMode({ background: true });
  expect(native.setAudioModeAsync).not.toHaveBeenCalled();
  over();
  expect(native.setAudioModeAsync).toHaveBeenCalledWith(
    expect.objectContaining({ shouldPlayInBackground: true }),
  );
});
