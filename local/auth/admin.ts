import { type Claims, type Host, Refused } from '../host.ts';
import { type Account, addAccount, describeAccount, findAccount, readEmail } from './accounts.ts';
import { log } from './log.ts';
import { hashPassword } from './passwords.ts';

interface Wanted {
  email?: string;
  password?: string;
  email_confirm?: boolean;
  user_metadata?: Record<string, unknown> | null;
}

/** Accounts as the church's own programs make and delete them: with the service key alone. */
export async function administer(host: Host, claims: Claims, request: Request, id: string | undefined) {
  if (claims.role !== 'service_role') throw new Refused(403, 'User not allowed', 'not_admin');
  if (request.method === 'POST' && !id) {
    const { email, password, email_confirm, user_metadata } = (await request.json()) as Wanted;
    const added = {
      email: readEmail(email),
      password: password && (await hashPassword(password)),
      confirmed: email_confirm === true,
      provider: 'email' as const,
      data: user_metadata ?? {},
    };
    return host.db.as(null, async (tx) => {
      if (await findAccount(tx, 'email', added.email)) {
        throw new Refused(422, 'A user with this email address has already been registered', 'email_exists');
      }
      return describeAccount(await addAccount(tx, added));
    });
  }
  if (request.method === 'DELETE' && id) {
    const known = await host.db.as(null, async (tx) => {
      const { rows } = await tx.query<Account>('select id, email from auth.users where id::text = $1', [id]);
      if (rows[0]) await log(tx, 'user_deleted', rows[0]);
      return (await tx.query('delete from auth.users where id::text = $1', [id])).count;
    });
    if (known) return {};
  }
  throw new Refused(404, 'User not found', 'user_not_found');
}
