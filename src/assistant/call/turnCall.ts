import type { ClipKind, PickedClip } from '#/assistant/call/clips';
import { MIC_BLOCKED, MIC_FAILED } from '#/assistant/call/microphone';
import { type Ear, listenOn, newEar } from '#/assistant/call/speechEnd';
import { messagesOf, newTurn, type Turn, textOf } from '#/assistant/turns';
import type { Answer } from '#/core/functions';
import type { AudioPlayer } from '#/platform/audio.types';
import type { Recording, RecordingOptions } from '#/platform/recorder.types';
import { pause } from '#/platform/waiting';

export type Phase = 'connecting' | 'listening' | 'thinking' | 'speaking' | 'error';

export interface CallView {
  phase: Phase;
  /** Speech was heard in this turn. */
  heard: boolean;
  muted: boolean;
  sending: boolean;
  /** The answer is there, and its voice is on the way. */
  fetching: boolean;
  note: string;
}

export const CONNECTING: CallView = {
  phase: 'connecting',
  heard: false,
  muted: false,
  sending: false,
  fetching: false,
  note: '',
};

/** What a call needs of the phone and of the church's server. */
export interface CallWorld {
  micAllowed(): Promise<boolean>;
  record(options: RecordingOptions): Promise<Recording>;
  /** The bytes of a recording as base64. */
  read(uri: string): Promise<string>;
  player(uri: string): AudioPlayer;
  /** Stores a WAV file that came as base64, and tells its address. */
  store(wav: string): Promise<string>;
  forAnswers(): Promise<void>;
  loadClips(): Promise<void>;
  pickClip(kind: ClipKind): Promise<PickedClip | null>;
  ask(body: object, timeout: number): Promise<Answer<Record<string, unknown>>>;
  tick(): void;
  now(): number;
}

