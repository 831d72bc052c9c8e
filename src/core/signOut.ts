import { quietly } from '#/core/async';
import { lastSession, SESSION_KEY, sessionStore, supabase } from '#/core/backend';

const leaving = new Set<(token: string) => unknown>();

/** Runs before the member's session is gone, with the token that may still write for them. */
export const onSignOut = (run: (token: string) => unknown): void => void leaving.add(run);

/**
 * Signs this phone out at once, with or without a network. The client's own way keeps the session when the backend
 * can't be reached, and the member would stay signed in on a phone that is handed on.
 */
export async function signOut(): Promise<void> {
  const auth = supabase?.auth;
  if (!auth) return;
  const session = await sessionStore.getItem(SESSION_KEY).catch(lastSession);
  const token = session?.match(/"access_token":"([^"]+)/)?.[1];
  if (token) for (const run of leaving) quietly(() => run(token));
  // The client clears away what is no session, and tells all listeners that the member is signed out.
  await sessionStore.setItem(SESSION_KEY, '{}');
  await auth.getSession();
  if (token) quietly(() => auth.admin.signOut(token, 'local'));
}
