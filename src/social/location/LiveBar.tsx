/** The line above a composer while the member's live location is shared, with the way to stop it. */
export function LiveBar() {
  return null;
}
