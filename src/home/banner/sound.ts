import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';

/** What the app leaves on a phone once somebody has used it. */
const TRACES = ['sb-', 'rozu-history', 'kids-v1', 'resume-v1', 'chat-cleared', 'notes-v1', 'bible-'];

/** Whether nothing that the phone keeps tells of an earlier run. */
export const isNew = (names: string[]): boolean =>
  !names.some((name) => name === KEYS.bannerSound || TRACES.some((start) => name.startsWith(start)));

async function decide(): Promise<boolean> {
  try {
    const fresh = isNew(await kv.names());
    void kv.setText(KEYS.bannerSound, String(Date.now()));
    return fresh;
  } catch {
    return false;
  }
}

let decision: Promise<boolean> | undefined;

/** The banner may sound only in the first run of a new app; every later one begins quietly. */
export function decideSound(): Promise<boolean> {
  decision ??= decide();
  return decision;
}
