import { useEffect, useState } from 'react';
import { type ConversationRow, readConversations, readPerson } from '#/chat/data';
import { useLatest } from '#/core/async';
import { kv } from '#/core/kv';
import { type Person, person } from '#/core/people';
import { useCatchUp } from '#/notices/catchUp';

const KEPT = 60;
const keyOf = (me: string) => `inbox-rows-${me}`;

async function keptRows(me: string): Promise<ConversationRow[] | null> {
  const rows = await kv.getJson<ConversationRow[]>(keyOf(me));
  return Array.isArray(rows) ? rows : null;
}

/** A member to write to, without a network from the phone's copy; null for nobody. */
export async function findPartner(me: string, id: string): Promise<Person | null> {
  try {
    return await readPerson(id);
  } catch {
    const known = (await keptRows(me))?.find((row) => row.partner === id);
    return known ? person(known) : null;
  }
}

interface Conversations {
  /** Null while nothing is known yet. */
  rows: ConversationRow[] | null;
  failed: boolean;
}

/** The member's private conversations: first as the phone knows them, then anew whenever `change` does. */
export function useConversations(me: string, change: unknown): Conversations {
  const [rows, setRows] = useState<ConversationRow[] | null>(null);
  const [failed, setFailed] = useState(false);
  const latest = useLatest();

  const read = () =>
    latest(
      readConversations(),
      (found) => {
        setRows(found);
        setFailed(false);
        kv.setJson(keyOf(me), found.slice(0, KEPT));
      },
      () => setFailed(true),
    );
  useEffect(() => {
    keptRows(me).then((kept) => setRows((now) => now ?? kept));
  }, [me]);
  useEffect(read, [me, change]);
  useCatchUp(read, [me]);
  return { rows, failed };
}
