import { accountNow } from '#/core/account';
import { onForeground } from '#/platform/appState';

/** What a server function or a table answered; without a status nothing came back. */
interface Said {
  error?: unknown;
  status?: number;
}

const PAUSE = 2000;
const LONGEST = 5 * 60_000;
/** What is older is no news to anybody. */
const NEWS = 24 * 3_600_000;

/** A refusal is an answer. That a server is busy or down is none. */
const isHeard = ({ error, status = 0 }: Said): boolean =>
  !error || (status > 0 && status < 500 && status !== 429);

/** A phone stops the clocks of an app that is away: whoever comes back waits no longer. */
const rest = (ms: number) =>
  new Promise<void>((resolve) => {
    const go = () => {
      off();
      clearTimeout(timer);
      resolve();
    };
    const off = onForeground(go);
    const timer = setTimeout(go, ms);
  });

/**
 * Tells the backend what nobody waits for: again after growing pauses until it answers, and never in another member's
 * name. An answer can get lost, too, so the same told twice must do no harm.
 */
export async function untilHeard(run: () => PromiseLike<Said>): Promise<void> {
  const [member, since] = [accountNow()?.user.id, Date.now()];
  for (let ms = PAUSE; !isHeard(await run()); ms = Math.min(ms * 2, LONGEST)) {
    await rest(ms);
    if (accountNow()?.user.id !== member || Date.now() - since > NEWS) return;
  }
}
