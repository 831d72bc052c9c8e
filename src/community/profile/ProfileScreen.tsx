import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { PostComposer } from '#/community/compose/PostComposer';
import { mark } from '#/community/feed/marks';
import { About } from '#/community/profile/About';
import { BigPicture } from '#/community/profile/BigPicture';
import { block, reportMember } from '#/community/profile/data';
import { Grid, Memory, ProfilePost } from '#/community/profile/Grid';
import { Head, type OwnPicture } from '#/community/profile/Head';
import { PostViewer } from '#/community/profile/PostViewer';
import { ProfileEditor } from '#/community/profile/ProfileEditor';
import { findMe, memberSince, type Sort, shownPosts, TABS, type TabKey } from '#/community/profile/page';
import { QRScanner } from '#/community/profile/QRScanner';
import { QRSheet } from '#/community/profile/QRSheet';
import { Tabs } from '#/community/profile/Tabs';
import { useBackSwipe } from '#/community/profile/useBackSwipe';
import { usePrivateLists, useProfile } from '#/community/profile/useProfile';
import { type AccountRecord, refreshAccount, useAccount } from '#/core/account';
import { quietly, useAction, useOutcome } from '#/core/async';
import { firstName } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, Card, Empty, IconButton, Press, useUi } from '#/core/kit';
import { type ScreenProps, useArrival } from '#/core/navigation';
import { Page } from '#/core/Page';
import { PopMenu } from '#/core/PopMenu';
import { hasBackend } from '#/core/settings';
import { themed, useTheme } from '#/core/theme';
import { pickAvatar, uploadAvatar } from '#/core/uploads';
import { shareText } from '#/platform/share';
import { pickCover, uploadCover } from '#/social/people/cover';
import type { FeedPost } from '#/social/posts/data';
import { StoryComposer } from '#/social/stories/StoryComposer';
import { StoryThumb } from '#/social/stories/StoryThumb';
import { StoryViewer } from '#/social/stories/StoryViewer';

/** A button under centred words. */
const middle = { alignSelf: 'center' } as const;

/** One member's page in the feed; without an id the member's own. */
export function ProfileScreen({ goTo, target, goBack }: ScreenProps<'profile'>) {
  const [account, ready] = useAccount();
  const id = target?.id ?? account?.user.id;
  const view = useView();
  if (hasBackend && !ready) return <Wait />;
  if (!account || !hasBackend || !id)
    return (
      <Page>
        <Empty title="Sign in to see profiles" />
        <Button title="Sign in" onPress={() => goTo('more', { section: 'member' })} style={middle} />
      </Page>
    );
  return <Profile key={id} {...{ id, account, view, goTo, target, goBack }} />;
}

/** How the posts are looked at: it stays from one member's page to the next. */
function useView() {
  const [tab, setTab] = useState<TabKey>('all');
  const [sort, setSort] = useState<Sort>('latest');
  const [tip, setTip] = useState(true);
  return { tab, setTab, sort, setSort, tip, setTip };
}

const Wait = () => {
  const { colors } = useTheme();
  return <ActivityIndicator color={colors.primary} aria-label="Loading" style={{ marginTop: 60 }} />;
};

/** What stands over the page: one thing at a time. */
type Open =
  | 'post'
  | 'edit'
  | 'stories'
  | 'new-story'
  | 'qr'
  | 'scan'
  | 'menu'
  | { picture: string }
  | { post: FeedPost };

interface Props extends ScreenProps<'profile'> {
  id: string;
  account: AccountRecord;
  view: ReturnType<typeof useView>;
}

