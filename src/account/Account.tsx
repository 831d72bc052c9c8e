import { AccountCard } from '#/account/AccountCard';
import type { Mode } from '#/account/enter';
import { SignForm } from '#/account/SignForm';
import { useAccount } from '#/core/account';

interface Props {
  startMode?: Mode;
  startEditing?: boolean;
}

/** The way in while signed out, the member's own details afterwards. */
export function Account({ startMode = 'in', startEditing = false }: Props) {
  const [account, ready] = useAccount();
  if (!ready) return null;
  if (!account) return <SignForm startMode={startMode} />;
  return <AccountCard key={account.user.id} account={account} startEditing={startEditing} />;
}
