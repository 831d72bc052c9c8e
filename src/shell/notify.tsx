import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { supabase } from '#/core/backend';
import { type RowChange, useChannel } from '#/core/channel';
import { kv } from '#/core/kv';
import { useCatchUp, watchStatus } from '#/shell/catchUp';
import { type Previewed, preview } from '#/social/message';

export interface Update {
  id: number;
  kind: string;
  title: string;
  body: string | null;
  created_at: string;
  author: string | null;
  ref: string | null;
}

export interface BannerItem {
  key: string;
  kind: 'meeting' | 'update' | 'dm';
  title: string;
  body?: string | null;
  ref?: string | null;
  from?: string;
  avatar_path?: string | null;
}

export interface Notify {
  chatUnread: number;
  dmUnread: number;
  updates: Update[];
  updatesUnread: number;
  seenAt: string | null;
  banner: BannerItem | null;
  closeBanner?(): void;
  setChatOpen?(open: boolean): void;
  setDmOpen?(partner: string | null): void;
  refreshDm?(): void;
  markUpdatesSeen?(): void;
  addUpdate?(update: Update): void;
  removeUpdate?(id: number): void;
}

const CHAT_READ = 'chat-read-at-v1';
const UPDATES_SEEN = 'updates-seen-at-v1';
const THREE_DAYS = 259_200_000;

const NotifyContext = createContext<Notify>({
  chatUnread: 0,
  dmUnread: 0,
  updates: [],
  updatesUnread: 0,
  seenAt: null,
  banner: null,
});
export const useNotify = (): Notify => useContext(NotifyContext);

export function updateBanner(update: Update): BannerItem | null {
  const { id, title, body, ref } = update;
  if (update.kind === 'meeting_started') return { key: `u${id}`, kind: 'meeting', title, body, ref };
  return update.kind === 'announcement' ? { key: `u${id}`, kind: 'update', title, body } : null;
}

const withUpdate = (list: Update[], update: Update): Update[] =>
  list.some((each) => each.id === update.id) ? list : [update, ...list];

/** Runs counts of one kind; a slow one that a newer one has overtaken is dropped, a failed one keeps the last figure. */
function useCount(count: () => Promise<number | null>, take: (figure: number) => void): () => void {
  const turn = useRef(0);
  const newest = useRef({ count, take });
  newest.current = { count, take };
  return useCallback(() => {
    const mine = ++turn.current;
    newest.current.count().then(
      (figure) => {
        if (figure !== null && mine === turn.current) newest.current.take(figure);
      },
      () => {},
    );
  }, []);
}

