import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { wavSamples } from '#/assistant/call/clips';
import { type LiveView, type LiveWorld, liveCall, type Socket } from '#/assistant/call/liveCall';
import { listenOn, newEar } from '#/assistant/call/speechEnd';
import { type CallView, type CallWorld, turnCall } from '#/assistant/call/turnCall';
import { pcm16b64 } from '#/core/bytes';
import { STILL } from '#/platform/audio.types';
import { observable } from '#/platform/observable';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('speech ends with a pause; silence ends after a while', () => {
  const hear = (readings: [decibels: number, ms: number][]) => {
    let ear = newEar(0);
    for (let now = 100; ; now += 100) {
      const reading = readings.find(([, until]) => now <= until)?.[0] ?? -60;
      const heard = listenOn(ear, reading, now);
      ear = heard.ear;
      if (heard.over) return now;
    }
  };
  expect(
    hear([
      [-60, 500],
      [-30, 2000],
    ]),
  ).toBe(3000);
  expect(hear([[-160, 20_000]])).toBe(14_100);
  // A loud room alone is no speech.
  expect(hear([[-35, 20_000]])).toBe(14_100);
});

test('a recording is read behind whatever stands before its samples', () => {
  const bytes = new Uint8Array(12 + 24 + 12 + 8 + 4);
  const view = new DataView(bytes.buffer);
  const put = (at: number, id: string, size: number) => {
    for (let i = 0; i < 4; i++) bytes[at + i] = id.charCodeAt(i);
    view.setUint32(at + 4, size, true);
  };
  put(12, 'fmt ', 16);
  view.setUint32(24, 16_000, true);
  put(36, 'LIST', 3);
  put(48, 'data', 99);
  view.setInt16(56, -32_768, true);
  view.setInt16(58, 16_384, true);
  expect(wavSamples(bytes)).toEqual({ samples: Float32Array.of(-1, 0.5), rate: 16_000 });
});

/** A phone whose recordings, players and answers the test holds in its hands. */
function phone(more: Partial<CallWorld> = {}) {
  const played: { uri: string; end(): void }[] = [];
  const asked: object[] = [];
  let hear: (decibels: number) => void = () => {};
  let open = 0;
  const world: CallWorld = {
    micAllowed: async () => true,
    async record({ onLevel }) {
      open += 1;
      hear = (decibels) => onLevel?.(0, decibels);
      const file = { uri: 'speech', mime: 'audio/mp4', ms: 1000, extension: 'm4a' };
      const cancel = async () => {
        open -= 1;
      };
      return { stop: () => cancel().then(() => file), cancel, elapsed: () => 0 };
    },
    read: async () => 'a'.repeat(2000),
    player(uri) {
      const state = observable(STILL);
      played.push({ uri, end: () => state.set({ playing: false, ended: true }) });
      const nothing = () => {};
      return {
        get state() {
          return state.get();
        },
        play: () => state.set({ playing: true }),
        subscribe: state.subscribe,
        pause: nothing,
        seek: nothing,
        setRate: nothing,
        setVolume: nothing,
        loop: nothing,
        load: nothing,
        lockScreen: nothing,
        remove: nothing,
      };
    },
    store: async (wav) => `file of ${wav}`,
    forAnswers: async () => {},
    loadClips: async () => {},
    pickClip: async () => null,
    async ask(body) {
      asked.push(body);
      return {
        data: { heard: 'Who is Ruth?', reply: 'She stayed. That is love.', audio: 'one', more: 'two' },
      };
    },
    tick: () => {},
    now: Date.now,
    ...more,
  };
  let view = {} as CallView;
  const call = turnCall(
    world,
    [],
    (now) => (view = now),
    () => {},
  );
  const speak = async () => {
    hear(-60);
    hear(-30);
    await vi.advanceTimersByTimeAsync(1000);
    hear(-60);
    await vi.advanceTimersByTimeAsync(0);
  };
  return { call, played, asked, speak, view: () => view, open: () => open };
}

test('a turn is heard, answered in two halves, and listened to again', async () => {
  const { call, played, speak, view } = phone();
  await call.start();
  expect(view().phase).toBe('listening');
  await speak();
  expect(view().phase).toBe('speaking');
  played[0]!.end();
  await vi.advanceTimersByTimeAsync(0);
  expect(played.map(({ uri }) => uri)).toEqual(['file of one', 'file of one']);
  played[1]!.end();
  await vi.advanceTimersByTimeAsync(0);
  expect(view().phase).toBe('listening');
  expect(call.turns.map(({ role, text }) => `${role}: ${text}`)).toEqual([
    'user: Who is Ruth?',
    'model: She stayed. That is love.',
  ]);
});

test('a tap cuts in and drops the rest of the answer', async () => {
  const { call, played, speak, view, open } = phone();
  await call.start();
  await speak();
  call.tap();
  call.tap();
  await vi.advanceTimersByTimeAsync(0);
  expect(view().phase).toBe('listening');
  expect(open()).toBe(1);
  played[0]!.end();
  await vi.advanceTimersByTimeAsync(0);
  expect(played).toHaveLength(1);
});

test('whoever hangs up hears nothing more', async () => {
  const wait = () => new Promise<void>((resolve) => setTimeout(resolve, 50));
  const clip = { id: 'hello', text: 'Hello!', uri: 'hello', path: 'hello' };
  const { call, played } = phone({ pickClip: async () => clip, forAnswers: wait });
  void call.start();
  await vi.advanceTimersByTimeAsync(10);
  call.end();
  await vi.advanceTimersByTimeAsync(100);
  expect(played).toEqual([]);
});

