import { useMemo } from 'react';
import { type ConversationRow, readConversations, readPerson } from '#/chat/data';
import { person } from '#/core/people';
import { type Rows, useRows } from '#/core/rows';

const CONVERSATIONS = ['conversations'] as const;

/** The member's private conversations; read again whenever one of them changes. */
export const useConversations = (me: string): Rows<ConversationRow[]> =>
  useRows(CONVERSATIONS, readConversations, {
    live: [
      { table: 'direct_messages', filter: `recipient=eq.${me}` },
      { table: 'direct_messages', filter: `sender=eq.${me}` },
    ],
    keep: true,
  });

/** A member to write to: from the conversations as the phone knows them, else from their card. */
export function usePerson(id: string | undefined) {
  const known = useRows(CONVERSATIONS, readConversations, { keep: true, when: false });
  const row = known.data?.find(({ partner }) => partner === id);
  const card = useRows(['person', id], () => readPerson(id!), { keep: true, when: id !== undefined && !row });
  const found = row ? person(row) : card.data;
  // The same object for as long as it says the same: whatever shows the member is drawn again otherwise.
  const text = JSON.stringify(found);
  const who = useMemo(() => found, [text]);
  const state: Rows<unknown[]> = { ...card, data: null };
  return { who, missing: !who && !card.loading && !card.error, state };
}
