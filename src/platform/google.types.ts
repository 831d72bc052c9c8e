/** A token of the member's account; "cancelled" by the member; "settings" when the build is not set up for it. */
export type GoogleAnswer =
  { token: string } | { cancelled: true } | { offline: true } | { settings: true } | { error: string };
