export function AppUpdate(_props: { ready: boolean }) {
  return null;
}