function Profile({ id, account, view, goTo, target, goBack }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const me = account.user.id;
  const own = id === me ? account : null;
  const leader = account.profile.is_admin === true;
  const { card, missing, posts, follow, stories, reload, drop, toggleFollow } = useProfile(id);
  const { setTab, sort, setSort, tip, setTip } = view;
  const tab = !own && TABS.some((one) => one.own && one.key === view.tab) ? 'all' : view.tab;
  const [open, setOpen] = useState<Open | null>(null);
  const notice = useOutcome();
  const mine = usePrivateLists(me, own ? tab : 'all');
  const swipe = useBackSwipe(goBack);
  useArrival(target, ({ edit }) => edit && own && setOpen('edit'));
  const close = () => setOpen(null);
  // Changed on another phone, the page shows it before the form does.
  useEffect(() => {
    if (own && card) quietly(refreshAccount);
  }, [card]);

  const [busy, setBusy] = useState<OwnPicture | null>(null);
  const change = useAction(async (kind: OwnPicture) => {
    const uri = await (kind === 'cover' ? pickCover : pickAvatar)();
    if (!uri) return;
    setBusy(kind);
    try {
      await (kind === 'cover' ? uploadCover : uploadAvatar)(me, uri);
      await refreshAccount();
      reload();
    } finally {
      setBusy(null);
    }
  }, notice);
  const blocking = useAction(async () => {
    await block(me, id);
    mark(id, { following: false });
    notice.say(`You blocked ${name}. Unblock in Settings → Blocked accounts.`);
    reload();
  }, notice);
  const reporting = useAction(async () => {
    await reportMember(card ?? { id });
    notice.say('Thank you. Church leaders will look at it.');
  }, notice);

  const page = useRef<ScrollView>(null);
  // What came of an action is said at the top of the page, and the member may be far below.
  useEffect(() => {
    if (notice.text) page.current?.scrollTo({ y: 0 });
  }, [notice.text]);

  if (missing)
    return (
      <Page>
        <Empty title="There is no such member" text="The link may be old, or the account was deleted." />
        <Button title="Back" onPress={goBack} style={middle} />
      </Page>
    );
  if (!card) return <Wait />;
  const name = card.name || 'Member';
  const share = (end: string) => quietly(() => shareText(findMe(card, end)));
  const shown =
    tab === 'saved' || tab === 'liked'
      ? mine.posts
      : posts && tab !== 'memories'
        ? shownPosts(posts, tab, sort)
        : null;
  const viewed = typeof open === 'object' && open && 'post' in open ? open.post : null;
  // As it is by now, also once it has left the list.
  const post = viewed && ([...(shown ?? []), ...(posts ?? [])].find(({ id }) => id === viewed.id) ?? viewed);

  return (
    <View {...swipe} style={styles.screen}>
      <View style={styles.bar}>
        <IconButton icon="arrow-back" label="Back" color={colors.ink} onPress={goBack} />
        <View style={styles.fill} />
        {own ? (
          <>
            <IconButton icon="add" label="New post" color={colors.ink} onPress={() => setOpen('post')} />
            <IconButton
              icon="menu"
              label="Settings and privacy"
              color={colors.ink}
              onPress={() => goTo('settings')}
            />
          </>
        ) : (
          <IconButton
            icon="ellipsis-horizontal"
            label="More"
            color={colors.ink}
            onPress={() => setOpen('menu')}
          />
        )}
      </View>
      <ScrollView ref={page} showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        <View style={styles.part}>
          <Head
            card={card}
            name={name}
            hasStory={stories.length > 0}
            counts={{ posts: posts?.length ?? 0, ...follow }}
            own={own && { busy, change: (kind) => void change.go(kind) }}
            onPicture={(picture) => setOpen({ picture })}
            onStory={() => setOpen('stories')}
          />
          <About card={card} name={name} account={own} onEdit={() => setOpen('edit')} />
          {notice.text ? <Heard style={notice.error ? ui.error : styles.notice}>{notice.text}</Heard> : null}
          <View style={styles.buttons}>
            {own ? (
              <>
                <Button title="Edit profile" onPress={() => setOpen('edit')} style={styles.wide} />
                <Button title="Share profile" outline onPress={() => share('.')} style={styles.wide} />
              </>
            ) : (
              <>
                <Button
                  title={follow.iFollow ? 'Following' : 'Follow'}
                  icon={follow.iFollow ? 'checkmark' : undefined}
                  outline={follow.iFollow}
                  onPress={() => {
                    notice.clear();
                    toggleFollow(notice.fail);
                  }}
                  style={styles.wide}
                />
                <Button
                  title="Message"
                  outline
                  onPress={() => goTo('chat', { dm: id })}
                  style={styles.wide}
                />
              </>
            )}
            <View style={styles.signs}>
              {!own && (
                <IconButton
                  icon="share-outline"
                  label="Share profile"
                  color={colors.primary}
                  onPress={() => share('.')}
                />
              )}
              <IconButton
                icon="qr-code"
                label={own ? 'My QR code' : 'QR code'}
                color={colors.primary}
                onPress={() => setOpen('qr')}
              />
            </View>
          </View>
          {(stories.length > 0 || own) && (
            <View style={styles.stories}>
              {stories.length > 0 && (
                <Press aria-label="Story" onPress={() => setOpen('stories')} style={styles.story}>
                  <StoryThumb story={stories.at(-1)!} size={64} />
                  <Text style={ui.mute}>Story</Text>
                </Press>
              )}
              {own && (
                <Press aria-label="New story" onPress={() => setOpen('new-story')} style={styles.story}>
                  <View style={styles.add}>
                    <Icon name="add" size={26} color={colors.primary} />
                  </View>
                  <Text style={ui.mute}>New</Text>
                </Press>
              )}
            </View>
          )}
          {card.created_at && <Text style={ui.mute}>{memberSince(card.created_at)}</Text>}
        </View>
        <Tabs own={own !== null} tab={tab} sort={sort} onTab={setTab} onSort={setSort} />
        {own && tab === 'all' && tip && (
          <Card style={styles.tip}>
            <Text style={[ui.mute, styles.fill]}>
              Your expired Stories are kept in <Text style={styles.bold}>“Memories”</Text> ✨, only you can
              see them.
            </Text>
            <Press aria-label="Close the tip" hitSlop={12} onPress={() => setTip(false)}>
              <Icon name="close" size={18} color={colors.mute} />
            </Press>
          </Card>
        )}
        {tab === 'memories' ? (
          <List
            list={mine.memories}
            tab={tab}
            own
            onAdd={() => setOpen('new-story')}
            draw={(story) => (
              <Memory key={story.id} story={story} onOpen={(picture) => setOpen({ picture })} />
            )}
          />
        ) : (
          <List
            list={shown}
            tab={tab}
            own={own !== null}
            onAdd={() => setOpen('post')}
            draw={(one, at) => (
              <ProfilePost
                key={one.id}
                post={one}
                crowned={at === 0 && sort === 'popular' && tab !== 'saved' && tab !== 'liked'}
                onOpen={() => setOpen({ post: one })}
              />
            )}
          />
        )}
      </ScrollView>

      {open === 'post' && <PostComposer userId={me} onClose={close} onPosted={reload} />}
      {open === 'edit' && own && <ProfileEditor account={own} onClose={close} onSaved={reload} />}
      {open === 'stories' && (
        <StoryViewer
          people={[{ user_id: id, name, avatar_path: card.avatar_path ?? '' }]}
          me={me}
          leader={leader}
          onClose={() => {
            close();
            reload();
          }}
        />
      )}
      {open === 'new-story' && <StoryComposer userId={me} onClose={close} onDone={reload} />}
      {open === 'qr' && <QRSheet card={card} onClose={close} onScan={() => setOpen('scan')} />}
      {open === 'scan' && (
        <QRScanner
          onClose={close}
          onFound={([key, found]) => {
            close();
            goTo(key, found);
          }}
        />
      )}
      {open === 'menu' && (
        <PopMenu
          onClose={close}
          items={[
            { icon: 'share-outline', text: 'Share profile', fn: () => share(' 🙌') },
            { icon: 'ban', text: `Block ${firstName(name)}`, danger: true, fn: () => void blocking.go() },
            { icon: 'flag-outline', text: 'Report', fn: () => void reporting.go() },
          ]}
        />
      )}
      {typeof open === 'object' && open && 'picture' in open && (
        <BigPicture uri={open.picture} onClose={close} />
      )}
      {post && (
        <PostViewer
          post={post}
          me={me}
          leader={leader}
          canRemove={post.user_id === me || leader}
          onClose={close}
          onRemoved={() => {
            setOpen((now) => (now === open ? null : now));
            drop(post.id);
          }}
        />
      )}
    </View>
  );
}

