import type { AuthError, User } from '@supabase/supabase-js';
import { keepPicture } from '#/account/pendingPicture';
import { onAccount, refreshAccount } from '#/core/account';
import { backend, done } from '#/core/backend';
import { WEB_ORIGIN } from '#/core/settings';
import { createStore } from '#/core/store';
import { uploadAvatar } from '#/core/uploads';
import { Spoken } from '#/platform/errors';

/** "in" signs in, "new" creates an account. */
export type Mode = 'in' | 'new';

export interface Entry {
  name: string;
  phone: string;
  email: string;
  password: string;
}

interface Begun extends Omit<Entry, 'password'> {
  /** A picture on this phone. */
  picture: string | null;
}

const NOTHING: Begun = { name: '', phone: '', email: '', picture: null };

/**
 * What a visitor has begun to fill in: it waits while they look something up on another screen. Their password doesn't:
 * whoever opens the form next may be another.
 */
export const begun = createStore(NOTHING);
export const forgetBegun = (): void => begun.set(NOTHING);
// Whoever has the phone after a member finds none of it.
onAccount((account) => account && forgetBegun());

export const SHORTEST_PASSWORD = 6;
/** In bytes: an accent takes two, an emoji four. */
const LONGEST_PASSWORD = 72;

/** What is wrong with a new password; empty when nothing is. */
export function passwordFault(password: string): string {
  if (password.length < SHORTEST_PASSWORD) return 'Your password must be at least 6 characters.';
  const isLong = new TextEncoder().encode(password).length > LONGEST_PASSWORD;
  return isLong ? 'That password is too long. Choose a shorter one.' : '';
}

const NEEDED: Record<Mode, { fields: (keyof Entry)[]; text: string }> = {
  in: { fields: ['email', 'password'], text: 'Enter your email and password.' },
  new: {
    fields: ['name', 'phone', 'email', 'password'],
    text: 'Fill in your name, phone number, email and a password.',
  },
};

/** The fields that a member fills in, from top to bottom. */
export const fieldsOf = (mode: Mode): (keyof Entry)[] => NEEDED[mode].fields;

/** What is still to be done before the form can be sent; empty when nothing is. */
export function entryProblem(mode: Mode, entry: Entry): string {
  const { fields, text } = NEEDED[mode];
  if (fields.some((field) => !(field === 'password' ? entry.password : entry[field].trim()))) return text;
  return mode === 'new' ? passwordFault(entry.password) : '';
}

/** Ends when the member is known, so that the form is busy until it gives way. */
export async function signIn({ email, password }: Entry): Promise<void> {
  done(await backend().auth.signInWithPassword({ email: email.trim(), password }));
  await refreshAccount();
}

/** The service's codes for a sign-up that it could not mail. Anything wrong with its mail server has none. */
const UNSENT = ['over_email_send_rate_limit', 'email_address_not_authorized'];
const MISSPELT = ['validation_failed', 'email_address_invalid'];

/** Why nobody was signed up. */
function refusal(error: AuthError): Error {
  const { code = '', status = 0 } = error;
  if (MISSPELT.includes(code))
    return new Spoken('That email address does not work. Check how it is written.');
  if (status >= 500 || UNSENT.includes(code))
    return new Spoken('The mail with your link could not be sent. Try again later, or sign up with Google.');
  return error;
}

/** The account is older than the mail that was sent for it just now. */
const isOlder = ({ created_at, confirmation_sent_at = '' }: User) =>
  Date.parse(confirmation_sent_at) - Date.parse(created_at) > 30_000;

/**
 * Answers whether the member is "in" already. Otherwise the address has to be confirmed first: for the account that is
 * "new", or the one that was made "before", which keeps its first password.
 */
export async function signUp(
  { name, phone, email, password }: Entry,
  picture: string | null,
): Promise<'in' | 'new' | 'before'> {
  const { data, error } = await backend().auth.signUp({
    email: email.trim(),
    password,
    options: {
      data: { name: name.trim(), phone: phone.trim() },
      // Where the link in the mail ends; otherwise it would open the app's browser build, and greet a newcomer there.
      emailRedirectTo: WEB_ORIGIN ? `${WEB_ORIGIN}/told.html` : undefined,
    },
  });
  // The last mail to this address went out less than a minute ago.
  const isRepeated = error?.code === 'over_email_send_rate_limit' && /seconds/.test(error.message);
  if (error && !isRepeated) throw refusal(error);
  const { session, user } = data;
  // Where addresses are confirmed, an address that has an account gets no error and no mail either.
  if (!session && user?.identities?.length === 0)
    throw Object.assign(new Error('already registered'), { code: 'user_already_exists' });
  if (picture) await givePicture(email, picture, session?.user.id);
  else if (session) await refreshAccount();
  if (session) return 'in';
  return isRepeated || (user && isOlder(user)) ? 'before' : 'new';
}

/** The account stands whatever becomes of its picture. */
async function givePicture(email: string, uri: string, id: string | undefined): Promise<void> {
  const given =
    id !== undefined &&
    (await uploadAvatar(id, uri).then(
      () => true,
      () => false,
    ));
  if (given) await refreshAccount();
  else await keepPicture(email, uri).catch(() => {});
}
