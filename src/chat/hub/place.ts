import { useContext, useEffect, useRef } from 'react';
import { MoveContext } from '#/core/navigation';
import type { Places } from '#/core/places';

export type ChatPlace = Places['chat'];
export type Pane = 'church' | 'inbox';

const REMEMBERED = 1_200_000;

/** Where a member of this phone was in the chat, for as long as the app runs. */
export function placeMemory() {
  let last: { me: string | undefined; place: ChatPlace; at: number } | null = null;
  return {
    put(me: string | undefined, place: ChatPlace, at = Date.now()): void {
      last = { me, place, at };
    },
    get: (me: string | undefined, now = Date.now()): ChatPlace | null =>
      last && last.me === me && now - last.at < REMEMBERED ? last.place : null,
  };
}
const memory = placeMemory();

/** What lies under conversations and sheets. A guest is shown to the inbox only when asked to sign in there. */
export function paneOf({ view, ...open }: ChatPlace, signedIn: boolean): Pane {
  const asks = Object.values(open).some((value) => value !== undefined);
  if (asks) return 'inbox';
  return view === 'inbox' && signedIn ? 'inbox' : 'church';
}

/** What stays open when the member leaves the chat: sheets over it close. */
export const lasting = (place: ChatPlace): ChatPlace => {
  if (place.dm) return { dm: place.dm };
  return place.group ? { group: place.group } : { view: paneOf(place, true) };
};

/** Where the chat opens for a tab. A swipe from the one beside it names only a pane, over which a conversation still lies. */
export function arrive(target: ChatPlace | null | undefined, left: ChatPlace | null): ChatPlace {
  const asks = target && Object.keys(target).some((name) => name !== 'view');
  if (!asks && (left?.dm || left?.group)) return left;
  return target ?? left ?? { view: 'church' };
}

/** Where the chat stands: where the member was sent, else where they left it up to 20 minutes ago. */
export function usePlace(target: ChatPlace | null | undefined, me: string | undefined): ChatPlace {
  const sent = useContext(MoveContext)?.sent;
  const now = useRef<{ me: string | undefined; target: unknown; place: ChatPlace } | null>(null);
  if (!now.current || now.current.me !== me)
    now.current = { me, target, place: sent && target ? target : arrive(target, memory.get(me)) };
  else if (target && now.current.target !== target) now.current = { me, target, place: target };
  const { place } = now.current;
  useEffect(() => memory.put(me, lasting(place)), [me, place]);
  return place;
}