test.each<[string, Partial<CallWorld>, string, number]>([
  ['an error of the server', { ask: async () => ({ error: 'Try later.' }) }, 'Try later.', 1800],
  ['an empty recording', { read: async () => '' }, 'reading your voice: recording empty', 1500],
  [
    'an answer without a voice',
    { ask: async (body) => ('text' in body ? { error: 'no' } : { data: { reply: 'x'.repeat(100) } }) },
    'She said: xxx',
    6000,
  ],
])('%s is told, and the call goes on', async (_name, more, note, wait) => {
  const { call, speak, view } = phone(more);
  await call.start();
  await speak();
  expect(view()).toMatchObject({ phase: 'thinking', note: expect.stringContaining(note) });
  await vi.advanceTimersByTimeAsync(wait - 100);
  expect(view().phase).toBe('thinking');
  await vi.advanceTimersByTimeAsync(100);
  expect(view().phase).toBe('listening');
});

/** A line whose sockets the test answers for the service. */
function line(more: Partial<LiveWorld> = {}) {
  const sockets: (Socket & { sent: Record<string, unknown>[]; say(frame: object): void; drop(): void })[] =
    [];
  const sounds: number[] = [];
  let mic: (samples: Float32Array, rate: number) => void = () => {};
  let silence = () => {};
  const world: LiveWorld = {
    allowed: async () => true,
    async open({ onSilence }) {
      silence = onSilence;
      return {
        play: (samples, rate) => void sounds.push(samples.length / rate),
        hush: () => void sounds.push(0),
        listen: async (heard) => {
          mic = heard;
        },
        close: () => {},
      };
    },
    loadClips: async () => {},
    greeting: async () => null,
    samples: async () => ({ samples: new Float32Array(0), rate: 1 }),
    ask: async () => ({ data: { url: 'wss://live.test', token: 'a b', setup: { model: 'm' } } }),
    dial(url) {
      expect(url).toBe('wss://live.test?access_token=a%20b');
      const sent: Record<string, unknown>[] = [];
      const socket = {
        readyState: 1,
        binaryType: '',
        onopen: null,
        onmessage: null as Socket['onmessage'],
        onclose: null as Socket['onclose'],
        onerror: null,
        sent,
        send: (text: string) => void sent.push(JSON.parse(text)),
        close: () => socket.onclose?.(),
        say: (frame: object) => socket.onmessage?.({ data: JSON.stringify(frame) }),
        drop: () => socket.onclose?.(),
      };
      sockets.push(socket);
      return socket;
    },
    tick: () => {},
    now: Date.now,
    ...more,
  };
  let view = {} as LiveView;
  const fallBack = vi.fn();
  const call = liveCall(world, [], { show: (now) => (view = now), level: () => {}, fallBack });
  return {
    call,
    sockets,
    sounds,
    fallBack,
    view: () => view,
    speak: () => mic(new Float32Array(1600), 16_000),
    silence: () => silence(),
  };
}
const READY = { setupComplete: {} };
const VOICE = pcm16b64(new Float32Array(2400));
const saying = (more: object = {}) => ({
  serverContent: { modelTurn: { parts: [{ inlineData: { data: VOICE, mimeType: 'audio/pcm' } }] }, ...more },
});

test('live, both speak; a tap silences one answer, and the next is heard', async () => {
  const { call, sockets, sounds, view, speak } = line();
  await call.start();
  const socket = sockets[0]!;
  speak();
  expect(socket.sent).toEqual([]);
  socket.say(READY);
  await vi.advanceTimersByTimeAsync(0);
  speak();
  expect(socket.sent).toHaveLength(1);
  socket.say(saying({ inputTranscription: { text: 'Who is Ruth?' }, outputTranscription: { text: 'She' } }));
  expect(view()).toMatchObject({ phase: 'live', busy: true });
  call.cutIn();
  socket.say(saying({ outputTranscription: { text: ' stayed.' }, turnComplete: true }));
  socket.say(saying());
  expect(sounds).toEqual([0.1, 0, 0.1]);
  call.mute();
  speak();
  expect(socket.sent.at(-1)).toEqual({ realtimeInput: { audioStreamEnd: true } });
  expect(call.result().map(({ text }) => text)).toEqual(['Who is Ruth?', 'She stayed.']);
});

test('a dropped line is dialled again three times in a row', async () => {
  const { call, sockets, view, fallBack } = line();
  await call.start();
  sockets[0]!.say(READY);
  for (let drops = 1; drops <= 4; drops++) {
    sockets.at(-1)!.drop();
    await vi.advanceTimersByTimeAsync(400);
    if (drops === 1) sockets.at(-1)!.say(READY);
  }
  expect(sockets).toHaveLength(5);
  expect(view()).toMatchObject({ phase: 'live', note: 'Reconnecting…' });
  sockets.at(-1)!.say({ goAway: {} });
  expect(view()).toMatchObject({ phase: 'error', note: expect.stringMatching(/dropped/) });
  expect(fallBack).not.toHaveBeenCalled();
});

test.each<[string, Partial<LiveWorld>, ((socket: Socket) => void)?]>([
  ['no engine', { open: async () => Promise.reject(new Error('none')) }],
  ['no pass', { ask: async () => ({ error: 'Live calls are not set up yet.' }) }],
  ['a line that closes at once', {}, (socket) => socket.onclose?.()],
  ['a line that never gets ready', {}],
])('%s hands the call over', async (_name, more, act) => {
  const { call, sockets, fallBack } = line(more);
  await call.start();
  if (sockets[0]) act?.(sockets[0]);
  await vi.advanceTimersByTimeAsync(9000);
  expect(fallBack).toHaveBeenCalledOnce();
});