const SHORTEST = 2000;
class Late extends Error {}
function within<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Late('timed out')), ms);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** A call in which the member and Veyla take turns. `show` hears of every change; `level` of the voice, ten times a second. */
export function turnCall(
  world: CallWorld,
  history: Turn[],
  show: (view: CallView) => void,
  level: (value: number) => void,
) {
  let view = CONNECTING;
  const set = (next: Partial<CallView>) => {
    view = { ...view, ...next };
    if (alive) show(view);
  };
  const turns: Turn[] = [];
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let alive = true;
  let recording: Recording | null = null;
  let ear: Ear = newEar(0);
  let main: AudioPlayer | null = null;
  let filler: AudioPlayer | null = null;
  /** The voice of an answer's second half. */
  let more: Promise<Answer<Record<string, unknown>>> | null = null;

  const later = (ms: number, run: () => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      if (alive) run();
    }, ms);
    timers.add(timer);
    return () => {
      clearTimeout(timer);
      timers.delete(timer);
    };
  };
  const say = (words: string) => world.ask({ mode: 'say', text: words }, 30_000);

  /** Shared by quick taps, so that together they open the microphone once. */
  let opening: Promise<void> | null = null;
  function listen(): Promise<void> {
    opening ??= openMic().finally(() => {
      opening = null;
    });
    return opening;
  }

  async function openMic(): Promise<void> {
    if (!alive) return;
    try {
      // A recording that began while the member was muted may still run.
      await recording?.cancel();
      const started = await world.record({ speech: true, onLevel: (_share, decibels) => hear(decibels) });
      if (!alive) return void started.cancel();
      recording = started;
      ear = newEar(world.now());
      set({ phase: 'listening', heard: false });
    } catch {
      set({ phase: 'error', note: MIC_FAILED });
    }
  }

  function hear(decibels: number) {
    if (view.phase !== 'listening' || view.muted) return;
    const heard = listenOn(ear, decibels, world.now());
    ear = heard.ear;
    level(heard.level);
    if (ear.spoke && !view.heard) set({ heard: true });
    if (heard.over) void finish();
  }

  /** Plays a file as Veyla's voice, and goes on when it has ended. */
  function speak(uri: string) {
    if (!alive) return;
    main?.remove();
    const player = world.player(uri);
    main = player;
    const off = player.subscribe((state) => {
      if (!state.ended && !state.failed) return;
      off();
      if (alive && main === player && view.phase === 'speaking') void goOn();
    });
    set({ phase: 'speaking', note: '' });
    player.play();
    // Some phones ignore the first call of `play`.
    later(400, () => {
      if (main === player && view.phase === 'speaking' && !player.state.playing && !player.state.ended)
        player.play();
    });
  }

  async function goOn(): Promise<void> {
    const next = more;
    more = null;
    if (!next) return listen();
    set({ phase: 'thinking', fetching: true });
    const audio = textOf((await next.catch(() => null))?.data?.audio);
    set({ fetching: false });
    const uri = audio && (await world.store(audio).catch(() => ''));
    if (uri) speak(uri);
    else await listen();
  }

  async function finish(): Promise<void> {
    if (view.phase !== 'listening') return;
    set({ phase: 'thinking' });
    world.tick();
    level(0);
    let step = 'stopping the microphone';
    let quiet = () => {};
    try {
      const mine = recording;
      recording = null;
      const file = await within(5000, mine?.stop() ?? Promise.resolve(null));
      if (!file) throw new Error('no recording');
      step = 'reading your voice';
      const audio = await within(6000, world.read(file.uri));
      if (audio.length < SHORTEST) throw new Error('recording empty');
      step = 'sending to Veyla';
      set({ sending: true });
      const sent = later(1800, () => set({ sending: false }));
      quiet = later(1300, fill);
      const messages = messagesOf([...history, ...turns], 10);
      const { data, error } = await world.ask(
        { mode: 'voice', audio, mime: file.mime, messages, split: true },
        55_000,
      );
      quiet();
      sent();
      set({ sending: false });
      if (!alive) return;
      if (error !== undefined) {
        set({ note: error });
        later(1800, listen);
        return;
      }
      const [heard, reply] = [textOf(data.heard), textOf(data.reply)];
      if (heard) turns.push(newTurn('u', heard, world.now()));
      turns.push(newTurn('m', reply, world.now()));
      set({ note: '' });
      step = 'getting her voice';
      let voice = textOf(data.audio);
      if (!voice) {
        set({ fetching: true });
        voice = textOf((await say(reply)).data?.audio);
        set({ fetching: false });
        if (!alive) return;
      }
      if (!voice) {
        set({ note: `Veyla could not speak this time. She said: ${reply}` });
        later(Math.min(9000, 2500 + 35 * reply.length), listen);
        return;
      }
      more = textOf(data.more) ? say(textOf(data.more)) : null;
      for (let waits = 0; waits < 30 && filler?.state.playing; waits++) await pause(100);
      await world.forAnswers();
      speak(await world.store(voice));
    } catch (error) {
      quiet();
      if (!alive) return;
      const why = String((error as Error)?.message ?? error).slice(0, 60);
      set({
        sending: false,
        fetching: false,
        note: `Veyla could not hear that (${step}: ${why}). She is listening again.`,
      });
      later(1500, listen);
    }
  }

  /** Passes the time of a slow answer with a few words. */
  async function fill() {
    if (view.phase !== 'thinking') return;
    const waits = () => alive && view.phase === 'thinking';
    const clip = await world.pickClip('fill').catch(() => null);
    if (!clip || !waits()) return;
    await world.forAnswers();
    if (!waits()) return;
    filler?.remove();
    filler = world.player(clip.uri);
    filler.play();
  }

  return {
    turns,
    async start(): Promise<void> {
      if (!(await world.micAllowed())) return set({ phase: 'error', note: MIC_BLOCKED });
      await world.loadClips().catch(() => {});
      const clip = await world.pickClip('greet').catch(() => null);
      if (!alive) return;
      if (!clip) return listen();
      await world.forAnswers();
      turns.push(newTurn('g', clip.text, world.now()));
      speak(clip.uri);
    },
    /** A tap on Veyla: sends what was said, or cuts in. */
    tap() {
      if (view.phase === 'listening' && !view.muted) return void finish();
      if (view.phase !== 'speaking') return;
      world.tick();
      more = null;
      main?.pause();
      void listen();
    },
    /** Says on what a ringing phone had silenced. */
    sayOn() {
      if (view.phase === 'speaking' && !main?.state.playing && !main?.state.ended) main?.play();
    },
    mute() {
      world.tick();
      const muted = !view.muted;
      set({ muted });
      level(0);
      if (view.phase !== 'listening') return;
      if (muted) {
        void recording?.cancel();
        recording = null;
      } else void listen();
    },
    end() {
      alive = false;
      for (const timer of timers) clearTimeout(timer);
      void recording?.cancel();
      main?.remove();
      filler?.remove();
      void world.forAnswers();
    },
  };
}
