import { type Host, Refused, type Tx } from '../host.ts';

export interface Account {
  id: string;
  email: string | null;
  encrypted_password: string | null;
  email_confirmed_at: string | null;
  confirmation_sent_at: string | null;
  raw_app_meta_data: { provider?: string; providers?: string[]; google_id?: string };
  raw_user_meta_data: Record<string, unknown>;
  banned_until: string | null;
  created_at: string;
  updated_at: string;
  last_sign_in_at: string | null;
}

/** The account as the client library reads it. */
export function describeAccount(account: Account) {
  const { id, email, raw_app_meta_data, raw_user_meta_data, created_at, updated_at, last_sign_in_at } =
    account;
  const { google_id, ...app_metadata } = raw_app_meta_data;
  const identity = (provider: string) => {
    const own = provider === 'google' && google_id ? google_id : id;
    const identity_data = { ...raw_user_meta_data, sub: own, email };
    return {
      identity_id: id,
      id: own,
      user_id: id,
      provider,
      identity_data,
      created_at,
      updated_at,
      last_sign_in_at,
    };
  };
  return {
    id,
    aud: 'authenticated',
    role: 'authenticated',
    email,
    phone: '',
    email_confirmed_at: account.email_confirmed_at,
    confirmed_at: account.email_confirmed_at,
    confirmation_sent_at: account.confirmation_sent_at ?? undefined,
    last_sign_in_at,
    app_metadata,
    user_metadata: raw_user_meta_data,
    identities: (app_metadata.providers ?? []).map(identity),
    created_at,
    updated_at,
    is_anonymous: false,
  };
}

export function readEmail(text: string | undefined): string {
  const email = text?.trim().toLowerCase() ?? '';
  if (email.length > 254 || !/^[\w.!#$%&'*+/=?^`{|}~-]+@[a-z0-9-]+(\.[a-z0-9-]+)*$/.test(email)) {
    throw new Refused(400, 'Unable to validate email address: invalid format', 'validation_failed');
  }
  return email;
}

export async function findAccount(tx: Tx, by: 'id' | 'email', value: string): Promise<Account | undefined> {
  return (await tx.query<Account>(`select * from auth.users where ${by} = $1`, [value])).rows[0];
}

export interface NewAccount {
  email: string;
  password?: string;
  confirmed: boolean;
  provider: 'email' | 'google';
  googleId?: string;
  data: Record<string, unknown>;
}

export async function addAccount(tx: Tx, added: NewAccount): Promise<Account> {
  const { email, password, confirmed, provider, googleId, data } = added;
  const { rows } = await tx.query<Account>(
    `insert into auth.users (email, encrypted_password, email_confirmed_at, raw_app_meta_data, raw_user_meta_data)
     values ($1, $2, case when $3 then now() end, $4, $5) returning *`,
    [email, password ?? null, confirmed, { provider, providers: [provider], google_id: googleId }, data],
  );
  return rows[0] as Account;
}

/** Merges `data` into what is known, where null takes a value away; no password leaves the old one. */
export async function setAccount(tx: Tx, id: string, password: string | null, data: Record<string, unknown>) {
  const { rows } = await tx.query<Account>(
    `update auth.users set updated_at = now(), encrypted_password = coalesce($2, encrypted_password),
       raw_user_meta_data = jsonb_strip_nulls(raw_user_meta_data || $3::jsonb)
     where id = $1 returning *`,
    [id, password, data],
  );
  return rows[0] as Account;
}

/** Finds the account of someone whom Google has vouched for, or makes it. */
export async function googleAccount(
  host: Host,
  person: { id: string; email: string; name?: string; picture?: string },
  mayJoin: (account: Account) => boolean,
): Promise<Account | null> {
  const { id, email, name, picture } = person;
  return host.db.as(null, async (tx) => {
    const known = await tx.query<Account>(
      `select * from auth.users where raw_app_meta_data ->> 'google_id' = $1`,
      [id],
    );
    if (known.rows[0]) return known.rows[0];
    const sameAddress = await findAccount(tx, 'email', email);
    if (!sameAddress) {
      const data = { name, full_name: name, email, avatar_url: picture, picture, email_verified: true };
      return addAccount(tx, { email, confirmed: true, provider: 'google', googleId: id, data });
    }
    if (!mayJoin(sameAddress)) return null;
    // Whoever signed up with an address without proving it must not keep a way in.
    const { rows } = await tx.query<Account>(
      `update auth.users set updated_at = now(), email_confirmed_at = coalesce(email_confirmed_at, now()),
         encrypted_password = case when email_confirmed_at is not null then encrypted_password end,
         raw_app_meta_data = raw_app_meta_data || jsonb_build_object('google_id', $2::text, 'providers',
           (select jsonb_agg(distinct p) from jsonb_array_elements(
             coalesce(raw_app_meta_data -> 'providers', '[]') || '["google"]') p))
       where id = $1 returning *`,
      [sameAddress.id, id],
    );
    return rows[0] as Account;
  });
}
