import { createStore } from '#/core/store';

const typed = createStore<Record<string, string>>({});

/** The words in a conversation's field. They are still there when the member comes back from another screen. */
export function useTyped(room: string) {
  const text = typed.use((all) => all[room] ?? '');
  const set = (next: string | ((now: string) => string)) =>
    typed.set((all) => ({ ...all, [room]: typeof next === 'string' ? next : next(all[room] ?? '') }));
  return [text, set] as const;
}
