import { type AccountRecord, refreshAccount } from '#/core/account';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { uploadAvatar } from '#/core/uploads';
import { files, readPicked } from '#/platform/files';

const KEY = KEYS.pendingPicture;
const FILE = 'pending-avatar.jpg';

const plain = (email: string | undefined) => email?.trim().toLowerCase() ?? '';

/** Keeps the picture of a sign-up until its member has signed in, which can take days. */
export async function keepPicture(email: string, uri: string): Promise<void> {
  // The picked copy itself would go with the cache, and in a browser with the page.
  await files.writeBytes(FILE, await readPicked(uri));
  await kv.setJson(KEY, { email: plain(email) });
}

let sending = false;

/** Hands the kept picture to the member it was chosen for. What fails now is tried again with the next news of them. */
export async function sendPicture({ user, profile, unread }: AccountRecord): Promise<void> {
  // A profile that was not read may well have a picture.
  if (sending || unread || profile.avatar_path) return;
  sending = true;
  try {
    const kept = await kv.getJson<{ email?: string }>(KEY);
    if (!kept?.email || kept.email !== plain(user.email)) return;
    await files.ready();
    const uri = await files.address(FILE);
    if (uri) await uploadAvatar(user.id, uri);
    await kv.remove(KEY);
    await files.remove(FILE);
    if (uri) await refreshAccount();
  } finally {
    sending = false;
  }
}
