/** Who a running app says it is; a guest says nothing. */
export interface PresenceMeta {
  id?: string;
  name?: string;
  avatar_path?: string | null;
  verified?: boolean;
}

export interface OnlinePerson extends PresenceMeta {
  key: string;
  at?: number;
}

interface Listing {
  [key: string]: { metas: ({ phx_ref: string } & Record<string, unknown>)[] };
}
export interface Difference {
  joins: Listing;
  leaves: Listing;
}
export type { Listing };

export const isGuest = (key: string): boolean => key.startsWith('guest-');

const text = (value: unknown) => (typeof value === 'string' ? value : undefined);

function personOf(key: string, card: Record<string, unknown>): OnlinePerson {
  const id = text(card.id) ?? (isGuest(key) ? undefined : key);
  const person: OnlinePerson = { key };
  if (id) person.id = id;
  if (text(card.name)) person.name = text(card.name);
  if (text(card.avatar_path)) person.avatar_path = text(card.avatar_path);
  if (card.verified === true) person.verified = true;
  if (typeof card.at === 'number') person.at = card.at;
  return person;
}

/**
 * The cards of everybody present, one for each connection. Kept here from the raw messages: the client library's own
 * table forgets which connection a card came from as soon as its member shows a second one, and then keeps members
 * who have left for good.
 */
export function presenceCards() {
  const people = new Map<string, Map<string, OnlinePerson>>();
  let early: Difference[] | null = [];

  const add = (listing: Listing) => {
    for (const [key, { metas }] of Object.entries(listing)) {
      const cards = people.get(key) ?? new Map<string, OnlinePerson>();
      for (const meta of metas) cards.set(meta.phx_ref, personOf(key, meta));
      if (cards.size) people.set(key, cards);
    }
  };
  const change = ({ joins, leaves }: Difference) => {
    add(joins);
    for (const [key, { metas }] of Object.entries(leaves)) {
      const cards = people.get(key);
      for (const meta of metas) cards?.delete(meta.phx_ref);
      if (!cards?.size) people.delete(key);
    }
  };

  return {
    /** The whole list, sent once after joining. Changes can overtake it. */
    start(listing: Listing) {
      people.clear();
      add(listing);
      early?.forEach(change);
      early = null;
    },
    change(difference: Difference) {
      if (early) early.push(difference);
      else change(difference);
    },
    /** Everybody, each with the newest card. */
    list: (): OnlinePerson[] => [...people.values()].map((cards) => [...cards.values()].at(-1)!),
  };
}
