import { type AccountRecord, useAccount } from '#/core/account';
import { backend, rowOrNull } from '#/core/backend';
import { useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';

/** Who somebody is here: their account, and their role in the leaders' administration. */
export interface Standing {
  account: AccountRecord | null;
  role: string | null;
}

export interface Rights {
  /** An app administrator, whatever their role. */
  admin: boolean;
  /** May enter the leaders' administration. */
  access: boolean;
  isTop: boolean;
  isFinance: boolean;
  /** Adds and changes ministry units. */
  canManage: boolean;
  isLeader: boolean;
}

const TOP = ['senior_pastor', 'administrator'];
const MANAGERS = ['director', 'oc_coordinator', 'embral_coordinator', 'service_coordinator'];

/** What screens offer; the database decides again on every request. */
export function rightsOf({ account, role }: Standing): Rights {
  const { is_admin, leader_only } = account?.profile ?? {};
  const admin = is_admin === true && !leader_only;
  const isTop = admin || TOP.includes(role ?? '');
  return {
    admin,
    access: admin || role !== null,
    isTop,
    isFinance: isTop || role === 'finance',
    canManage: isTop || MANAGERS.includes(role ?? ''),
    isLeader: is_admin === true || role !== null,
  };
}

const readRole = async (): Promise<{ role: string | null }> => ({
  role: rowOrNull(await backend().rpc('sc_role')),
});

interface Known extends Standing {
  /** False until the role has been answered once, now or at an earlier start. */
  known: boolean;
  error: string | null;
  reload(): void;
}

/** The member's standing. A role that can't be read now is the one that was read last. */
export function useStanding(): Known {
  const [account] = useAccount();
  const { data, error, reload } = useRows(['sc', 'role'], readRole, {
    keep: true,
    when: hasBackend && account !== null,
  });
  return { account, role: data?.role ?? null, known: data !== null, error, reload };
}
