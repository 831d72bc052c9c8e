import { useMemo } from 'react';
import { type ConversationRow, readConversations, readPerson } from '#/chat/data';
import { type MemberCard, person } from '#/core/people';
import { type Rows, useRows } from '#/core/rows';
import { useCards } from '#/social/cards';
import { suggestedPeople } from '#/social/people/find';

const CONVERSATIONS = ['conversations'] as const;

/** The member's private conversations; read again whenever one of them changes. */
export const useConversations = (): Rows<ConversationRow[]> =>
  useRows(CONVERSATIONS, readConversations, { live: [{ table: 'direct_messages' }], keep: true });

/** The church family, the newest members first; without `read` only as far as the phone knows it. */
export const useFamily = (read = true): Rows<MemberCard[]> =>
  useRows(['people'], suggestedPeople, { keep: true, when: read });

/** A member to write to: as the phone knows them, which has to do without a network, else from their card. */
export function usePerson(id: string | undefined) {
  const known = useRows(CONVERSATIONS, readConversations, { keep: true, when: false });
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
