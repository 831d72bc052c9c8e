import { type ComponentType, lazy } from 'react';
import type { ScreenKey } from '#/core/navigation';

/** A screen's module loads when it is first opened: start-up pays for Home only. */
// biome-ignore lint/suspicious/noExplicitAny: every screen reads a target of its own form.
type Loader = () => Promise<ComponentType<any>>;

const later: Loader = () => import('#/shell/Later').then((module) => module.Later);

const LOADERS: Record<ScreenKey, Loader> = {
  home: () => import('#/home/HomeScreen').then((module) => module.HomeScreen),
  bible: () => import('#/bible/BibleScreen').then((module) => module.BibleScreen),
  chat: () => import('#/chat/ChatScreen').then((module) => module.ChatScreen),
  more: () => import('#/church/MoreScreen').then((module) => module.MoreScreen),
  sermons: later,
  devotion: later,
  meet: later,
  give: later,
  notes: later,
  updates: later,
  ask: later,
  kids: later,
  profile: later,
  community: later,
  settings: later,
};

export const SCREENS = Object.fromEntries(
  Object.entries(LOADERS).map(([key, load]) => [key, lazy(async () => ({ default: await load() }))]),
) as Record<ScreenKey, ReturnType<typeof lazy>>;

/** Loads a screen's module ahead of its first visit. */
export const preload = (key: ScreenKey): void => void LOADERS[key]().catch(() => {});

/** Tabs that keep their state once visited. */
export const STAYING: ScreenKey[] = ['home', 'sermons', 'bible', 'devotion', 'give'];
