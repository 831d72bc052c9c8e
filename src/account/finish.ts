import type { User } from '@supabase/supabase-js';
import { passwordFault } from '#/account/enter';
import { type AccountRecord, refreshAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { backend } from '#/core/backend';
import { isNetworkError } from '#/core/errors';
import type { ProfileTexts } from '#/social/profileForm';

/** What a member who came in with Google has still to do. */
export function openSteps({ app_metadata, user_metadata }: User): { password: boolean; profile: boolean } {
  const google = app_metadata?.provider === 'google';
  return {
    password: google && user_metadata?.password_set !== true,
    profile: google && user_metadata?.profile_setup !== true,
  };
}

/** Google's name for a member whose profile has none yet. */
export function suggestedTexts({ user, profile }: AccountRecord): ProfileTexts {
  if (profile.name && profile.name !== 'Member') return {};
  const { full_name } = user.user_metadata;
  return { name: typeof full_name === 'string' ? full_name : '' };
}

export interface Passwords {
  first: string;
  again: string;
}

export function passwordProblem({
  first,
  again,
}: Passwords): { field: keyof Passwords; text: string } | null {
  const fault = passwordFault(first);
  if (fault) return { field: 'first', text: fault };
  return first === again ? null : { field: 'again', text: 'The two passwords are not the same.' };
}

export async function setPassword(password: string): Promise<void> {
  const { auth } = backend();
  const done = { password_set: true };
  const { error } = await auth.updateUser({ password, data: done });
  if (!error) return;
  // An earlier try has stored this very password, and only its answer got lost.
  if (error.code !== 'same_password') throw error;
  const again = await auth.updateUser({ data: done });
  if (again.error) throw again.error;
}

/** Whether the backend answers, be it with a refusal. */
export async function isReached(): Promise<boolean> {
  const { error } = await backend().auth.getUser();
  return !error || !isNetworkError(error);
}

/** Remembers with the account that its profile was looked after; otherwise the next start asks again. */
export function profileSeen(): void {
  quietly(async () => {
    await backend().auth.updateUser({ data: { profile_setup: true } });
    await refreshAccount();
  });
}
