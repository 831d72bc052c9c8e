import { stopGoogle } from '#/account/google';
import { sendPicture } from '#/account/pendingPicture';
import { type AccountRecord, accountKnown, accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { changeKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { hasBackend } from '#/core/settings';

let member: string | null = null;

function follow(account: AccountRecord | null) {
  if (!account) {
    member = null;
    // Forms would fill in the last member's name and number for whoever has the phone now.
    if (hasBackend && accountKnown()) quietly(() => changeKept(phone.localMember, () => null));
  }
  // The stand-in for a profile that was not read knows neither name nor phone.
  if (!account || account.unread) return;
  const { user, profile } = account;
  if (user.id !== member) {
    member = user.id;
    // A Google sign-in that still waits must not come back later and replace this one.
    stopGoogle();
    const details = {
      name: profile.name,
      phone: profile.phone ?? '',
      email: user.email ?? '',
      community: '',
    };
    quietly(() => changeKept(phone.localMember, () => details));
  }
  quietly(() => sendPicture(account));
}

/** Does what follows a sign-in, whichever form it came from; answers how to stop. */
export function followSignIns(): () => void {
  follow(accountNow());
  return onAccount(follow);
}
