import type { Tx } from '../host.ts';
import type { Account } from './accounts.ts';

type Event = 'login' | 'user_confirmation_requested' | 'user_deleted';

/** The service's own account of what happened. It outlives the member, unless somebody takes it along. */
export const log = (tx: Tx, action: Event, { id, email }: Pick<Account, 'id' | 'email'>) =>
  tx.query(
    `insert into auth.audit_log_entries (id, payload, created_at) values (gen_random_uuid(), $1, now())`,
    [
      action === 'user_deleted'
        ? { action, actor_username: 'service_role', traits: { user_id: id, user_email: email } }
        : { action, actor_id: id, actor_username: email, log_type: 'account' },
    ],
  );

/** Whether something happened as often as a setting of this host allows; without the setting there is no limit. */
export async function isUsedUp(tx: Tx, most: string | undefined, action: Event, period: string) {
  if (!most) return false;
  const { rows } = await tx.query<{ count: number }>(
    `select count(*)::int from auth.audit_log_entries
     where payload ->> 'action' = $1 and created_at > now() - $2::interval`,
    [action, period],
  );
  return (rows[0]?.count ?? 0) >= Number(most);
}
