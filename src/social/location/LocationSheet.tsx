interface Props {
  onClose(): void;
  /** Gets the finished message text. */
  onSend(body: string): void;
  /** Shows a line of feedback in the composer. */
  notice(text: string): void;
}

/** Sends a place by its name or by a link, on phones that can't tell where they are. */
export function LocationSheet(_props: Props) {
  return null;
}
