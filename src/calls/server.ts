import { callFunction } from '#/core/functions';
import { Spoken } from '#/platform/errors';
import { inTime, pause } from '#/platform/waiting';

const PATIENCE = 15_000;
const PAUSE = 1200;

/**
 * For calls, which can't wait: a second try when the first is lost or slow, if it is still wanted. Throws the sentence to
 * show.
 */
export async function askCall(
  body: object,
  isWanted: () => boolean,
  retry = true,
): Promise<Record<string, unknown>> {
  const answer = await inTime(callFunction('meeting', body), PATIENCE);
  if (answer?.data) return answer.data;
  if (!answer?.status && retry) {
    if (answer) await pause(PAUSE);
    if (isWanted()) return askCall(body, isWanted, false);
  }
  throw new Spoken(
    answer
      ? (answer.said ?? 'The call could not start. Check your internet and try again.')
      : 'Your internet is too slow to start the call right now. Try again in a moment.',
  );
}

/** What this phone does to a call, for `untilHeard`. A hanging network doesn't hold up the next try. */
export const tellOfCall = (action: string, id: string, to?: string) =>
  callFunction('meeting', { action, id, to }, PATIENCE);

/** For meetings. Throws the sentence to show. */
export async function askMeeting(body: object): Promise<Record<string, unknown>> {
  const answer = await callFunction('meeting', body);
  if (answer.data) return answer.data;
  throw new Spoken(
    answer.status === 404
      ? 'Meetings are not set up yet. The church needs to finish the meeting setup.'
      : (answer.said ?? 'Meetings are not working right now. Check your internet and try again.'),
  );
}
