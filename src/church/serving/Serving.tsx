import { JoinTeam } from '#/church/serving/JoinTeam';
import { ServingRoster } from '#/church/serving/ServingRoster';
import { useAccount } from '#/core/account';
import { H } from '#/core/kit';

/** Who serves when, and how to join. */
export function Serving() {
  const [account] = useAccount();
  return (
    <>
      {account && <ServingRoster me={account.user.id} leader={account.profile.is_admin === true} />}
      <H>Join a team</H>
      <JoinTeam />
    </>
  );
}
