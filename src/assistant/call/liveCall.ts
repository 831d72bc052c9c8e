import type { PickedClip } from '#/assistant/call/clips';
import { MIC_BLOCKED, MIC_FAILED } from '#/assistant/call/microphone';
import { messagesOf, newTurn, type Turn, textOf } from '#/assistant/turns';
import { floatsFromPcm16, pcm16b64, rms, utf8 } from '#/core/bytes';
import type { Answer } from '#/core/functions';
import type { VoiceLine, VoiceOptions } from '#/platform/voice.types';

export interface LiveView {
  phase: 'connecting' | 'live' | 'error';
  /** Veyla's voice plays. */
  busy: boolean;
  muted: boolean;
  note: string;
}

export const DIALLING: LiveView = { phase: 'connecting', busy: false, muted: false, note: '' };

/** The few things that a live call needs of a socket. */
export interface Socket {
  readyState: number;
  binaryType: string;
  onopen: (() => void) | null;
  onmessage: ((event: { data: unknown }) => void) | null;
  onclose: (() => void) | null;
  onerror: (() => void) | null;
  send(text: string): void;
  close(): void;
}

export interface LiveWorld {
  allowed(): Promise<boolean>;
  open(options: VoiceOptions): Promise<VoiceLine>;
  loadClips(): Promise<void>;
  greeting(): Promise<PickedClip | null>;
  samples(clip: PickedClip): Promise<{ samples: Float32Array<ArrayBuffer>; rate: number }>;
  ask(body: object): Promise<Answer<Record<string, unknown>>>;
  dial(url: string): Socket;
  tick(): void;
  now(): number;
}

const DROPPED = 'The call dropped. End it and call Veyla again.';
const LOST = 'Veyla could not reconnect. End the call and try again.';
const SET_UP = 9000;
const AGAIN = 400;
const REDIALS = 3;
const LEVEL_EVERY = 80;
const OPEN = 1;

interface Content {
  interrupted?: unknown;
  turnComplete?: unknown;
  inputTranscription?: { text?: unknown };
  outputTranscription?: { text?: unknown };
  modelTurn?: { parts?: { inlineData?: { data?: unknown; mimeType?: unknown } }[] };
}
interface Frame {
  setupComplete?: unknown;
  goAway?: unknown;
  serverContent?: Content;
}

function frameOf(data: unknown): Frame | null {
  try {
    const words = typeof data === 'string' ? data : utf8(new Uint8Array(data as ArrayBuffer));
    return JSON.parse(words);
  } catch {
    return null;
  }
}

/**
 * A call in which both speak freely over one socket. What fails before the first connection is whole hands the call
 * over (`fallBack`); later the socket is dialled again.
 */
