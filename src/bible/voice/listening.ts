import type { SuggestedRef, VerseMatch } from '#/bible/voice/match';
import { b64FromBytes } from '#/core/bytes';
import type { Answer } from '#/core/functions';
import type { Recording, RecordingOptions } from '#/platform/recorder';

export const LISTEN_LIMIT_MS = 12_000;
/** Characters of an encoded recording that holds nothing but its own head. */
const SILENT = 2000;

export const SENTENCES = {
  refused: 'Allow the microphone for Halvo Orvane in your phone settings, then try again.',
  start: 'The microphone could not start. Try again.',
  silent: 'Nothing was heard. Tap the microphone and say the words a little louder.',
  unclear: 'The words were not clear. Tap the microphone and try again.',
  other: 'Something went wrong while listening. Try again.',
};

export interface Listening {
  stage: 'idle' | 'listening' | 'finding' | 'error' | 'done';
  heard: string;
  matches: VerseMatch[];
  error: string;
}

export const IDLE: Listening = { stage: 'idle', heard: '', matches: [], error: '' };

/** What listening needs of the device, the server and the Bible. */
export interface Ears {
  micPermission(): Promise<boolean>;
  startRecording(options: RecordingOptions): Promise<Recording>;
  /** The bytes of a finished recording, which isn't kept. */
  take(uri: string): Promise<Uint8Array>;
  ask(body: {
    mode: 'find';
    audio: string;
    mime: string;
  }): Promise<Answer<{ heard?: unknown; refs?: unknown }>>;
  search(heard: string, refs: SuggestedRef[] | null, version: string): Promise<VerseMatch[]>;
  feel(what: 'began' | 'ended' | 'found'): void;
}

/**
 * One member saying a verse. `press` starts listening or ends it; `reset` drops whatever is under way, the microphone
 * included. `show` hears of every change.
 */
export function createListening(ears: Ears, show: (now: Listening) => void) {
  let now = IDLE;
  let recording: Recording | null = null;
  /** Grows with every attempt: what belongs to an earlier one is dropped. */
  let attempt = 0;
  let starting = false;

  function turn(change: Partial<Listening>): void {
    now = { ...now, ...change };
    show(now);
  }
  const fail = (error: string) => turn({ stage: 'error', error });

  async function listen(version: string): Promise<void> {
    const mine = ++attempt;
    const gone = () => attempt !== mine;
    starting = true;
    try {
      const allowed = await ears.micPermission().catch(() => false);
      if (gone()) return;
      if (!allowed) return fail(SENTENCES.refused);
      const ended = () => gone() || find(version);
      const begun = await ears.startRecording({
        speech: true,
        maxMs: LISTEN_LIMIT_MS,
        onLimit: ended,
        onTaken: ended,
      });
      if (gone()) return void begun.cancel().catch(() => {});
      recording = begun;
      ears.feel('began');
      turn({ ...IDLE, stage: 'listening' });
    } catch {
      if (!gone()) fail(SENTENCES.start);
    } finally {
      if (!gone()) starting = false;
    }
  }

  async function find(version: string): Promise<void> {
    if (now.stage !== 'listening' || !recording) return;
    const mine = attempt;
    const gone = () => attempt !== mine;
    const ended = recording;
    recording = null;
    turn({ stage: 'finding' });
    ears.feel('ended');
    try {
      const file = await ended.stop();
      if (!file) throw new Error('No recording');
      const audio = b64FromBytes(await ears.take(file.uri));
      if (gone()) return;
      if (audio.length < SILENT) return fail(SENTENCES.silent);
      const answer = await ears.ask({ mode: 'find', audio, mime: file.mime });
      if (gone()) return;
      if (answer.error !== undefined) return fail(answer.error);
      const { heard: words, refs } = answer.data;
      const heard = typeof words === 'string' ? words.trim() : '';
      if (!heard) return fail(SENTENCES.unclear);
      const matches = await ears.search(heard, Array.isArray(refs) ? refs : null, version);
      if (gone()) return;
      turn({ stage: 'done', heard, matches });
      if (matches.length > 0) ears.feel('found');
    } catch {
      if (!gone()) fail(SENTENCES.other);
    }
  }

  return {
    /** `version` is the one open in the reader. */
    press(version: string): void {
      if (now.stage === 'listening') find(version);
      else if (now.stage !== 'finding' && !starting) listen(version);
    },
    reset(): void {
      attempt++;
      starting = false;
      recording?.cancel().catch(() => {});
      recording = null;
      turn(IDLE);
    },
  };
}
