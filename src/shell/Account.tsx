import { useAccount } from '#/core/account';
import { AccountCard } from '#/shell/account/AccountCard';
import type { Mode } from '#/shell/account/enter';
import { SignForm } from '#/shell/account/SignForm';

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
