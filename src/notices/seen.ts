import { accountNow } from '#/core/account';
import { kv } from '#/core/kv';
import { isForeground, onStateChange } from '#/platform/appState';

/**
 * Counts news as read while its page shows; gives what ends that. Also as the app is left, since the phone may end it out
 * of sight, and as it comes to the front, since a tapped notice opens the page before. In a window that was left behind it
 * is drawn anew for whoever signs in, but nobody looks at it.
 */
export function whileShown(read: () => void): () => void {
  const look = () => {
    if (isForeground()) read();
  };
  look();
  const stop = onStateChange(read);
  return () => {
    stop();
    look();
  };
}

const placeOf = (key: string): string => {
  const me = accountNow()?.user.id;
  return me ? `${key}:${me}` : key;
};

/**
 * When news was last looked at; undefined if somebody else has signed in meanwhile. Of those who share a phone each has a
 * time of their own: what one has read is still new to the other. Whoever has none yet begins with the phone's.
 */
export async function readSeen(key: string): Promise<string | null | undefined> {
  const place = placeOf(key);
  const own = await kv.getText(place);
  const at = own || (await kv.getText(key));
  if (at && !own) kv.setText(place, at);
  return place === placeOf(key) ? at : undefined;
}

export function keepSeen(key: string, at: string): void {
  for (const place of new Set([key, placeOf(key)])) kv.setText(place, at);
}