export function NotifyProvider({ children }: { children: ReactNode }) {
  const [account] = useAccount();
  const me = account?.user.id;
  const [chatUnread, setChatUnread] = useState(0);
  const [dmUnread, setDmUnread] = useState(0);
  const [updates, setUpdates] = useState<Update[]>([]);
  const [seenAt, setSeenAt] = useState<string | null>(null);
  const [banner, setBanner] = useState<BannerItem | null>(null);
  /** When the church chat was last read; undefined until the phone has said so. */
  const readAt = useRef<string | null | undefined>(undefined);
  const listed = useRef(false);
  const member = useRef(me);
  member.current = me;
  const open = useRef<{ chat: boolean; dm: string | null }>({ chat: false, dm: null });

  const countChat = useCount(
    async () => {
      if (!supabase || readAt.current === undefined) return null;
      const since = readAt.current ?? new Date(Date.now() - THREE_DAYS).toISOString();
      const all = supabase
        .from('messages')
        .select('*', { count: 'exact', head: true })
        .eq('hidden', false)
        .gt('created_at', since);
      return (await (me ? all.neq('user_id', me) : all)).count;
    },
    (figure) => {
      if (!open.current.chat) setChatUnread(figure);
    },
  );
  const countDm = useCount(async () => {
    if (!me || !supabase) return 0;
    const unread = supabase.from('direct_messages').select('*', { count: 'exact', head: true });
    return (await unread.eq('recipient', me).is('read_at', null)).count;
  }, setDmUnread);
  const readUpdates = useCallback(async () => {
    if (!supabase || listed.current) return;
    const { data } = await supabase
      .from('updates')
      .select('id, kind, title, body, created_at, author, ref')
      .order('created_at', { ascending: false })
      .limit(60);
    if (!data) return;
    listed.current = true;
    // Rows that the live channel brought meanwhile stay on top.
    setUpdates((live) => [
      ...live.filter((one) => !data.some((row) => row.id === one.id)),
      ...(data as Update[]),
    ]);
  }, []);
  const catchUpOnChurch = useCallback(() => {
    countChat();
    quietly(readUpdates);
  }, []);
  const catchUp = useCallback(() => {
    countDm();
    catchUpOnChurch();
  }, []);

  useEffect(() => {
    kv.many([CHAT_READ, UPDATES_SEEN]).then((stored) => {
      readAt.current ??= stored[CHAT_READ] ?? null;
      setSeenAt((now) => now ?? (stored[UPDATES_SEEN] || new Date(0).toISOString()));
      countChat();
    });
  }, []);
  useEffect(() => {
    // A private message is nobody else's business.
    setBanner(null);
    catchUp();
  }, [me]);
  useCatchUp(countDm, [me], 8000);
  useCatchUp(catchUpOnChurch, [me], 0);

  async function announceDm(row: Record<string, unknown>) {
    const from = String(row.sender);
    if (from === open.current.dm) return;
    setDmUnread((count) => count + 1);
    const card = await supabase!
      .from('member_cards')
      .select('name, avatar_path')
      .eq('id', from)
      .maybeSingle()
      .then(
        ({ data }) => data,
        () => null,
      );
    if (member.current !== row.recipient || from === open.current.dm) return;
    setBanner({
      key: `d${row.id}`,
      kind: 'dm',
      title: card?.name || 'New message',
      body: preview(row as unknown as Previewed),
      from,
      avatar_path: card?.avatar_path,
    });
  }

  function onRow({ new: row }: RowChange, binding: number) {
    if (binding === 0) {
      if (row.user_id !== me && !open.current.chat) setChatUnread((count) => count + 1);
    } else if (binding === 1) {
      const update = row as unknown as Update;
      setUpdates((list) => withUpdate(list, update));
      const item = update.author === me ? null : updateBanner(update);
      if (item) setBanner(item);
    } else announceDm(row);
  }
  useChannel(
    `notify-${me ?? 'guest'}`,
    [
      { event: 'INSERT', table: 'messages' },
      { event: 'INSERT', table: 'updates' },
      ...(me ? [{ event: 'INSERT' as const, table: 'direct_messages', filter: `recipient=eq.${me}` }] : []),
    ],
    onRow,
    watchStatus(catchUp),
  );

  const operations = useMemo(
    () => ({
      closeBanner: () => setBanner(null),
      setChatOpen(chat: boolean) {
        // On closing, too: what was read live must not count as unread afterwards.
        if (chat || open.current.chat) {
          readAt.current = new Date().toISOString();
          kv.setText(CHAT_READ, readAt.current);
          setChatUnread(0);
        }
        open.current.chat = chat;
      },
      setDmOpen(partner: string | null) {
        open.current.dm = partner;
      },
      refreshDm: countDm,
      markUpdatesSeen() {
        const now = new Date().toISOString();
        setSeenAt(now);
        kv.setText(UPDATES_SEEN, now);
      },
      addUpdate: (update: Update) => setUpdates((list) => withUpdate(list, update)),
      removeUpdate: (id: number) => setUpdates((list) => list.filter((each) => each.id !== id)),
    }),
    [],
  );
  const value = useMemo(() => {
    const isNew = (each: Update) => seenAt !== null && each.created_at > seenAt && each.author !== me;
    return {
      chatUnread,
      dmUnread,
      updates,
      updatesUnread: updates.filter(isNew).length,
      seenAt,
      banner,
      ...operations,
    };
  }, [chatUnread, dmUnread, updates, seenAt, banner, me]);
  return <NotifyContext.Provider value={value}>{children}</NotifyContext.Provider>;
}
