import { useCallback, useRef } from 'react';
import { createStore } from '#/core/store';
import { type Draft, isSkipped, labelOf, type Skipped, TOO_LONG } from '#/social/composer/draft';
import { guarded } from '#/social/composer/guarded';
import { storeDraft } from '#/social/composer/store';
import { dropUnsent, goOut, keepUnsent, readyAgain, showUnsent, type Unsent } from '#/social/composer/unsent';
import type { MessagePayload } from '#/social/message';

interface Needs {
  userId: string;
  room: string;
  onSend(payload: MessagePayload): Promise<unknown>;
  /** The member has just sent files: they may be on their way for long. */
  onFiles?(): void;
  onNotice(text: string): void;
  replyTo?: { id: string } | null;
  onCancelReply(): void;
  /** Where files go that aren't the chat's. */
  store?: typeof storeDraft;
}

/** What is on its way in a conversation: it goes on, and still shows, when the member leaves and comes back. */
interface Way {
  runs: number;
  progress: string;
}
const IDLE: Way = { runs: 0, progress: '' };
const ways = createStore<Record<string, Way>>({});
const lines = new Map<string, Promise<unknown>>();

/** All that went wrong in one go, each sentence once. */
export function together(notices: string[]): string {
  const long = notices.filter((notice) => notice === TOO_LONG).length;
  const text = [...new Set(notices)].join('\n');
  return long > 1 ? text.replace('One video was', `${long} videos were`) : text;
}

/** Sends files one after the other, whatever was picked while the last ones were on their way. */
export function useDelivery(world: Needs) {
  const newest = useRef(world);
  newest.current = world;
  const key = `${world.userId} ${world.room}`;
  const { runs, progress } = ways.use((all) => all[key] ?? IDLE);
  const change = (step: (way: Way) => Partial<Way>) =>
    ways.set((all) => {
      const way = all[key] ?? IDLE;
      return { ...all, [key]: { ...way, ...step(way) } };
    });
  const setProgress = (next: string) => change(() => ({ progress: next }));

  const inLine = useCallback(
    <Result>(run: () => Promise<Result>): Promise<Result> => {
      newest.current.onFiles?.();
      change((way) => ({ runs: way.runs + 1 }));
      const result = (lines.get(key) ?? Promise.resolve()).then(run);
      lines.set(
        key,
        result.catch(() => {}).then(() => change((way) => ({ runs: way.runs - 1 }))),
      );
      return result;
    },
    [key],
  );

  /** Answers the sentence of a failure, or null. */
  const deliver = useCallback(
    async (draft: Draft, label: string) => {
      const { userId, onSend, store = storeDraft } = newest.current;
      const failure = await guarded(label, async () => onSend(await store(userId, draft)), setProgress);
      setProgress('');
      return failure;
    },
    [key],
  );

  /** Another message may have been chosen to reply to in the meantime: that one still waits for its answer. */
  const settle = (answered?: string | null) => {
    if (answered && newest.current.replyTo?.id === answered) newest.current.onCancelReply();
  };

  /** Sends what was recorded or picked together; the first item carries the reply. */
  const send = useCallback(
    (items: (Draft | Skipped)[]): Promise<void> => {
      const { userId, room, replyTo } = newest.current;
      // All are kept at once, not each in its turn: the app may be closed on the way.
      const ready = items.map(async (item, at) => {
        if (isSkipped(item)) return item;
        const reply = at === 0 && replyTo ? { reply_to: replyTo.id } : null;
        const draft = { ...item, payload: { ...item.payload, ...reply } };
        const kept = await keepUnsent(userId, room, draft, true);
        return { draft: kept?.draft ?? draft, kept };
      });
      return inLine(async () => {
        const notices: string[] = [];
        newest.current.onNotice('');
        for (const [at, next] of ready.entries()) {
          const item = await next;
          if ('skipped' in item) notices.push(item.skipped);
          else {
            const { draft, kept } = item;
            const failure = await deliver(draft, labelOf(draft, at, items.length));
            if (failure === null) {
              settle(replyTo?.id);
              if (kept) await dropUnsent([kept]);
              continue;
            }
            notices.push(failure);
            if (kept) showUnsent([kept]);
          }
          newest.current.onNotice(together(notices));
        }
      });
    },
    [key],
  );

  const sendAgain = useCallback(
    (kept: Unsent[]): Promise<void> =>
      inLine(async () => {
        const notices: string[] = [];
        newest.current.onNotice('');
        goOut(kept);
        for (const [at, item] of kept.entries()) {
          const draft = await readyAgain(item);
          const failure = await deliver(draft, labelOf(draft, at, kept.length));
          if (failure === null) {
            settle(draft.payload.reply_to);
            await dropUnsent([item]);
            continue;
          }
          notices.push(failure);
          showUnsent([item]);
          newest.current.onNotice(together(notices));
        }
      }),
    [key],
  );

  return { busy: runs > 0, progress, send, sendAgain };
}
