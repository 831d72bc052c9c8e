import { useCallback, useRef, useState } from 'react';
import { removePicked } from '#/platform/files';
import { type Draft, isSkipped, labelOf, type Skipped, TOO_LONG } from '#/social/composer/draft';
import { guarded } from '#/social/composer/guarded';
import { storeDraft } from '#/social/composer/store';
import { dropUnsent, keepUnsent, readyAgain, type Unsent } from '#/social/composer/unsent';
import type { MessagePayload } from '#/social/message';

interface World {
  userId: string;
  room: string;
  onSend(payload: MessagePayload): Promise<unknown>;
  onNotice(text: string): void;
  replyTo?: { id: string } | null;
  onCancelReply(): void;
}

/** All that went wrong in one go, each sentence once. */
export function together(notices: string[]): string {
  const long = notices.filter((notice) => notice === TOO_LONG).length;
  const text = [...new Set(notices)].join('\n');
  return long > 1 ? text.replace('One video was', `${long} videos were`) : text;
}

/** Sends texts at once, and files one after the other, whatever was picked while the last ones were on their way. */
export function useSending(world: World) {
  const newest = useRef(world);
  newest.current = world;
  const [progress, setProgress] = useState('');
  const [runs, setRuns] = useState(0);
  const line = useRef<Promise<unknown>>(Promise.resolve());

  const inLine = useCallback(<Result>(run: () => Promise<Result>): Promise<Result> => {
    setRuns((count) => count + 1);
    const result = line.current.then(run);
    line.current = result.catch(() => {}).then(() => setRuns((count) => count - 1));
    return result;
  }, []);

  /** Answers the sentence of a failure, or null. */
  const deliver = useCallback(async (draft: Draft, label: string) => {
    const { userId, onSend } = newest.current;
    const failure = await guarded(label, async () => onSend(await storeDraft(userId, draft)), setProgress);
    setProgress('');
    return failure;
  }, []);

  /** Another message may have been chosen to reply to in the meantime: that one still waits for its answer. */
  const settle = (answered?: string | null) => {
    if (answered && newest.current.replyTo?.id === answered) newest.current.onCancelReply();
  };

  /** Answers the sentence of a failure, or null. */
  const sendText = useCallback((body: string, reply_to?: string): Promise<string | null> => {
    const { onNotice, onSend } = newest.current;
    onNotice('');
    const payload: MessagePayload = { kind: 'text', body, ...(reply_to && { reply_to }) };
    return guarded('', () => onSend(payload), setProgress).finally(() => setProgress(''));
  }, []);

  /** Sends what was recorded or picked together; the first item carries the reply. */
  const send = useCallback(
    (items: (Draft | Skipped)[]): Promise<void> =>
      inLine(async () => {
        const { userId, room, onNotice, replyTo } = newest.current;
        const notices: string[] = [];
        onNotice('');
        for (const [at, item] of items.entries()) {
          if (isSkipped(item)) notices.push(item.skipped);
          else {
            const reply = at === 0 && replyTo ? { reply_to: replyTo.id } : null;
            const draft = { ...item, payload: { ...item.payload, ...reply } };
            const failure = await deliver(draft, labelOf(item, at, items.length));
            if (failure === null) {
              settle(replyTo?.id);
              if (draft.file) removePicked(draft.file.uri);
              continue;
            }
            notices.push(failure);
            keepUnsent(userId, room, draft);
          }
          newest.current.onNotice(together(notices));
        }
      }),
    [],
  );

  const sendAgain = useCallback(
    (kept: Unsent[]): Promise<void> =>
      inLine(async () => {
        const notices: string[] = [];
        newest.current.onNotice('');
        for (const [at, item] of kept.entries()) {
          const draft = await readyAgain(item);
          const failure = await deliver(draft, labelOf(draft, at, kept.length));
          if (failure === null) {
            settle(draft.payload.reply_to);
            await dropUnsent([item]);
            continue;
          }
          notices.push(failure);
          newest.current.onNotice(together(notices));
        }
      }),
    [],
  );

  return { busy: runs > 0, progress, send, sendAgain, sendText };
}
