import { type Dispatch, type SetStateAction, useCallback } from 'react';
import { useAccount } from '#/core/account';
import { createStore } from '#/core/store';

const texts = createStore<Record<string, string>>({});

/** What a member has begun to write: it waits while they look something up on another screen. Never kept on the phone. */
export function useTyped(name: string): [text: string, type: Dispatch<SetStateAction<string>>] {
  const [account] = useAccount();
  const key = `${account?.user.id ?? 'guest'} ${name}`;
  const type = useCallback<Dispatch<SetStateAction<string>>>(
    (next) => texts.set((all) => ({ ...all, [key]: typeof next === 'string' ? next : next(all[key] ?? '') })),
    [key],
  );
  return [texts.use((all) => all[key] ?? ''), type];
}
