import type { MessagePayload, Previewed } from '#/social/message';

/** The message that the member answers. */
export interface ReplyTarget extends Previewed {
  id: string;
  /** Its author, "You" for an own one. */
  name?: string | null;
}

export interface ComposerProps {
  userId: string;
  /** Ends when the message is stored or queued; fails with an error to show. */
  onSend(payload: MessagePayload): Promise<unknown>;
  /** The conversation's outbox key: recordings and files that could not be sent are kept for it. */
  room?: string;
  placeholder?: string;
  /** Shows a line of feedback; an empty one clears it. */
  onNotice(text: string): void;
  replyTo?: ReplyTarget | null;
  onCancelReply(): void;
  onTyping?(on: boolean): void;
}

/** The foot of a conversation, where messages are written. */
export function Composer(_props: ComposerProps) {
  return null;
}
