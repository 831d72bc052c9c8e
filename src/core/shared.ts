/** One running promise per key; a failure is forgotten, so that the next caller tries again. */
export function shared<Key, Value>(
  running: Map<Key, Promise<Value>>,
  key: Key,
  load: () => Promise<Value>,
): Promise<Value> {
  const present = running.get(key);
  if (present) return present;
  const promise = load();
  running.set(key, promise);
  promise.catch(() => {
    if (running.get(key) === promise) running.delete(key);
  });
  return promise;
}
