import { accountNow, type Profile, refreshAccount } from '#/core/account';
import { backend } from '#/core/backend';
import { callFunction } from '#/core/functions';
import { signOut } from '#/core/signOut';
import { Spoken } from '#/platform/errors';

export type Change = Partial<Omit<Profile, 'name'>>;

/** Changes the member's own row; the account then tells it to all screens. */
export async function saveChoice(change: Change): Promise<void> {
  const id = accountNow()?.user.id ?? '';
  const { data, error } = await backend().from('profiles').update(change).eq('id', id).select('id');
  if (error || !data.length) throw new Spoken('Could not save. Try again.');
  await refreshAccount();
}

/** Removes the account for good, and signs this phone out. */
export async function deleteAccount(): Promise<void> {
  const { data, error } = await callFunction<{ ok?: unknown }>(
    'account',
    { action: 'delete', confirm: 'DELETE' },
    140_000,
  );
  if (data?.ok !== true)
    throw new Spoken(error ?? 'Could not delete the account. Check your internet and try again.');
  await signOut();
}
