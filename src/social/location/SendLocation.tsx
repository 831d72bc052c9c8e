interface Props {
  onClose(): void;
  /** Gets the finished message text; the screen stays open until the caller closes it. */
  onSend(body: string): void;
}

/** Over the whole screen: send where the member is, a place nearby, or a live share. Needs `gpsReady()`. */
export function SendLocation(_props: Props) {
  return null;
}
