import type { TwinIcon } from '#/core/Icon';
import type { Loader } from '#/core/Lazily';
import type { ScreenKey } from '#/core/places';

interface ScreenEntry {
  /** A screen's module loads when it is first opened: start-up pays for Home only. */
  load: Loader;
  /** Stands in the tab bar, in the order of this table. */
  tab?: { label: string; icon: TwinIcon };
  /** Keeps its state once visited. */
  stays?: true;
  /** Covers the bars, and takes the back button itself. */
  full?: true;
}

/** All screens. Their order is also that of the tab bar, and says from which side a screen comes in. */
export const SCREENS: Record<ScreenKey, ScreenEntry> = {
  profile: {
    load: () => import('#/community/profile/ProfileScreen').then((module) => module.ProfileScreen),
  },
  community: {
    load: () => import('#/community/CommunityScreen').then((module) => module.CommunityScreen),
    full: true,
  },
  settings: {
    load: () => import('#/community/settings/SettingsScreen').then((module) => module.SettingsScreen),
  },
  more: { load: () => import('#/church/MoreScreen').then((module) => module.MoreScreen) },
  home: {
    load: () => import('#/home/HomeScreen').then((module) => module.HomeScreen),
    tab: { label: 'Home', icon: 'home' },
    stays: true,
  },
  sermons: {
    load: () => import('#/teaching/SermonsScreen').then((module) => module.SermonsScreen),
    tab: { label: 'Teaching', icon: 'play-circle' },
    stays: true,
  },
  bible: {
    load: () => import('#/bible/BibleScreen').then((module) => module.BibleScreen),
    tab: { label: 'Bible', icon: 'book' },
    stays: true,
  },
  devotion: {
    load: async () => {
      const { readDevotions } = await import('#/home/devotion/devotions');
      const [{ DevotionalsScreen }] = await Promise.all([
        import('#/home/devotion/DevotionalsScreen'),
        readDevotions(),
      ]);
      return DevotionalsScreen;
    },
    tab: { label: 'Devotion', icon: 'sunny' },
    stays: true,
  },
  chat: {
    load: () => import('#/chat/ChatScreen').then((module) => module.ChatScreen),
    tab: { label: 'Chat', icon: 'chatbubbles' },
  },
  meet: {
    load: () => import('#/calls/MeetScreen').then((module) => module.MeetScreen),
    tab: { label: 'Meet', icon: 'videocam' },
  },
  give: {
    load: () => import('#/church/give/GiveScreen').then((module) => module.GiveScreen),
    tab: { label: 'Give', icon: 'heart' },
    stays: true,
  },
  notes: { load: () => import('#/notes/NotesScreen').then((module) => module.NotesScreen) },
  updates: { load: () => import('#/church/updates/UpdatesScreen').then((module) => module.UpdatesScreen) },
  ask: { load: () => import('#/assistant/AskScreen').then((module) => module.AskScreen) },
  kids: { load: () => import('#/kids/KidsScreen').then((module) => module.KidsScreen), full: true },
};

const KEYS = Object.keys(SCREENS) as ScreenKey[];
/** What stands before "more" has no side of its own. */
export const ORDER = KEYS.slice(KEYS.indexOf('more'));
export const TABS = ORDER.flatMap((key) => {
  const { tab } = SCREENS[key];
  return tab ? [{ key, ...tab }] : [];
});
export const STAYING = KEYS.filter((key) => SCREENS[key].stays);
export const isTab = (key: ScreenKey): boolean => SCREENS[key].tab !== undefined;
