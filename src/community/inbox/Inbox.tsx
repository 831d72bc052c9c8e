import { memo, type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { Activity } from '#/community/inbox/Activity';
import { NewChat } from '#/community/inbox/NewChat';
import { deedOf, lastLine, newSince } from '#/community/inbox/news';
import { type Partner, Thread } from '#/community/inbox/Thread';
import { Avatar } from '#/core/Avatar';
import { backendNow } from '#/core/backend';
import { useChannel } from '#/core/channel';
import { Failure } from '#/core/Failure';
import { firstName } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Count, IconButton, OnlineDot, Press, useUi } from '#/core/kit';
import { useGoTo } from '#/core/navigation';
import { refreshRows, useRows } from '#/core/rows';
import { FullSheet } from '#/core/sheets';
import { Theme, themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { communityActivity, communityInbox, type SocialInboxRow } from '#/social/people/messages';
import { useSeenMany } from '#/social/presence';
import { StoryRing } from '#/social/StoryRing';
import type { StoryViewerProps } from '#/social/stories/StoryViewer';
import { type Rail, useRail } from '#/social/stories/useRail';

interface Props {
  /** Empty for a guest, who has no messages. */
  me: string;
  myCard: { name: string; avatar_path?: string | null };
  /** The member whose conversation opens at once. */
  startWith?: string | true;
  onClose(): void;
  onProfile(id: string): void;
  onOpenStories(people: StoryViewerProps['people'], index: number): void;
  onAddStory(): void;
  onOpenPost(id: string): void;
  onSettings(): void;
  onMyProfile(): void;
}

/** What lies over the list. */
type Over = 'activity' | 'new' | Partner;

/** How long the list of news takes to cover the inbox: the sign of something new clears then. */
const COVERED = 800;

function Stories({ rail, props }: { rail: Rail; props: Props }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { me, myCard } = props;
  const others = rail.people.filter(({ user_id }) => user_id !== me);
  return (
    <FlatList
      horizontal
      data={others}
      keyExtractor={({ user_id }) => user_id}
      ListHeaderComponent={
        <Press aria-label="Create a story" onPress={props.onAddStory} style={styles.story}>
          <View style={styles.own}>
            <Avatar path={myCard.avatar_path} name={myCard.name} size={60} />
            <View style={styles.plus}>
              <Icon name="add" size={16} color={colors.onGold} />
            </View>
          </View>
          <Text maxFontSizeMultiplier={1.15} style={styles.storyName}>
            Create
          </Text>
        </Press>
      }
      initialNumToRender={6}
      onEndReached={rail.more}
      onEndReachedThreshold={2}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.stories}
      renderItem={({ item, index }) => (
        <Press
          aria-label={`${item.name}'s story`}
          onPress={() => props.onOpenStories(others, index)}
          style={styles.story}
        >
          <StoryRing size={60} seen={!item.unseen} gap={colors.bg}>
            <Avatar path={item.avatar_path} name={item.name} size={60} />
          </StoryRing>
          <Text maxFontSizeMultiplier={1.15} numberOfLines={1} style={styles.storyName}>
            {item.username || firstName(item.name)}
          </Text>
        </Press>
      )}
    />
  );
}

interface WayProps {
  picture: ReactNode;
  title: string;
  line: string;
  fresh?: number;
  onPress(): void;
}

/** A row that leads elsewhere than to a conversation. */
function Way({ picture, title, line, fresh = 0, onPress }: WayProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={`${title}${fresh ? `, ${fresh} new` : ''}. ${line}`}
      onPress={onPress}
      style={styles.row}
      held={styles.held}
    >
      {picture}
      <View style={styles.words}>
        <Text style={styles.name}>{title}</Text>
        <Text numberOfLines={1} style={[styles.line, fresh > 0 && styles.fresh]}>
          {line}
        </Text>
      </View>
      {fresh ? <Count of={fresh} /> : <Icon name="chevron-forward" size={18} color={colors.mute} />}
    </Press>
  );
}

