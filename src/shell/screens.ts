import type { ComponentType } from 'react';
import { shared } from '#/core/async';
import type { ScreenKey } from '#/core/navigation';

/** A screen's module loads when it is first opened: start-up pays for Home only. */
// biome-ignore lint/suspicious/noExplicitAny: every screen reads a target of its own form.
export type ScreenComponent = ComponentType<any>;
type Loader = () => Promise<ScreenComponent>;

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

const loading = new Map<string, Promise<ScreenComponent>>();
const loaded: Partial<Record<ScreenKey, ScreenComponent>> = {};

/** The screen, when its module is here already. */
export const screenNow = (key: ScreenKey): ScreenComponent | null => loaded[key] ?? null;

/** Loads a screen's module. A browser without network can fail here; the next call tries again. */
export const loadScreen = (key: ScreenKey): Promise<ScreenComponent> =>
  shared(loading, key, async () => {
    const screen = await LOADERS[key]();
    loaded[key] = screen;
    return screen;
  });

/** Tabs that keep their state once visited. */
export const STAYING: ScreenKey[] = ['home', 'sermons', 'bible', 'devotion', 'give'];
