import { isNetworkError, plainError } from '#/core/errors';
import { pause } from '#/platform/waiting';

const RETRIES = 3;
const PAUSE = 1500;

export const NO_INTERNET =
  'Not sent: no internet right now. Your message is still here, tap send again when you are connected.';

/** Where one message stands on its way out. */
export type Sending =
  | { phase: 'trying'; attempt: number; progress: string }
  | { phase: 'waiting'; attempt: number; progress: string; ms: number }
  | { phase: 'sent' }
  | { phase: 'failed'; notice: string };

export type SendEvent = { type: 'sent' } | { type: 'failed'; error: unknown } | { type: 'waited' };

export const begun = (label: string): Sending => ({ phase: 'trying', attempt: 0, progress: label });

/** What the member reads about a message that was not sent. */
export const noticeOf = (error: unknown): string =>
  isNetworkError(error) ? NO_INTERNET : `Not sent. ${plainError(error)}`;

/** A network that fails is worth three more attempts; a refusal is final. */
export function next(state: Sending, event: SendEvent): Sending {
  if (state.phase === 'waiting' && event.type === 'waited')
    return { phase: 'trying', attempt: state.attempt + 1, progress: state.progress };
  if (state.phase !== 'trying') return state;
  if (event.type === 'sent') return { phase: 'sent' };
  if (event.type !== 'failed') return state;
  const { attempt } = state;
  if (!isNetworkError(event.error) || attempt >= RETRIES)
    return { phase: 'failed', notice: noticeOf(event.error) };
  return { phase: 'waiting', attempt, progress: 'Waiting for internet…', ms: PAUSE * (attempt + 1) };
}

/** Runs a step until it succeeds or is given up. Answers the sentence that says why it failed, or null. */
export async function guarded(
  label: string,
  run: () => Promise<unknown>,
  show: (progress: string) => void,
): Promise<string | null> {
  let state = begun(label);
  for (;;) {
    if (state.phase === 'sent') return null;
    if (state.phase === 'failed') return state.notice;
    show(state.progress);
    if (state.phase === 'waiting') {
      await pause(state.ms);
      state = next(state, { type: 'waited' });
      continue;
    }
    let event: SendEvent = { type: 'sent' };
    try {
      await run();
    } catch (error) {
      event = { type: 'failed', error };
    }
    state = next(state, event);
  }
}
