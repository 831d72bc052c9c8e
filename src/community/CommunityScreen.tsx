import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { PanResponder, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useCallState } from '#/calls/calls';
import type { ClipActions } from '#/community/clip/actions';
import { Clip } from '#/community/clip/Clip';
import { ClipPager, type RenderClip } from '#/community/feed/ClipPager';
import { CommunityGrid } from '#/community/feed/CommunityGrid';
import { Dock } from '#/community/feed/Dock';
import { Guest, Wait } from '#/community/feed/Guest';
import { Header } from '#/community/feed/Header';
import { Layers } from '#/community/feed/Layers';
import type { Open } from '#/community/feed/layers';
import { toggleFollow, toggleReaction, toggleSave } from '#/community/feed/marks';
import { isSideways, swipeTo } from '#/community/feed/modes';
import { NoClips } from '#/community/feed/NoClips';
import { withExtras } from '#/community/feed/post';
import { RestReminder } from '#/community/feed/RestReminder';
import { useBack } from '#/community/feed/useBack';
import { useFeed } from '#/community/feed/useFeed';
import { useLiveRoom } from '#/community/feed/useLiveRoom';
import { useNews } from '#/community/feed/useNews';
import { LiveRoom } from '#/community/live/LiveRoom';
import { type AccountRecord, useAccount } from '#/core/account';
import { useFailing } from '#/core/async';
import { Confirm } from '#/core/Confirm';
import { isNetworkError, OFFLINE } from '#/core/errors';
import { firstName } from '#/core/format';
import { useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Layer } from '#/core/Layer';
import { dragsSideways, useInsets } from '#/core/layout';
import { type ScreenProps, useArrival } from '#/core/navigation';
import { hasBackend } from '#/core/settings';
import { atNight } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { useForeground } from '#/platform/appState';
import { isEnlarging } from '#/platform/enlarging';
import { LightBar } from '#/platform/statusBar';
import type { LiveItem } from '#/social/people/lives';
import { extras, postById, viewed } from '#/social/posts/data';

/** "Take a break" leaves the feed, and what was begun in these would be gone: the reminder waits until they close. */
const WRITTEN = new Set<Open['kind'] | undefined>(['post', 'story-new', 'comments']);

interface Props extends Omit<ScreenProps<'community'>, 'goBack'> {
  onExit(): void;
}

/** The church's short videos, one after the other over the whole screen. */
export const CommunityScreen = atNight((props: Props) => {
  const [account, ready] = useAccount();
  const { top, bottom } = useInsets();
  return (
    <View style={[styles.screen, { paddingTop: top, paddingBottom: bottom }]}>
      <LightBar />
      <View style={styles.inside}>
        <Feed key={account?.user.id} {...props} account={account} waiting={hasBackend && !ready} />
      </View>
    </View>
  );
});

interface FeedProps extends Props {
  /** Null for a guest. */
  account: AccountRecord | null;
  /** It isn't known yet whether somebody is signed in. */
  waiting: boolean;
}

