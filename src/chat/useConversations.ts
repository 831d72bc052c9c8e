import { useMemo } from 'react';
import { type ConversationRow, readConversations, readPerson } from '#/chat/data';
import { person } from '#/core/people';
import { type Rows, useRows } from '#/core/rows';
import { useCards } from '#/social/cards';
import { useFamily } from '#/social/people/usePeople';

const CONVERSATIONS = ['conversations'] as const;

/** The member's private conversations as they were read last; with `read` they are read again once. */
export const useTalks = (read = true): Rows<ConversationRow[]> =>
  useRows(CONVERSATIONS, readConversations, { keep: true, when: read });

/** The member's private conversations; read again whenever one of them changes. */
export const useConversations = (): Rows<ConversationRow[]> =>
  useRows(CONVERSATIONS, readConversations, { live: [{ table: 'direct_messages' }], keep: true });

/** A member to write to: as the phone knows them, which has to do without a network, else from their card. */
export function usePerson(id: string | undefined) {
  const known = useTalks(false);
  const row = known.data?.find(({ partner }) => partner === id);
  const card = useRows(['person', id], () => readPerson(id!), { keep: true, when: id !== undefined && !row });
  const family = useFamily(false).data;
  const cards = useCards([]);
  const met = id ? (family?.find((each) => each.id === id) ?? cards.get(id)) : undefined;
  const found = row ? person(row) : (card.data ?? (met ? person({ ...met }) : null));
  // The same object for as long as it says the same: whatever shows the member is drawn again otherwise.
  const text = JSON.stringify(found);
  const who = useMemo(() => found, [text]);
  const state: Rows<unknown[]> = { ...card, data: null };
  return { who, missing: !who && !card.loading && !card.error, state };
}
