export function NotifySetup() {
  return null;
}
