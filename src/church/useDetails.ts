import { useAccount } from '#/core/account';
import { useMember } from '#/core/kept';

/** Name and phone number that a form begins with; empty texts for what nobody told. */
export function useDetails(): { name: string; phone: string } {
  const [account] = useAccount();
  const [local] = useMember();
  return {
    name: local?.name || account?.profile.name || '',
    phone: local?.phone || account?.profile.phone || '',
  };
}
