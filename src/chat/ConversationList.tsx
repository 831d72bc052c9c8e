import type { ReactNode } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import type { ConversationRow } from '#/chat/data';
import { rowTime } from '#/chat/rowTime';
import { useConversations } from '#/chat/useConversations';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Empty, Press } from '#/core/kit';
import { type Person, person } from '#/core/people';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { unread } from '#/notices/unread';
import { type MessageKind, preview } from '#/social/message';
import { useSeenMany } from '#/social/presence';

interface RowProps {
  row: ConversationRow;
  online: boolean;
  onPress(): void;
}

function Row({ row, online, onPress }: RowProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { name, unread, last_mine, last_read } = row;
  const line = preview({ kind: row.last_kind as MessageKind, body: row.last_body });
  return (
    <Press
      aria-label={`${name}${unread ? `, ${unread} unread` : ''}. ${line}`}
      onPress={onPress}
      style={styles.row}
      held={styles.held}
    >
      <View>
        <Avatar path={row.avatar_path} name={name} size={52} />
        {online ? <View style={styles.dot} /> : null}
      </View>
      <View style={styles.words}>
        <View style={styles.line}>
          <View style={styles.name}>
            <VerifiedName name={name} verified={row.verified} numberOfLines={1} style={styles.title} />
          </View>
          <Text style={[styles.time, unread > 0 && styles.fresh]}>{rowTime(row.last_at)}</Text>
        </View>
        <View style={styles.line}>
          {last_mine ? (
            <Icon
              name={last_read ? 'checkmark-done' : 'checkmark'}
              size={16}
              color={last_read ? colors.gold : colors.mute}
            />
          ) : null}
          <Text numberOfLines={1} style={[styles.last, unread > 0 && styles.unread]}>
            {line}
          </Text>
          {unread ? (
            <View style={styles.badge}>
              <Text allowFontScaling={false} style={styles.count}>
                {unread > 99 ? '99+' : unread}
              </Text>
            </View>
          ) : null}
        </View>
      </View>
    </Press>
  );
}

interface Props {
  me: string;
  /** Stands above the conversations. */
  top?: ReactNode;
  onOpen(partner: Person): void;
}

/** The member's private conversations. */
export function ConversationList({ me, top, onOpen }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const news = unread.use((now) => now.dm);
  const { rows, failed } = useConversations(me, news);
  const seen = useSeenMany((rows ?? []).map((row) => row.partner));
  if (!rows)
    return (
      <View style={styles.middle}>
        {failed ? (
          <Empty title="No internet connection" text="Your messages show as soon as you are connected." />
        ) : (
          <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
        )}
      </View>
    );
  return (
    <FlatList
      data={rows}
      extraData={seen}
      keyExtractor={(row) => row.partner}
      renderItem={({ item }) => (
        <Row row={item} online={seen.isOn(item.partner)} onPress={() => onOpen(person(item))} />
      )}
      ListHeaderComponent={
        <>
          <View style={styles.top}>{top}</View>
          <Text role="heading" style={styles.heading}>
            Messages
          </Text>
        </>
      }
      ListEmptyComponent={<Empty title="No messages yet" text="Open a member’s profile to write to them." />}
      contentContainerStyle={styles.list}
    />
  );
}

const useStyles = themed(({ colors }) => ({
  list: { paddingHorizontal: 10, paddingBottom: 20 },
  // To the edges of the screen
  top: { marginHorizontal: -10 },
  heading: {
    paddingHorizontal: 8,
    paddingTop: 16,
    paddingBottom: 8,
    color: colors.ink,
    fontSize: 26,
    lineHeight: 32,
    fontWeight: '800',
  },
  middle: { flex: 1, justifyContent: 'center', padding: 24 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 74,
    paddingHorizontal: 8,
    borderRadius: 16,
  },
  held: { backgroundColor: colors.card },
  dot: {
    position: 'absolute',
    right: 0,
    bottom: 1,
    width: 14,
    height: 14,
    borderRadius: 7,
    borderWidth: 2.5,
    borderColor: colors.bg,
    backgroundColor: '#2EBD6B',
  },
  words: { flex: 1, minWidth: 0, gap: 3 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flex: 1, minWidth: 0, flexDirection: 'row' },
  title: { color: colors.ink, fontSize: 16.5, lineHeight: 22, fontWeight: '700' },
  time: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  fresh: { color: colors.accent, fontWeight: '800' },
  last: { flex: 1, color: colors.mute, fontSize: 14.5, lineHeight: 20 },
  unread: { color: colors.ink, fontWeight: '600' },
  badge: {
    minWidth: 22,
    height: 22,
    paddingHorizontal: 6,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.live,
  },
  count: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '800' },
}));
