import { useEffect, useState } from 'react';
import { type ConversationRow, readConversations } from '#/chat/data';
import { useLatest } from '#/core/async';
import { kv } from '#/core/kv';
import { useCatchUp } from '#/shell/catchUp';

const KEPT = 60;

/** The member's private conversations: first as the phone knows them, then anew whenever `change` does. */
export function useConversations(
  me: string,
  change: unknown,
): { rows: ConversationRow[] | null; failed: boolean } {
  const [rows, setRows] = useState<ConversationRow[] | null>(null);
  const [failed, setFailed] = useState(false);
  const latest = useLatest();
  const key = `inbox-rows-${me}`;

  const read = () =>
    latest(
      readConversations(),
      (found) => {
        setRows(found);
        setFailed(false);
        kv.setJson(key, found.slice(0, KEPT));
      },
      () => setFailed(true),
    );
  useEffect(() => {
    kv.getJson<ConversationRow[]>(key).then((kept) => {
      if (Array.isArray(kept)) setRows((now) => now ?? kept);
    });
  }, [key]);
  useEffect(read, [key, change]);
  useCatchUp(read, [key]);
  return { rows, failed };
}
