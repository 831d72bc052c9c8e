import { useEffect, useMemo, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { attempt } from '#/chat/actions/work';
import type { GroupRecord } from '#/chat/group/data';
import { GroupAvatar } from '#/chat/group/GroupAvatar';
import { GroupInfo } from '#/chat/group/GroupInfo';
import { groupRoom } from '#/chat/group/room';
import { refreshGroups, useMembers } from '#/chat/group/useGroups';
import { useMute } from '#/chat/useMute';
import { useTried } from '#/chat/useTried';
import { firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { PopMenu } from '#/core/PopMenu';
import { themed, useTheme } from '#/core/theme';
import { useTyped } from '#/core/typed';
import type { Author } from '#/social/bubble/Face';
import { authorOf } from '#/social/message';
import { FootBar } from '#/social/talk/FootBar';
import { Hello } from '#/social/talk/Hello';
import type { TalkRow } from '#/social/talk/room';
import { Talk } from '#/social/talk/Talk';
import { TopBar } from '#/social/talk/TopBar';
import { useRoom } from '#/social/talk/useRoom';

const NAMED = 4;

interface Props {
  me: string;
  group: GroupRecord;
  onBack(): void;
  /** The member has left, or deleted the group: gets the sentence that says so. */
  onLeft(said: string): void;
  onOpenProfile(id: string): void;
}

/** The conversation of one private group. Another group needs a screen of its own (a `key`). */
export function GroupChat({ me, group, onBack, onLeft, onOpenProfile }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const talk = useRoom(() => groupRoom(me, group.id));
  const list = useMembers(group.id);
  const members = list.data;
  const tried = useTried(list);
  const mute = useMute(`g:${group.id}`, me);
  const [open, setOpen] = useState<'menu' | 'info' | null>(null);
  // What was read here no longer counts in the list.
  useEffect(() => refreshGroups, []);

  const authors = useMemo(
    () =>
      new Map<string, Author>(
        (members ?? []).map(({ admin, is_verified, ...who }) => [who.id, { ...who, verified: is_verified }]),
      ),
    [members],
  );
  const own = members?.find(({ id }) => id === me);
  if (members && !own)
    return (
      <View style={styles.gone}>
        <GroupAvatar group={group} size={80} />
        <Text style={ui.emptyTitle}>You’re no longer in this group</Text>
        <Unsent room={talk.room.key} />
        <Button title="Back to Inbox" onPress={onBack} style={styles.middle} />
      </View>
    );

  const admin = own?.admin ?? false;
  const others = (members ?? []).filter(({ id }) => id !== me).slice(0, NAMED);
  const names = others.map(({ name }) => firstName(name, 'Member')).join(', ');
  const subtitle = members?.length
    ? `${members.length} members${names ? ` · ${names}` : ''}`
    : 'Private group';
  const reply = (row: TalkRow) => {
    const author = authorOf(row);
    talk.reply(row, author === me ? 'You' : (authors.get(author)?.name ?? 'Member'));
  };
  const toggleMute = () =>
    attempt(talk, mute.toggle, mute.muted ? 'Group notifications are back on.' : 'This group is muted.');

  return (
    <Talk
      talk={talk}
      authors={authors}
      unknown={!tried}
      named="first"
      placeholder={`Message ${group.name}`}
      onPerson={({ id }) => onOpenProfile(id)}
      onHold={reply}
      head={
        <>
          <View style={styles.head}>
            <IconButton icon="chevron-back" label="Back to Inbox" onPress={onBack} bare />
            <Press
              aria-label="Group info"
              onPress={() => setOpen('info')}
              style={styles.group}
              held={styles.held}
            >
              <GroupAvatar group={group} size={40} />
              <View style={styles.names}>
                <Text numberOfLines={1} style={styles.name}>
                  {group.name}
                </Text>
                <Text numberOfLines={1} style={ui.mute}>
                  {subtitle}
                </Text>
              </View>
            </Press>
            <IconButton icon="ellipsis-vertical" label="Group options" onPress={() => setOpen('menu')} bare />
          </View>
          <TopBar label="Search this group" />
        </>
      }
      empty={(searching) => (
        <Hello
          picture={<GroupAvatar group={group} size={80} />}
          title="Say hello to the group"
          text="Only the members of this group can see these messages."
          searching={searching}
        />
      )}
      foot={
        group.only_admins_send && own && !admin ? (
          <FootBar>
            <Icon name="megaphone-outline" size={20} color={colors.mute} />
            <View style={styles.closed}>
              <Text style={ui.body}>Only admins can send messages in this group.</Text>
              <Unsent room={talk.room.key} />
            </View>
          </FootBar>
        ) : null
      }
    >
      {open === 'menu' ? (
        <PopMenu
          top={58}
          onClose={() => setOpen(null)}
          items={[
            { icon: 'information-circle-outline', text: 'Group info', fn: () => setOpen('info') },
            { icon: 'search-outline', text: 'Search', fn: () => talk.search('') },
            (admin || group.members_can_add) && {
              icon: 'person-add-outline',
              text: 'Add people',
              fn: () => setOpen('info'),
            },
            {
              icon: mute.muted ? 'notifications-outline' : 'notifications-off-outline',
              text: mute.muted ? 'Unmute notifications' : 'Mute notifications',
              fn: toggleMute,
            },
          ]}
        />
      ) : null}
      {open === 'info' ? (
        <GroupInfo
          me={me}
          group={group}
          list={list}
          onClose={() => setOpen(null)}
          onLeft={onLeft}
          onOpenProfile={onOpenProfile}
        />
      ) : null}
    </Talk>
  );
}

/** The words that the member was writing, to be used elsewhere. */
function Unsent({ room }: { room: string }) {
  const styles = useStyles();
  const ui = useUi();
  const [text, setText] = useTyped(room, true);
  if (!text) return null;
  return (
    <View style={styles.unsent}>
      <ScrollView style={styles.words}>
        <Text selectable style={ui.body}>
          Not sent: {text}
        </Text>
      </ScrollView>
      <IconButton icon="trash-outline" label="Delete what was not sent" onPress={() => setText('')} bare />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  gone: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14, padding: 28 },
  unsent: { flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: 480 },
  words: { flexGrow: 0, flexShrink: 1, maxHeight: 160 },
  closed: { flex: 1 },
  middle: { alignSelf: 'center' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    paddingHorizontal: 4,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  group: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    borderRadius: 14,
  },
  held: { opacity: 0.7 },
  names: { flex: 1, minWidth: 0 },
  name: { color: colors.ink, fontSize: 16.5, lineHeight: 22, fontWeight: '800' },
}));
