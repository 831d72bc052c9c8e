import type { FeedItem } from '#/community/feed/post';
import type { Tab } from '#/community/search/SearchPage';
import type { StoryViewerProps } from '#/social/stories/StoryViewer';

/** A page or sheet over the feed, with where the member stands in it. */
export type Open =
  | { kind: 'menu' | 'lives' | 'friends' | 'golive' | 'story-new' }
  | { kind: 'share' | 'confirm' | 'comments'; post: FeedItem }
  | { kind: 'post'; soundOf?: string }
  | { kind: 'stories'; people: StoryViewerProps['people']; i: number }
  | { kind: 'search'; q?: string; tab?: Tab }
  | { kind: 'feed'; list: FeedItem[]; i: number }
  | { kind: 'inbox'; start?: string | true }
  | { kind: 'sound'; origin: string };

const PAGES = new Set<Open['kind']>(['friends', 'stories', 'story-new', 'search', 'feed', 'inbox', 'sound']);
const isPage = ({ kind }: Open): boolean => PAGES.has(kind);

const MENUS = new Set<Open['kind']>(['menu', 'lives', 'share', 'confirm']);

/**
 * What is opened takes the place of a menu, and lies on anything else: closing it leads back there, also to what a member
 * was writing when they followed a notice.
 */
export function opened(all: Open[], next: Open): Open[] {
  const top = all.at(-1);
  return [...(top && MENUS.has(top.kind) ? all.slice(0, -1) : all), next];
}

/** Without a post that is gone. */
export const without = (all: Open[], id: string): Open[] =>
  all.flatMap((open) => {
    if (open.kind !== 'feed' || !open.list.some((post) => post.id === id)) return [open];
    const list = open.list.filter((post) => post.id !== id);
    return list.length ? [{ ...open, list }] : [];
  });

/** Clips under a page let go of their players, as it may have some of its own; only comments let them play on. */
export const under = (above: Open[]) => ({
  shows: !above.some(isPage),
  plays: above.every(({ kind }) => kind === 'comments'),
});