interface ListProps<Item> {
  /** Null while it is read. */
  list: Item[] | null;
  tab: TabKey;
  own: boolean;
  onAdd(): void;
  draw(item: Item, at: number): ReactNode;
}

function List<Item>({ list, tab, own, onAdd, draw }: ListProps<Item>) {
  const styles = useStyles();
  const { colors } = useTheme();
  if (!list) return <ActivityIndicator color={colors.primary} style={styles.wait} />;
  if (list.length) return <Grid>{list.map(draw)}</Grid>;
  const { icon, empty } = TABS.find(({ key }) => key === tab)!;
  const [title, text, others] = empty;
  const adds = own && tab !== 'saved' && tab !== 'liked';
  return (
    <View style={styles.empty}>
      <View style={styles.circle}>
        <Icon name={icon[1]} size={28} color={colors.primary} />
      </View>
      <Empty title={own ? title : (others ?? title)} text={own ? text : undefined} />
      {adds && (
        <Button title={tab === 'memories' ? 'Share a story' : 'Upload'} onPress={onAdd} style={middle} />
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 8, paddingHorizontal: 14 },
  fill: { flex: 1 },
  page: { gap: 12, paddingBottom: 40 },
  part: { gap: 14, width: '100%', maxWidth: 820, alignSelf: 'center', paddingHorizontal: 16 },
  notice: { color: colors.primary, fontWeight: '700', lineHeight: 20 },
  // With large letters the signs go under the words.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  wide: { flexGrow: 1, paddingHorizontal: 8 },
  signs: { flexDirection: 'row', gap: 8 },
  stories: { flexDirection: 'row', gap: 16 },
  story: { alignItems: 'center', gap: 4 },
  add: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: colors.mute,
  },
  tip: { flexDirection: 'row', alignItems: 'center', gap: 10, marginHorizontal: 16 },
  bold: { fontWeight: '800' },
  wait: { marginTop: 40 },
  empty: { alignItems: 'center', gap: 6, padding: 24 },
  circle: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
    backgroundColor: colors.card,
  },
}));
