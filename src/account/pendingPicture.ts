import { type AccountRecord, refreshAccount } from '#/core/account';
import { uuid } from '#/core/ids';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { uploadAvatar } from '#/core/uploads';
import { files, readPicked } from '#/platform/files';

/** A family may sign up on one phone: each of them has a picture of their own. */
const rowOf = (email = '') => `${KEYS.pendingPicture}:${email.trim().toLowerCase()}`;

/** Keeps the picture of a sign-up until its member has signed in, which can take days. */
export async function keepPicture(email: string, uri: string): Promise<void> {
  const row = rowOf(email);
  const file = (await kv.getText(row)) ?? `pending-avatar-${uuid()}.jpg`;
  // The picked copy itself would go with the cache, and in a browser with the page.
  await files.writeBytes(file, await readPicked(uri));
  await kv.setText(row, file);
}

let sending = false;

/** Hands the kept picture to the member it was chosen for. What fails now is tried again with the next news of them. */
export async function sendPicture({ user, profile, unread }: AccountRecord): Promise<void> {
  // A profile that was not read may well have a picture.
  if (sending || unread || profile.avatar_path) return;
  sending = true;
  try {
    const row = rowOf(user.email);
    const file = await kv.getText(row);
    if (!file) return;
    await files.ready();
    const uri = await files.address(file);
    if (uri) await uploadAvatar(user.id, uri);
    await kv.remove(row);
    await files.remove(file);
    if (uri) await refreshAccount();
  } finally {
    sending = false;
  }
}