const Sign = ({ icon, color }: { icon: IconName; color: string }) => (
  <View style={[sign, { backgroundColor: color }]}>
    <Icon name={icon} size={24} color="#FFFFFF" />
  </View>
);
const sign = {
  width: 52,
  height: 52,
  borderRadius: 26,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

interface EntryProps {
  row: SocialInboxRow;
  /** The newest message, and how long ago it was. */
  line: string;
  online: boolean;
  /** "online", "last seen …" or nothing. */
  presence: string;
  onOpen(row: SocialInboxRow): void;
}

/** A conversation; drawn again only when something about it has changed. */
const Entry = memo(({ row, line, online, presence, onOpen }: EntryProps) => {
  const styles = useStyles();
  const { colors } = useTheme();
  const unread = Number(row.unread);
  return (
    <Press
      aria-label={`${row.name}${unread ? `, ${unread} unread` : ''}. ${line}`}
      onPress={() => onOpen(row)}
      style={styles.row}
      held={styles.held}
    >
      <View>
        {row.has_story ? (
          <StoryRing size={44} gap={colors.bg}>
            <Avatar path={row.avatar_path} name={row.name} size={44} />
          </StoryRing>
        ) : (
          <Avatar path={row.avatar_path} name={row.name} size={52} />
        )}
        {online && <OnlineDot size={14} style={styles.dot} />}
      </View>
      <View style={styles.words}>
        <VerifiedName
          inRow
          name={row.name}
          verified={row.is_verified}
          numberOfLines={1}
          style={[styles.name, unread > 0 && styles.strong]}
        />
        <Text numberOfLines={1} style={[styles.line, unread > 0 && styles.fresh]}>
          {line}
        </Text>
        {presence ? <Text style={[styles.presence, online && styles.here]}>{presence}</Text> : null}
      </View>
      {unread ? <Count of={unread} whole /> : <Icon name="camera-outline" size={22} color={colors.mute} />}
    </Press>
  );
});

/** The private messages of the feed, and what happened around the member's videos. */
export function Inbox(props: Props) {
  return (
    <Theme name="light">
      <Messages {...props} />
    </Theme>
  );
}

function Messages(props: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const goTo = useGoTo();
  const { me, myCard, startWith, onProfile, onOpenPost } = props;
  const [open, setOpen] = useState<Over | null>(
    typeof startWith === 'string' ? { partner: startWith } : null,
  );
  const toMe = { table: 'community_messages', filter: `recipient=eq.${me}` } as const;
  const inbox = useRows(['feed-inbox'], communityInbox, { live: [toMe], keep: true, when: me !== '' });
  const activity = useRows(['feed-activity'], communityActivity, { when: me !== '' });
  const rail = useRail();
  // Activity and stories have no live rows: they are read again with each new message.
  useChannel(me && 'feed-inbox', [{ event: 'INSERT', ...toMe }], () => {
    refreshRows(['feed-activity']);
    refreshRows(['stories']);
  });
  const [seenAt, setSeenAt, known] = useKept(member.activitySeen);
  const seen = useSeenMany((inbox.data ?? []).map(({ partner }) => partner));
  const news = activity.data ?? [];
  const fresh = known ? newSince(news, seenAt) : 0;
  const reload = () => {
    inbox.reload();
    activity.reload();
    rail.reload();
  };
  // The conversations notice first that the network is back; the other lists are then read again.
  const lost = inbox.error !== null;
  useEffect(() => {
    if (lost) return;
    if (activity.error) activity.reload();
    if (rail.error) rail.reload();
  }, [lost]);
  const openActivity = () => {
    const now = backendNow();
    setOpen('activity');
    setTimeout(() => void setSeenAt(now).catch(() => {}), COVERED);
  };

  const findFriends = () => (me ? setOpen('new') : goTo('more', { section: 'member' }));

  const head = (
    <>
      <Stories rail={rail} props={props} />
      <Way
        picture={<Sign icon="flash" color="#E0457B" />}
        title="Activity & new followers"
        line={
          news[0]
            ? `${news[0].name} ${deedOf(news[0])}`
            : (activity.error ?? 'Reactions, comments and new followers show here')
        }
        fresh={fresh}
        onPress={openActivity}
      />
      <Way
        picture={<Avatar path={myCard.avatar_path} name={myCard.name} size={52} />}
        title="My profile"
        line="Your videos, stories, Memories, Saved and Liked"
        onPress={props.onMyProfile}
      />
      <Way
        picture={<Sign icon="settings-outline" color="#7D6D84" />}
        title="Settings and privacy"
        line="Private account, comments, messages, notifications, blocked"
        onPress={props.onSettings}
      />
      <Way
        picture={<Sign icon="person-add" color="#2C7BE5" />}
        title="Find friends"
        line="Follow and message the church family"
        onPress={findFriends}
      />
    </>
  );

  const none = () => {
    if (inbox.error) return <Failure text={inbox.error} style={styles.hint} />;
    if (!inbox.data && me) return <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />;
    return (
      <Text style={[ui.emptyText, styles.hint]}>
        No messages yet. Send a video to someone with Share, or tap ✎ to start a chat.
      </Text>
    );
  };

  const buttons = (
    <View style={styles.buttons}>
      <IconButton
        icon="settings-outline"
        label="Settings and privacy"
        onPress={props.onSettings}
        style={styles.button}
      />
      <IconButton icon="create-outline" label="New message" onPress={findFriends} style={styles.button} />
    </View>
  );
  return (
    <FullSheet back title="Inbox" subtitle="DIDARU ZODEVOD" right={buttons} onClose={props.onClose}>
      <FlatList
        data={inbox.data ?? []}
        keyExtractor={({ partner }) => partner}
        ListHeaderComponent={head}
        ListEmptyComponent={none}
        refreshing={false}
        onRefresh={reload}
        contentContainerStyle={styles.list}
        renderItem={({ item }) => (
          <Entry
            row={item}
            line={lastLine(item)}
            online={seen.isOn(item.partner)}
            presence={seen.line(item.partner)}
            onOpen={setOpen}
          />
        )}
      />
      {open === 'activity' && (
        <Activity list={news} onClose={() => setOpen(null)} onProfile={onProfile} onOpenPost={onOpenPost} />
      )}
      {open === 'new' && (
        <NewChat
          onClose={() => setOpen(null)}
          onPick={({ id, name, avatar_path, username, is_verified }) =>
            setOpen({ partner: id, name, avatar_path, username, is_verified })
          }
        />
      )}
      {open !== null && typeof open === 'object' && (
        <Thread
          key={open.partner}
          me={me}
          partner={open}
          onClose={() => {
            setOpen(null);
            reload();
          }}
          onProfile={onProfile}
          onOpenPost={onOpenPost}
        />
      )}
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  buttons: { flexDirection: 'row', gap: 8 },
  button: { backgroundColor: colors.raised, boxShadow: 'none' },
  list: { width: '100%', maxWidth: 720, alignSelf: 'center', paddingBottom: 30 },
  stories: { gap: 12, paddingHorizontal: 16, paddingVertical: 10 },
  story: { width: 76, alignItems: 'center', gap: 5 },
  own: { width: 68, height: 68, alignItems: 'center', justifyContent: 'center' },
  plus: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    borderWidth: 2,
    borderColor: colors.bg,
    backgroundColor: colors.gold,
  },
  storyName: { maxWidth: 76, color: colors.ink, fontSize: 12.5, lineHeight: 17, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 72, paddingHorizontal: 16 },
  held: { backgroundColor: colors.raised },
  words: { flex: 1, minWidth: 0, paddingVertical: 8 },
  name: { color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  strong: { fontWeight: '900' },
  line: { color: colors.mute, fontSize: 14, lineHeight: 19 },
  fresh: { color: colors.ink, fontWeight: '700' },
  presence: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  here: { color: '#1E9A55', fontWeight: '700' },
  dot: { position: 'absolute', right: 0, bottom: 0 },
  hint: { padding: 24 },
}));
