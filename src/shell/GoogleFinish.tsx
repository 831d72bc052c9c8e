export function GoogleFinish() {
  return null;
}