function Feed({ goTo, target, onExit, account, waiting }: FeedProps) {
  const me = account?.user.id;
  const { feed, on } = useFeed();
  const front = useRef(0);
  const [{ open, turn }, setLayer] = useState<{ open: Open | null; turn: number }>({ open: null, turn: 0 });
  const setOpen = useCallback((next: Open | null) => {
    setLayer(({ turn }) => ({ open: next, turn: turn + 1 }));
  }, []);
  const close = (which: Open) => setLayer((now) => (now.open === which ? { ...now, open: null } : now));
  const [muted, setMuted] = useState(false);
  const [resting, setResting] = useState(false);
  /** The member's own live, which they are about to enter again. */
  const [own, setOwn] = useState<LiveItem | null>(null);
  const [startMuted] = useKept(phone.feedMuted);
  const [saver] = useKept(phone.feedSaver);
  const [rest] = useKept(phone.feedRest);
  const [notice, say] = useToast(2600);
  const fail = useFailing(say);
  const [height, setHeight] = useState(0);
  const news = useNews(me);
  const live = useLiveRoom((text) => {
    say(text);
    news.read();
  });
  const inCall = useCallState() !== null;
  const inFront = useForeground() && !inCall;
  const signIn = () => goTo('more', { section: 'member' });

  useEffect(() => {
    if (me) on.load('foryou');
  }, []);
  useEffect(() => setMuted(startMuted === 1), [startMuted]);
  useEffect(() => {
    if (!rest) return;
    const timer = setInterval(() => setResting(true), rest * 60_000);
    return () => clearInterval(timer);
  }, [rest]);

  const world = useRef({ mode: feed.mode, open, busy: false });
  world.current = { mode: feed.mode, open, busy: !me || open !== null || live.session !== null };
  const openPost = async (id: string) => {
    const before = world.current.open;
    let why = 'That video is not available';
    const post = await postById(id).catch((error) => {
      if (isNetworkError(error)) why = OFFLINE;
      return null;
    });
    if (!post) return say(why);
    const more = await extras([id]).catch(() => ({}));
    const { open } = world.current;
    // Whoever has opened something else meanwhile may be writing in it.
    if (!open || open === before) setOpen({ kind: 'feed', list: withExtras([post], more), i: 0 });
  };
  const watch = (item: Parameters<typeof live.watch>[0]) => {
    setOpen(null);
    live.watch(item);
  };
  useArrival(
    target,
    ({ post, live: id, inbox, sound, search }) => {
      // As on the way to any other screen: nobody is to be on air, or to hear a live, behind what they were called to.
      if (!id) live.leave();
      if (inbox) setOpen({ kind: 'inbox', start: inbox });
      else if (sound) setOpen({ kind: 'sound', origin: sound });
      else if (search !== undefined) setOpen({ kind: 'search', q: search });
      else if (post) openPost(post);
      else if (id) watch({ id });
    },
    me !== undefined,
  );

  useBack(() => {
    if (feed.mode === 'foryou') onExit();
    else on.switchMode('foryou');
  });

  const actions = useMemo<ClipActions>(
    () => ({
      onToggleMute: () => setMuted((now) => !now),
      onReact: (post, kind) => toggleReaction(post, kind, say),
      onFollow(post) {
        say(toggleFollow(post, say) ? `Following ${firstName(post.name)}` : 'Unfollowed');
      },
      onSave(post) {
        say(toggleSave(post, say) ? 'Saved to your Favourites' : 'Removed from Favourites');
      },
      onComments: (post) => setOpen({ kind: 'comments', post }),
      onProfile: ({ user_id }) => goTo('profile', { id: user_id }),
      onStory: ({ user_id, name, avatar_path }) =>
        setOpen({ kind: 'stories', people: [{ user_id, name, avatar_path }], i: 0 }),
      onMore: (post) => setOpen({ kind: 'share', post }),
      onShare: (post) => setOpen({ kind: 'share', post }),
      onSearch: (q) => setOpen({ kind: 'search', q }),
      onSound: ({ id, sound_of }) => setOpen({ kind: 'sound', origin: sound_of ?? id }),
    }),
    [],
  );
  /** Draws the clips of a list, of which the one in view plays. */
  const drawer =
    (docked: boolean, plays: boolean): RenderClip =>
    (post, spot, h) => (
      <Clip
        post={post}
        h={h}
        me={me ?? ''}
        near={spot === 'front' || (spot === 'near' && saver !== 1)}
        active={plays && spot === 'front'}
        muted={muted}
        docked={docked}
        on={actions}
      />
    );
  const running = inFront && !live.session;
  const plays = running && (open === null || open.kind === 'comments');
  const inPager = useMemo(() => drawer(true, plays), [muted, saver, plays]);
  const overFeed = useMemo(() => drawer(false, running), [muted, saver, running]);

  const seen = useRef(new Set<string>()).current;
  const follow = useCallback((index: number) => {
    front.current = index;
    const id = on.now().items[index]?.id;
    if (!id || seen.has(id)) return;
    seen.add(id);
    viewed(id);
  }, []);

  const swipe = useMemo(
    () =>
      PanResponder.create({
        onMoveShouldSetPanResponder: (_, { dx, dy }) => !isEnlarging() && isSideways(dx, dy),
        onPanResponderRelease: (_, { dx }) => {
          const to = world.current.busy ? null : swipeTo(world.current.mode, dx);
          if (to !== 'author') return to && on.switchMode(to);
          const post = on.now().items[front.current];
          if (post) goTo('profile', { id: post.user_id });
        },
      }).panHandlers,
    [],
  );

  const refresh = () => {
    on.refresh();
    news.read();
  };
  const posted = (withSound: boolean) => {
    if (withSound) return say('Adding the sound… your video appears in a few minutes 🎵');
    say('Posted! 🎉');
    if (on.now().mode === 'foryou') on.load('foryou');
    else on.switchMode('foryou');
  };

  const content = () => {
    if (!account && !waiting) return <Guest onSignIn={signIn} />;
    if (feed.loading || !height) return <Wait />;
    if (feed.mode === 'community')
      return (
        <CommunityGrid
          items={feed.grid}
          error={feed.error}
          onOpen={(i) => setOpen({ kind: 'feed', list: feed.grid, i })}
          onRefresh={refresh}
        />
      );
    if (feed.items.length)
      return (
        <ClipPager
          key={feed.round}
          items={feed.items}
          height={height}
          renderClip={inPager}
          onFront={follow}
          onNearEnd={on.more}
          onRefresh={refresh}
        />
      );
    return (
      <NoClips
        mode={feed.mode}
        error={feed.error}
        onRetry={refresh}
        onForYou={() => on.switchMode('foryou')}
        onPost={() => setOpen({ kind: 'post' })}
      />
    );
  };

  return (
    <>
      <View
        {...swipe}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={styles.content}
      >
        {content()}
      </View>
      <Dock
        lives={news.lives.length}
        inbox={news.inbox}
        onLives={() => {
          news.read();
          setOpen({ kind: 'lives' });
        }}
        onCreate={account ? () => setOpen({ kind: 'menu' }) : signIn}
        onInbox={() => {
          news.seen();
          setOpen({ kind: 'inbox' });
        }}
      />
      <Header
        mode={feed.mode}
        onBack={onExit}
        onMode={account ? on.switchMode : signIn}
        onSearch={() => setOpen({ kind: 'search' })}
      />
      {open && (
        <Layers
          key={turn}
          open={open}
          account={account}
          lives={news.lives}
          renderClip={overFeed}
          goTo={goTo}
          onOpen={setOpen}
          onClose={(which) => {
            close(which);
            if (which.kind === 'inbox') news.read();
          }}
          say={say}
          fail={fail}
          onSave={actions.onSave}
          onDrop={({ id }) => on.drop(id)}
          onOpenPost={openPost}
          onPosted={posted}
          onWatch={(item) => (item.host_id === me ? setOwn(item) : watch(item))}
          onLive={(title) => {
            setOpen(null);
            live.start(title, account?.profile.avatar_path);
          }}
        />
      )}
      {live.session && (
        <LiveRoom
          key={live.session.meeting.id}
          session={live.session}
          onLeave={(text) => {
            live.close();
            news.read();
            if (text) say(text);
          }}
        />
      )}
      {resting && !live.session && !WRITTEN.has(open?.kind) && (
        <RestReminder
          onStay={() => setResting(false)}
          onRest={() => {
            setResting(false);
            onExit();
          }}
        />
      )}
      <Confirm
        ask={
          own && {
            title: 'Go on with your live here?',
            text: 'Everyone watching will see and hear you from this phone, and no longer from another one.',
            yes: 'Go on here',
            fn: () => watch(own),
          }
        }
        onClose={() => setOwn(null)}
      />
      <Notice text={live.opening || notice} />
    </>
  );
}

/** Above the sheets, which stay open while something is said of them. */
function Notice({ text }: { text: string }) {
  const { height } = useWindowDimensions();
  if (!text) return null;
  return (
    <Layer beside>
      <Toast text={text} bottom={0.53 * height} />
    </Layer>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#000000' },
  inside: { flex: 1 },
  content: { flex: 1, overflow: 'hidden', ...dragsSideways },
});
