import {
  createContext,
  type ReactNode,
  type RefObject,
  useCallback,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, View } from 'react-native';
import { useUi } from '#/core/kit';
import { useWide } from '#/core/layout';
import { useSent } from '#/core/navigation';
import { createSight, SightContext } from '#/platform/scrolling';

type Show = (part: View | null) => void;
export const ShowContext = createContext<Show>(() => {});

/** Room that a page keeps above and below what it scrolls to. */
const MARGIN = 18;

/** For what scrolls: `show`, for its `ShowContext`, brings a part into sight; it has to `follow` how far it is scrolled. */
export function useAnswers(scroll: RefObject<ScrollView | null>) {
  const place = useRef({ y: 0 });
  const show = useCallback<Show>((part) => {
    const page = scroll.current as unknown as View | null;
    page?.measureInWindow((_x, start, _width, room) =>
      part?.measureInWindow((_left, y, _wide, height) => {
        const above = y - start - MARGIN;
        const below = y + height + MARGIN - start - room;
        // A page that is hidden has no size.
        if (!room || (above >= 0 && below <= 0)) return;
        const by = above < 0 ? above : Math.min(above, below);
        scroll.current?.scrollTo({ y: Math.max(0, place.current.y + by), animated: true });
      }),
    );
  }, []);
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    // A browser also scrolls by itself, when something above changes its height. There `y` is always the present one.
    place.current = nativeEvent.contentOffset;
  };
  return { show, follow };
}

/** A scrolling page; `top` stands still above it. */
export function Page({ children, top }: { children?: ReactNode; top?: ReactNode }) {
  const ui = useUi();
  const { rail } = useWide();
  const scroll = useRef<ScrollView>(null);
  const { show, follow } = useAnswers(scroll);
  useSent(() => scroll.current?.scrollTo({ y: 0, animated: false }));
  const [sight] = useState(() => createSight(() => scroll.current as unknown as View | null));
  const content = (
    <ScrollView
      ref={scroll}
      onScroll={(event) => {
        follow(event);
        sight.moved();
      }}
      onContentSizeChange={sight.moved}
      scrollEventThrottle={50}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[ui.page, rail && ui.pageWide]}
    >
      <SightContext value={sight}>
        <ShowContext value={show}>{children}</ShowContext>
      </SightContext>
    </ScrollView>
  );
  if (!top) return content;
  return (
    <View style={{ flex: 1 }}>
      {top}
      {content}
    </View>
  );
}

/** The answer to what the member did: its page or sheet scrolls to it when it appears out of sight. */
export function Answer({ children }: { children: ReactNode }) {
  const show = useContext(ShowContext);
  const part = useRef<View>(null);
  useEffect(() => show(part.current), []);
  return (
    <View ref={part} collapsable={false}>
      {children}
    </View>
  );
}
