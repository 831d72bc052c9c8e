import { AccountCard } from '#/account/AccountCard';
import type { Mode } from '#/account/enter';
import { SignForm } from '#/account/SignForm';
import { useAccount } from '#/core/account';

interface Props {
  startMode?: Mode;
  startEditing?: boolean;
  /** Leads away from the page that it stands in. */
  onLeave(): void;
}

/** The way in while signed out, the member's own details afterwards. */
export function Account({ startMode = 'in', startEditing = false, onLeave }: Props) {
  const [account, ready] = useAccount();
  if (!ready) return null;
  if (!account) return <SignForm startMode={startMode} onLeave={onLeave} />;
  return (
    <AccountCard key={account.user.id} account={account} startEditing={startEditing} onLeave={onLeave} />
  );
}
