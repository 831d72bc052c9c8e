import { keepPicture } from '#/account/pendingPicture';
import { refreshAccount } from '#/core/account';
import { backend, done } from '#/core/backend';
import { WEB_ORIGIN } from '#/core/settings';
import { uploadAvatar } from '#/core/uploads';

/** "in" signs in, "new" creates an account. */
export type Mode = 'in' | 'new';

export interface Entry {
  name: string;
  phone: string;
  email: string;
  password: string;
}

export interface Problem {
  /** The field it stands beside. */
  field: keyof Entry;
  text: string;
}

export const SHORTEST_PASSWORD = 6;
export const SHORT_PASSWORD = 'Your password must be at least 6 characters.';

const NEEDED: Record<Mode, { fields: (keyof Entry)[]; text: string }> = {
  in: { fields: ['email', 'password'], text: 'Enter your email and password.' },
  new: {
    fields: ['name', 'phone', 'email', 'password'],
    text: 'Fill in your name, phone number, email and a password.',
  },
};

/** The fields that a member fills in, from top to bottom. */
export const fieldsOf = (mode: Mode): (keyof Entry)[] => NEEDED[mode].fields;

export function entryProblem(mode: Mode, entry: Entry): Problem | null {
  const { fields, text } = NEEDED[mode];
  const empty = fields.find((field) => (field === 'password' ? !entry.password : !entry[field].trim()));
  if (empty) return { field: empty, text };
  if (!/^[^\s@]+@[^\s@]+$/.test(entry.email.trim())) {
    return { field: 'email', text: 'That email address is not complete.' };
  }
  if (mode === 'new' && entry.password.length < SHORTEST_PASSWORD) {
    return { field: 'password', text: SHORT_PASSWORD };
  }
  return null;
}

/** Ends when the member is known, so that the form is busy until it gives way. */
export async function signIn({ email, password }: Entry): Promise<void> {
  done(await backend().auth.signInWithPassword({ email: email.trim(), password }));
  await refreshAccount();
}

/** Answers whether the member is signed in already; otherwise the address has to be confirmed first. */
export async function signUp(
  { name, phone, email, password }: Entry,
  picture: string | null,
): Promise<boolean> {
  const { data, error } = await backend().auth.signUp({
    email: email.trim(),
    password,
    options: {
      data: { name: name.trim(), phone: phone.trim() },
      // Where the link in the mail ends; otherwise it would open the app's browser build, and greet a newcomer there.
      emailRedirectTo: WEB_ORIGIN ? `${WEB_ORIGIN}/told.html` : undefined,
    },
  });
  if (error) throw error;
  const { session, user } = data;
  // Where addresses are confirmed, an address that has an account gets no error and no mail either.
  if (!session && user?.identities?.length === 0)
    throw Object.assign(new Error('already registered'), { code: 'user_already_exists' });
  if (picture) await givePicture(email, picture, session?.user.id);
  else if (session) await refreshAccount();
  return session !== null;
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
