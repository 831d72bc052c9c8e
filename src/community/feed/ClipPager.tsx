import { memo, type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  RefreshControl,
  ScrollView,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import type { FeedItem } from '#/community/feed/post';
import { dragsSideways } from '#/core/layout';
import { createStore, type Store } from '#/core/store';

/** Where a page stands: in view, beside it (its video loads), or near enough to show its picture. */
export type Spot = 'front' | 'near' | 'built';
export type RenderClip = (post: FeedItem, spot: Spot, height: number) => ReactNode;

interface Place {
  /** The page in view. */
  front: number;
  /** The pages around this one are built; it follows when the movement has ended. */
  around: number;
}

/** A page counts as in view when so much of it shows. */
const SHOWN = 0.6;
const SETTLED = 120;

/** The page in view at a scroll position, in pages; half way between two it stays the one that it was. */
export function frontAt(position: number, before: number): number {
  const page = Math.round(position);
  return 1 - Math.abs(position - page) >= SHOWN ? page : before;
}

export const spotOf = (index: number, { front, around }: Place): Spot | null => {
  if (index === front) return 'front';
  const far = Math.abs(index - around);
  return far <= 1 ? 'near' : far === 2 ? 'built' : null;
};

interface PageProps {
  post: FeedItem;
  index: number;
  height: number;
  place: Store<Place>;
  renderClip: RenderClip;
}

/** Only the few pages whose spot changes are drawn again while the list moves. */
const Page = memo(({ post, index, height, place, renderClip }: PageProps) => {
  const spot = place.use((now) => spotOf(index, now));
  return <View style={[styles.page, { height }]}>{spot && renderClip(post, spot, height)}</View>;
});

interface Props {
  items: FeedItem[];
  height: number;
  start?: number;
  renderClip: RenderClip;
  /** Told at the beginning, too, and when rows come or go. */
  onFront?(index: number): void;
  onNearEnd?(): void;
  onRefresh?(): void;
}

/** Clips one above the other, one for each swipe. At most three of them hold a player. */
export function ClipPager({ items, height, start = 0, renderClip, onFront, onNearEnd, onRefresh }: Props) {
  const [place] = useState(() => createStore<Place>({ front: start, around: start }));
  const list = useRef<ScrollView>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const newest = useRef({ onFront, onNearEnd, last: 0 });
  newest.current = { onFront, onNearEnd, last: items.length - 1 };

  const settle = useCallback(() => place.set(({ front }) => ({ front, around: front })), []);
  const tell = useCallback(() => {
    const { front } = place.get();
    newest.current.onFront?.(front);
    if (front >= newest.current.last - 2) newest.current.onNearEnd?.();
  }, []);
  const follow = useCallback(
    ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      const { front: before, around } = place.get();
      const { last } = newest.current;
      const front = Math.min(last, Math.max(0, frontAt(nativeEvent.contentOffset.y / height, before)));
      clearTimeout(timer.current);
      timer.current = setTimeout(settle, SETTLED);
      if (front === before) return;
      // The next video is loaded already. The one after it can wait until the picture stands still.
      place.set({ front, around: Math.abs(front - around) > 1 ? front : around });
      tell();
    },
    [height],
  );
  useEffect(() => () => clearTimeout(timer.current), []);
  // After a turn of the phone the same clip stands there.
  useLayoutEffect(() => list.current?.scrollTo({ y: place.get().front * height, animated: false }), [height]);
  const count = items.length;
  useEffect(() => {
    if (place.get().front > count - 1)
      place.set({ front: Math.max(0, count - 1), around: Math.max(0, count - 1) });
    tell();
  }, [count]);

  return (
    <ScrollView
      ref={list}
      role="feed"
      aria-label="Videos"
      pagingEnabled={Platform.OS !== 'web'}
      contentOffset={{ x: 0, y: start * height }}
      decelerationRate="fast"
      scrollEventThrottle={16}
      showsVerticalScrollIndicator={false}
      scrollsToTop={false}
      onScroll={follow}
      refreshControl={onRefresh && <RefreshControl refreshing={false} onRefresh={onRefresh} />}
      style={styles.list}
    >
      {items.map((post, index) => (
        <Page key={post.id} {...{ post, index, height, place, renderClip }} />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // A browser follows the finger by itself, and stops at every page.
  list: {
    flex: 1,
    backgroundColor: '#000000',
    scrollSnapType: 'y mandatory',
    overscrollBehaviorY: 'contain',
    ...dragsSideways,
  } as ViewStyle,
  page: { scrollSnapAlign: 'start', scrollSnapStop: 'always', overflow: 'hidden' } as ViewStyle,
});
