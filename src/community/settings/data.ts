import { accountGone, accountNow, type Profile, refreshAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { backend, rows } from '#/core/backend';
import { callFunction } from '#/core/functions';
import { twice } from '#/core/once';
import { signOut } from '#/core/signOut';
import { untilHeard } from '#/core/untilHeard';
import { Spoken } from '#/platform/errors';

export type Change = Partial<Omit<Profile, 'name'>>;

const NOT_SAVED = 'Could not save. Try again.';

/** The choices of notices stand in one column: those that another phone has made since stay. */
async function withOthers(id: string, notices: NonNullable<Change['notify_prefs']>) {
  const { data } = await backend().from('profiles').select('notify_prefs').eq('id', id).maybeSingle();
  if (!data) throw new Spoken(NOT_SAVED);
  return { ...(data.notify_prefs as typeof notices), ...notices };
}

/** Changes the member's own row; the account then tells it to all screens. */
export async function saveChoice(change: Change): Promise<void> {
  const id = accountNow()?.user.id ?? '';
  const { notify_prefs } = change;
  const row = notify_prefs ? { ...change, notify_prefs: await withOthers(id, notify_prefs) } : change;
  const own = () => backend().from('profiles');
  try {
    const stored = await twice(async () => rows(await own().update(row).eq('id', id).select('id')));
    if (!stored.length) throw new Error('no profile');
  } catch {
    // Only the answer may be lost: nobody must take an account for private that isn't.
    quietly(() => untilHeard(() => own().select('id').eq('id', id)).then(refreshAccount));
    throw new Spoken(NOT_SAVED);
  }
  await refreshAccount();
}

/** Removes the account for good, and signs this phone out. */
export async function deleteAccount(): Promise<void> {
  const id = accountNow()?.user.id;
  const answer = await callFunction<{ ok?: unknown }>(
    'account',
    { action: 'delete', confirm: 'DELETE' },
    140_000,
  );
  const failure = answer.data ? null : answer;
  // An earlier try may have succeeded without its answer, or only the sign-in has ended.
  const gone = id && failure?.status === 401 && (await accountGone(id));
  if (answer.data?.ok !== true && !gone)
    throw new Spoken(failure?.error ?? 'Could not delete the account. Check your internet and try again.');
  await signOut();
}