export function liveCall(
  world: LiveWorld,
  history: Turn[],
  { show, level, fallBack }: { show(view: LiveView): void; level(value: number): void; fallBack(): void },
) {
  let view = DIALLING;
  let alive = true;
  const set = (next: Partial<LiveView>) => {
    view = { ...view, ...next };
    if (alive) show(view);
  };
  const turns: Turn[] = [];
  let voice: VoiceLine | null = null;
  let socket: Socket | null = null;
  let connected = false;
  let ever = false;
  let redials = 0;
  let listening = false;
  /** The rest of the answer that was cut off is thrown away. */
  let drop = false;
  let greeted = '';
  let you = '';
  let her = '';
  let levelAt = 0;

  const handOver = () => {
    if (alive) fallBack();
  };
  const showLevel = (samples: ArrayLike<number>) => {
    const now = world.now();
    if (now - levelAt < LEVEL_EVERY) return;
    levelAt = now;
    level(Math.min(1, 5 * rms(samples)));
  };
  const play = (samples: Float32Array<ArrayBuffer>, rate: number) => {
    if (!samples.length) return;
    voice?.play(samples, rate);
    if (!view.busy) set({ busy: true });
    showLevel(samples);
  };
  const silent = () => {
    set({ busy: false });
    level(0);
  };
  const hush = () => {
    voice?.hush();
    silent();
  };
  function saveTurn() {
    const [said, answer] = [you.trim(), her.trim()];
    if (said) turns.push(newTurn('u', said, world.now()));
    if (answer) turns.push(newTurn('m', answer, world.now()));
    you = '';
    her = '';
  }
  const send = (message: object) => {
    if (socket?.readyState === OPEN) socket.send(JSON.stringify(message));
  };

  async function listen() {
    if (listening) return;
    listening = true;
    try {
      await voice?.listen((samples, rate) => {
        if (view.muted || !connected || socket?.readyState !== OPEN) return;
        if (!view.busy) showLevel(samples);
        const mimeType = `audio/pcm;rate=${Math.round(rate) || 16_000}`;
        send({ realtimeInput: { audio: { data: pcm16b64(samples), mimeType } } });
      });
    } catch {
      set({ phase: 'error', note: MIC_FAILED });
    }
  }

  function hear({ interrupted, inputTranscription, outputTranscription, modelTurn, turnComplete }: Content) {
    if (interrupted) {
      hush();
      drop = false;
      saveTurn();
    }
    you += textOf(inputTranscription?.text);
    her += textOf(outputTranscription?.text);
    for (const { inlineData } of modelTurn?.parts ?? []) {
      const data = textOf(inlineData?.data);
      if (!data || drop) continue;
      const rate = Number(/rate=(\d+)/.exec(textOf(inlineData?.mimeType))?.[1]) || 24_000;
      play(floatsFromPcm16(data), rate);
    }
    if (turnComplete) {
      drop = false;
      saveTurn();
    }
  }

  function redial() {
    if (!alive) return;
    const gone = socket;
    socket = null;
    connected = false;
    gone?.close();
    saveTurn();
    if (redials >= REDIALS) return set({ phase: 'error', note: DROPPED });
    redials += 1;
    set({ note: 'Reconnecting…' });
    setTimeout(connect, AGAIN);
  }

  async function connect(): Promise<void> {
    if (!alive) return;
    const messages = messagesOf([...history, ...turns], 6);
    const { data, error } = await world.ask({ mode: 'live', messages, greeted });
    if (!alive) return;
    const [url, token] = [textOf(data?.url), textOf(data?.token)];
    if (!token) return ever ? set({ phase: 'error', note: error ?? LOST }) : handOver();
    let mine: Socket;
    try {
      mine = world.dial(`${url}?access_token=${encodeURIComponent(token)}`);
    } catch {
      return handOver();
    }
    socket = mine;
    mine.binaryType = 'arraybuffer';
    const late = setTimeout(() => {
      if (!connected && socket === mine) mine.close();
    }, SET_UP);
    mine.onopen = () => send({ setup: data?.setup });
    mine.onerror = () => {};
    mine.onclose = () => {
      clearTimeout(late);
      if (socket !== mine || !alive) return;
      connected = false;
      if (ever) redial();
      else handOver();
    };
    mine.onmessage = ({ data: given }) => {
      const frame = socket === mine ? frameOf(given) : null;
      if (!frame) return;
      if (frame.setupComplete) {
        clearTimeout(late);
        connected = true;
        ever = true;
        redials = 0;
        set({ phase: 'live', note: '' });
        void listen();
      } else if (frame.goAway) {
        if (ever) redial();
        else handOver();
      } else if (frame.serverContent) hear(frame.serverContent);
    };
  }

  return {
    async start(): Promise<void> {
      try {
        if (!(await world.allowed())) return set({ phase: 'error', note: MIC_BLOCKED });
        const opened = await world.open({ onSilence: silent });
        if (!alive) return opened.close();
        voice = opened;
      } catch {
        return handOver();
      }
      await world.loadClips().catch(() => {});
      try {
        const clip = await world.greeting();
        const sound = clip && (await world.samples(clip));
        if (!alive) return;
        if (clip && sound) {
          play(sound.samples, sound.rate);
          greeted = clip.text;
          turns.push(newTurn('g', clip.text, world.now()));
        }
      } catch {
        // The call begins without a greeting.
      }
      await connect();
    },
    /** A tap on Veyla while she speaks silences this answer. */
    cutIn() {
      if (!view.busy) return;
      world.tick();
      hush();
      drop = true;
    },
    mute() {
      world.tick();
      set({ muted: !view.muted });
      if (view.muted) send({ realtimeInput: { audioStreamEnd: true } });
    },
    /** All that was said; nothing when only the greeting was heard. */
    result(): Turn[] {
      saveTurn();
      return turns.length > 1 || turns.some(({ role }) => role === 'user') ? turns : [];
    },
    end() {
      alive = false;
      const gone = socket;
      socket = null;
      gone?.close();
      voice?.close();
    },
  };
}
