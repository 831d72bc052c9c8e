import { beforeEach, expect, test, vi } from 'vitest';
import { createPlayer } from '#/platform/audio';
import { hush, takeTurn, talk } from '#/platform/hush';
import { startRecording } from '#/platform/recorder';
import { startRinging, stopRinging } from '#/platform/ringing.web';

const heard = vi.hoisted(() => new Set<unknown>());
const told = vi.hoisted(() => new Map<string, (state: { playing: boolean }) => void>());
vi.mock('#/platform/sound', () => ({
  createPlayer: (name: string) => ({
    play: () => heard.add(name),
    pause: () => heard.delete(name),
    remove: () => heard.delete(name),
    loop() {},
    subscribe: (fn: (state: { playing: boolean }) => void) => void told.set(name, fn),
  }),
}));
vi.mock('#/platform/microphone', () => ({
  openMicrophone: async () => {
    heard.add('microphone');
    return {
      level: () => null,
      elapsed: () => 900,
      async stop() {
        heard.delete('microphone');
        return { uri: 'blob:said', mime: 'audio/mp4', ms: 900, extension: 'm4a' };
      },
    };
  },
}));
const now = () => [...heard];
beforeEach(() => heard.clear());

test('one voice is heard at a time, short sounds beside it', () => {
  const [sermon, memo, ding] = [
    createPlayer('sermon'),
    createPlayer('memo'),
    createPlayer('ding', { effect: true }),
  ];
  sermon.play();
  ding.play();
  expect(now()).toEqual(['sermon', 'ding']);
  memo.play();
  expect(now()).toEqual(['ding', 'memo']);
  sermon.remove();
  expect(now()).toEqual(['ding', 'memo']);
});

test('what loads slowly begins only if nothing else was started meanwhile', () => {
  const isTurn = takeTurn();
  expect(isTurn()).toBe(true);
  createPlayer('memo').play();
  expect(isTurn()).toBe(false);
});

test('a voice waits for the end of a call, and to be started again', () => {
  const sermon = createPlayer('sermon');
  sermon.play();
  const over = hush();
  sermon.play();
  expect(now()).toEqual([]);
  over();
  expect(now()).toEqual([]);
  sermon.play();
  expect(now()).toEqual(['sermon']);
  sermon.remove();
});

test('what a phone goes on with by itself, back in front for a call, stays silent', () => {
  const memo = createPlayer('memo');
  memo.play();
  const over = hush();
  heard.add('memo');
  told.get('memo')!({ playing: true });
  expect(now()).toEqual([]);
  over();
});

test('what plays is not recorded, and a call takes the microphone but not what was said', async () => {
  const sermon = createPlayer('sermon');
  sermon.play();
  const taken = vi.fn();
  const recording = await startRecording({ onTaken: taken });
  expect(now()).toEqual(['microphone']);
  const over = talk();
  await vi.waitFor(() => expect(taken).toHaveBeenCalledOnce());
  expect(now()).toEqual([]);
  expect(await recording.stop()).toMatchObject({ uri: 'blob:said' });
  over();
  sermon.play();
  expect(now()).toEqual(['sermon']);
});

test('an iPhone rings as quietly as its switch says, but takes nobody’s microphone for that', async () => {
  const audioSession = { type: 'auto' };
  vi.stubGlobal('navigator', { audioSession });
  startRinging();
  expect(audioSession.type).toBe('ambient');
  const over = talk();
  expect(audioSession.type).toBe('auto');
  over();
  stopRinging();
  const recording = await startRecording();
  startRinging();
  expect(audioSession.type).toBe('auto');
  stopRinging();
  await recording.cancel();
  vi.unstubAllGlobals();
});
