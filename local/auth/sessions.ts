import { createHmac, timingSafeEqual } from 'node:crypto';
import { SignJWT } from 'jose';
import { type Claims, type Host, Refused, type Tx } from '../host.ts';
import { type Account, describeAccount, findAccount } from './accounts.ts';
import { log } from './log.ts';

interface Session {
  id: string;
  user_id: string;
  turn: number;
  recent: boolean;
}

const seal = (host: Host, text: string) =>
  createHmac('sha256', host.keys.secret).update(`refresh ${text}`).digest('base64url').slice(0, 32);

const refreshToken = (host: Host, { id, turn }: Session) => {
  const text = `${id.replaceAll('-', '')}${turn.toString(36)}`;
  return `${text}.${seal(host, text)}`;
};

function readRefreshToken(host: Host, token: string) {
  const [text = '', given = ''] = token.split('.');
  const [, id, turn] = /^([0-9a-f]{32})([0-9a-z]{1,6})$/.exec(text) ?? [];
  const right = Buffer.from(seal(host, text));
  const sent = Buffer.from(given);
  if (!id || !turn || right.length !== sent.length || !timingSafeEqual(right, sent)) return null;
  return { id, turn: Number.parseInt(turn, 36) };
}

async function answerSession(host: Host, account: Account, session: Session) {
  const seconds = Number(host.settings.SESSION_SECONDS ?? 3600);
  const now = Math.floor(Date.now() / 1000);
  const user = describeAccount(account);
  const token = await new SignJWT({
    role: 'authenticated',
    email: user.email,
    phone: '',
    app_metadata: user.app_metadata,
    user_metadata: user.user_metadata,
    session_id: session.id,
    aal: 'aal1',
    is_anonymous: false,
  })
    .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
    .setIssuer(`${host.url}/auth/v1`)
    .setAudience('authenticated')
    .setSubject(user.id)
    .setIssuedAt(now)
    .setExpirationTime(now + seconds)
    .sign(host.keys.secret);
  return {
    access_token: token,
    token_type: 'bearer',
    expires_in: seconds,
    expires_at: now + seconds,
    refresh_token: refreshToken(host, session),
    user,
  };
}

function refuseBanned(account: Account) {
  if (account.banned_until && Date.parse(account.banned_until) > Date.now()) {
    throw new Refused(403, 'User is banned', 'user_banned');
  }
}

export async function startSession(host: Host, account: Account) {
  refuseBanned(account);
  return host.db.as(null, async (tx) => {
    const { rows } = await tx.query<Session>(
      'insert into auth.sessions (user_id) values ($1) returning id, user_id, turn',
      [account.id],
    );
    await log(tx, 'login', account);
    await tx.query('update auth.users set last_sign_in_at = now() where id = $1', [account.id]);
    const current = (await findAccount(tx, 'id', account.id)) as Account;
    return answerSession(host, current, rows[0] as Session);
  });
}

/**
 * A refresh token works once. The one before the newest still leads to the newest, since its answer may have been
 * lost on the way, and so do older ones for a few seconds, when several requests ran at once. Any other use means
 * that somebody else has the token: the session ends.
 */
export async function refreshSession(host: Host, token: string) {
  const sent = readRefreshToken(host, token);
  const notFound = new Refused(
    400,
    'Invalid Refresh Token: Refresh Token Not Found',
    'refresh_token_not_found',
  );
  if (!sent) throw notFound;
  const answer = await host.db.as(null, async (tx) => {
    const { rows } = await tx.query<Session>(
      `select id, user_id, turn, refreshed_at > now() - interval '10 seconds' as recent
       from auth.sessions where id = $1`,
      [sent.id],
    );
    const [session] = rows;
    if (!session || sent.turn > session.turn) throw notFound;
    if (sent.turn < session.turn - 1 && !session.recent) {
      await tx.query('delete from auth.sessions where id = $1', [session.id]);
      return null;
    }
    const account = (await findAccount(tx, 'id', session.user_id)) as Account;
    refuseBanned(account);
    if (sent.turn === session.turn) {
      session.turn++;
      await tx.query('update auth.sessions set turn = $2, refreshed_at = now() where id = $1', [
        session.id,
        session.turn,
      ]);
    }
    return answerSession(host, account, session);
  });
  if (!answer) throw new Refused(400, 'Invalid Refresh Token: Already Used', 'refresh_token_already_used');
  return answer;
}

/** The account whose live session the request carries. */
export async function signedIn(
  host: Host,
  request: Request,
  tx: Tx,
): Promise<{ account: Account; claims: Claims; isFresh: boolean }> {
  const claims = await host.claims(request.headers.get('authorization')).catch((error: unknown) => {
    throw error instanceof Refused ? new Refused(401, `invalid JWT: ${error.message}`, 'bad_jwt') : error;
  });
  if (!claims.sub) throw new Refused(401, 'This endpoint requires a valid Bearer token', 'no_authorization');
  const { rows } = await tx.query<{ fresh: boolean }>(
    `select created_at > now() - interval '1 day' as fresh from auth.sessions where id = $1 and user_id = $2`,
    [claims.session_id ?? null, claims.sub],
  );
  const account = await findAccount(tx, 'id', claims.sub);
  if (!rows[0] || !account) {
    throw new Refused(403, 'Session from session_id claim in JWT does not exist', 'session_not_found');
  }
  return { account, claims, isFresh: rows[0].fresh };
}

export async function endSessions(tx: Tx, { sub, session_id }: Claims, scope: string) {
  const which = { local: 'and id = $2', others: 'and id <> $2', global: 'and $2::uuid is not null' }[scope];
  if (!which) throw new Refused(400, 'Unsupported logout scope', 'validation_failed');
  await tx.query(`delete from auth.sessions where user_id = $1 ${which}`, [sub, session_id]);
}
