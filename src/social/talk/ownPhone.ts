import { shared } from '#/core/async';
import { store } from '#/platform/kv';

const OWNER = 'chat-owner-v1';
const PRIVATE = /^(starred-|dm-cleared-)/;

const running = new Map<string, Promise<void>>();

async function clearFor(me: string): Promise<void> {
  const owner = await store.get(OWNER);
  if (owner === me) return;
  if (owner) {
    const theirs = (await store.keys()).filter((key) => PRIVATE.test(key));
    await Promise.all(theirs.map((key) => store.remove(key)));
  }
  await store.set(OWNER, me);
}

/**
 * Starred messages and the times of clearing stand under the partner's id only: what another member of this phone left
 * there goes before it is read. Fails when the phone's store does; nothing of it may be shown then.
 */
export async function ownPhone(me: string): Promise<void> {
  for (const other of running.keys()) if (other !== me) running.delete(other);
  await shared(running, me, () => clearFor(me));
}
