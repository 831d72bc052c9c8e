import { createStore } from '#/core/store';

const made = createStore<Record<string, unknown>>({});
const turns = new Map<string, Promise<unknown>>();

/**
 * Shows a choice at once and writes it in its turn, so that quick taps on a slow network end with the last one.
 * `write` also brings the stored value up to date: what was chosen stands only until all is written or refused. Throws
 * what refused it. Choices that are stored together share a name; `join` adds the next one to those still on their way.
 */
export async function choose<Value>(
  name: string,
  value: Value,
  write: (value: Value) => Promise<unknown>,
  join: (before: Value, next: Value) => Value = (_, next) => next,
): Promise<void> {
  made.set((all) => ({ ...all, [name]: name in all ? join(all[name] as Value, value) : value }));
  const before = turns.get(name) ?? Promise.resolve();
  const mine = before.then(
    () => write(value),
    () => write(value),
  );
  turns.set(name, mine);
  try {
    await mine;
  } finally {
    if (turns.get(name) === mine) {
      turns.delete(name);
      made.set(({ [name]: _, ...others }) => others);
    }
  }
}

/** What was chosen, or else what is stored. */
export const useChosen = <Value>(name: string, stored: Value): Value =>
  made.use((all) => (name in all ? (all[name] as Value) : stored));
