import { createStore } from '#/core/store';

/**
 * The messages that the member sees now, told by the conversation's list; null while no list tells. A phone has room
 * for only a few video players, so the pictures of videos elsewhere in a long list go without.
 */
export const inSight = createStore<ReadonlySet<string> | null>(null);
