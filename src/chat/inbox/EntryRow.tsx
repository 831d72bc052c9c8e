import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import type { ConversationRow } from '#/chat/data';
import type { GroupRecord } from '#/chat/group/data';
import { GroupAvatar } from '#/chat/group/GroupAvatar';
import { groupPreview } from '#/chat/group/look';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Around, Count, OnlineDot, Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { preview } from '#/social/message';

const HERE = '#1E9A55';

/** What a row asks of the inbox. The record stays the same for as long as the inbox is open. */
export interface EntryHandlers {
  openTalk(row: ConversationRow): void;
  openGroup(group: GroupRecord): void;
  enlarge(row: ConversationRow): void;
  favour(row: ConversationRow): void;
}

interface Props {
  picture: ReactNode;
  name: string;
  verified?: boolean;
  starred?: boolean;
  /** When it was last written in. */
  time: string;
  /** The newest message in one line. */
  line: string;
  /** Whether the partner has read it, when it is the member's own. */
  read?: boolean;
  unread: number;
  /** Who is here, or how many belong to it. */
  below?: string;
  online?: boolean;
  hint?: string;
  onPress(): void;
  onLongPress?(): void;
}

function EntryRow(props: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { name, unread, line, read, below, online } = props;
  const signs = read === undefined ? null : read ? 'Seen' : 'Sent';
  return (
    <View style={styles.row}>
      {props.picture}
      <Press
        aria-label={`${name}${unread ? `, ${unread} unread` : ''}. ${signs ? `${signs}. ` : ''}${line}`}
        accessibilityHint={props.hint}
        onPress={props.onPress}
        onLongPress={props.onLongPress}
        delayLongPress={380}
        style={styles.words}
        held={styles.held}
      >
        <View style={styles.line}>
          <View style={styles.name}>
            <VerifiedName
              inRow
              name={name}
              verified={props.verified}
              numberOfLines={1}
              style={[styles.title, unread > 0 && styles.strong]}
            />
            {props.starred ? <Icon name="star" size={13} color={colors.gold} /> : null}
          </View>
          <Text style={[styles.time, unread > 0 && styles.fresh]}>{props.time}</Text>
        </View>
        <View style={styles.line}>
          {signs ? (
            <Icon
              name={read ? 'checkmark-done' : 'checkmark'}
              size={16}
              color={read ? colors.gold : colors.mute}
            />
          ) : null}
          <Text numberOfLines={1} style={[styles.last, unread > 0 && styles.unread]}>
            {line}
          </Text>
          <Count of={unread} />
        </View>
        {below ? (
          <Text numberOfLines={1} style={[styles.below, online && styles.here]}>
            {below}
          </Text>
        ) : null}
      </Press>
    </View>
  );
}

interface TalkProps {
  row: ConversationRow;
  time: string;
  starred: boolean;
  online: boolean;
  /** "online", "last seen …" or nothing. */
  seen: string;
  touches: EntryHandlers;
}

/** A conversation in the inbox; drawn again only when something about it has changed. */
export const TalkEntry = memo(({ row, time, starred, online, seen, touches }: TalkProps) => {
  const styles = useStyles();
  const { name, avatar_path, last_kind, last_body, last_mine, last_read } = row;
  const line = preview({ kind: last_kind, body: last_body });
  return (
    <EntryRow
      picture={
        <Press
          aria-label={`${name}'s picture. Tap to see it bigger`}
          disabled={!avatar_path}
          onPress={() => touches.enlarge(row)}
          style={styles.picture}
        >
          <Avatar path={avatar_path} name={name} size={54} />
          {online ? <OnlineDot size={15} /> : null}
        </Press>
      }
      name={name}
      verified={row.verified}
      starred={starred}
      time={time}
      line={last_mine ? `You: ${line}` : line}
      read={last_mine ? last_read : undefined}
      unread={row.unread}
      below={seen}
      online={online}
      hint="Press and hold to add or remove from favourites"
      onPress={() => touches.openTalk(row)}
      onLongPress={() => touches.favour(row)}
    />
  );
});

/** A group in the inbox, drawn as seldom. */
export const GroupEntry = memo(
  ({ group, time, touches }: { group: GroupRecord } & Pick<TalkProps, 'time' | 'touches'>) => (
    <EntryRow
      picture={
        <Around onPress={() => touches.openGroup(group)}>
          <GroupAvatar group={group} size={54} />
        </Around>
      }
      name={group.name}
      time={time}
      line={groupPreview(group)}
      unread={group.unread}
      below={`Group · ${group.members} members`}
      onPress={() => touches.openGroup(group)}
    />
  ),
);

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16 },
  picture: { borderRadius: 27 },
  words: {
    flex: 1,
    minWidth: 0,
    minHeight: 76,
    justifyContent: 'center',
    paddingLeft: 12,
    paddingRight: 16,
    paddingVertical: 8,
  },
  held: { opacity: 0.6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 5 },
  title: { color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  strong: { fontWeight: '900' },
  time: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  fresh: { color: colors.goldText, fontWeight: '800' },
  last: { flex: 1, color: colors.mute, fontSize: 14.5, lineHeight: 20 },
  unread: { color: colors.ink, fontWeight: '600' },
  below: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  here: { color: HERE, fontWeight: '700' },
}));
