import { type RefObject, useEffect, useState } from 'react';
import type { View } from 'react-native';
import { createStore } from '#/core/store';
import { onInWindow } from '#/platform/inWindow';

/**
 * The messages that the member sees now, told by the conversation's list; null while no list tells. A phone has room
 * for only a few video players, so the pictures of videos elsewhere in a long list go without.
 */
export const inSight = createStore<ReadonlySet<string> | null>(null);

/** Whether a message's box is out of sight. A browser says so itself: its list isn't told when rows are pushed on. */
export function useAway(id: string, box: RefObject<View | null>): boolean {
  const [inWindow, setInWindow] = useState<boolean | null>(null);
  useEffect(() => onInWindow(box.current as unknown as Element, setInWindow), []);
  const unlisted = inSight.use((ids) => ids !== null && !ids.has(id));
  return inWindow === null ? unlisted : !inWindow;
}
