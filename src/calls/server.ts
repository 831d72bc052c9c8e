import { backend } from '#/core/backend';
import { Spoken } from '#/platform/errors';

export type ServerAnswer =
  | { data: Record<string, unknown>; error?: undefined }
  /** The server's own sentence if it gave one; no status when nothing came back at all. */
  | { data?: undefined; error: string | null; status: number | null };

/** One request to the function that runs calls and meetings. Never throws. */
async function askServer(body: object): Promise<ServerAnswer> {
  try {
    const { data, error } = await backend().functions.invoke('meeting', { body });
    if (!error) return data?.error ? { error: String(data.error), status: 200 } : { data: data ?? {} };
    const response = error.context instanceof Response ? error.context : null;
    const read = await response?.json().catch(() => null);
    return {
      error: typeof read?.error === 'string' ? read.error : null,
      status: response?.status ?? null,
    };
  } catch {
    return { error: null, status: null };
  }
}

const PATIENCE = 15_000;
const PAUSE = 1200;

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** For calls, which can't wait: a second try when the first is lost or slow. Throws the sentence to show. */
export async function askCall(body: object, retry = true): Promise<Record<string, unknown>> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<null>((resolve) => {
    timer = setTimeout(resolve, PATIENCE, null);
  });
  const answer = await Promise.race([askServer(body), late]);
  clearTimeout(timer);
  if (!answer) {
    if (retry) return askCall(body, false);
    throw new Spoken('Your internet is too slow to start the call right now. Try again in a moment.');
  }
  if (answer.data) return answer.data;
  if (answer.status === null && retry) {
    await pause(PAUSE);
    return askCall(body, false);
  }
  throw new Spoken(answer.error ?? 'The call could not start. Check your internet and try again.');
}

/** For meetings. Throws the sentence to show. */
export async function askMeeting(body: object): Promise<Record<string, unknown>> {
  const answer = await askServer(body);
  if (answer.data) return answer.data;
  throw new Spoken(
    answer.status === 404
      ? 'Meetings are not set up yet. The church needs to finish the meeting setup.'
      : (answer.error ?? 'Meetings are not working right now. Check your internet and try again.'),
  );
}
