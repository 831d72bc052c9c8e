import { Text, TextInput, View } from 'react-native';
import type { DirectMessage } from '#/chat/data';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { useBackLayer } from '#/core/navigation';
import type { Person } from '#/core/people';
import { themed, useTheme } from '#/core/theme';
import { GOLD, wordsOf } from '#/social/message';

interface PinnedProps {
  /** The last pinned first. */
  pinned: DirectMessage[];
  onJump(row: DirectMessage): void;
  onUnpin(row: DirectMessage): void;
}

/** The message that both have put at the top. */
export function PinnedBar({ pinned, onJump, onUnpin }: PinnedProps) {
  const styles = useStyles();
  const top = pinned[0];
  if (!top) return null;
  return (
    <View style={[styles.bar, styles.pinned]}>
      <Press onPress={() => onJump(top)} style={styles.pin} held={styles.held}>
        <Icon name="pin" size={18} color={GOLD} />
        <View style={styles.words}>
          <Text style={styles.label}>{`PINNED${pinned.length > 1 ? ` · ${pinned.length}` : ''}`}</Text>
          <Text numberOfLines={1} style={styles.text}>
            {wordsOf(top)}
          </Text>
        </View>
      </Press>
      <IconButton icon="close" label="Unpin" onPress={() => onUnpin(top)} style={styles.plain} />
    </View>
  );
}

interface FindProps {
  search: string;
  found: number;
  onSearch(text: string): void;
  onClose(): void;
}

export function FindBar({ search, found, onSearch, onClose }: FindProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  useBackLayer(true, onClose);
  return (
    <View style={styles.bar}>
      <TextInput
        aria-label="Search this chat"
        placeholder="Search this chat"
        placeholderTextColor={colors.mute}
        autoFocus
        value={search}
        onChangeText={onSearch}
        returnKeyType="search"
        style={[ui.input, styles.find]}
      />
      {search ? (
        <Text aria-live="polite" style={ui.mute}>
          {`${found} found`}
        </Text>
      ) : null}
      <IconButton icon="close" label="Close the search" onPress={onClose} style={styles.plain} />
    </View>
  );
}

/** In place of the field while the member blocks the partner. */
export function BlockedBar({ first, onUnblock }: { first: string; onUnblock(): void }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={[styles.bar, styles.blocked]}>
      <Text style={[ui.body, styles.words]}>{`You blocked ${first}.`}</Text>
      <Button title="Unblock" onPress={onUnblock} />
    </View>
  );
}

interface HelloProps {
  partner: Person;
  first: string;
  searching: boolean;
}

/** In place of the messages while there are none to show. */
export function Hello({ partner, first, searching }: HelloProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.hello}>
      <Avatar path={partner.avatar_path} name={partner.name} size={72} />
      <Text style={ui.emptyTitle}>{searching ? 'No messages found' : `Say hello to ${first}`}</Text>
      <Text style={ui.emptyText}>
        {searching ? 'Try another word.' : `Only you and ${first} can see these messages.`}
      </Text>
    </View>
  );
}

/** Above the first message that the member hadn't read. */
export function UnreadLine({ count }: { count: number }) {
  const styles = useStyles();
  return (
    <View style={styles.unread}>
      <View style={styles.rule} />
      <Text role="heading" style={styles.unreadText}>
        {count === 1 ? '1 unread message' : `${count} unread messages`}
      </Text>
      <View style={styles.rule} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 54,
    paddingLeft: 14,
    paddingRight: 4,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  pinned: { borderLeftWidth: 3, borderLeftColor: GOLD },
  pin: { flex: 1, minWidth: 0, minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 10 },
  held: { opacity: 0.7 },
  words: { flex: 1, minWidth: 0 },
  label: { color: colors.mute, fontSize: 11, lineHeight: 15, fontWeight: '800', letterSpacing: 0.8 },
  text: { color: colors.ink, fontSize: 14, lineHeight: 19 },
  plain: { backgroundColor: 'transparent', boxShadow: 'none' },
  find: { flex: 1, minWidth: 0, minHeight: 42, paddingVertical: 8 },
  blocked: {
    paddingVertical: 10,
    paddingRight: 14,
    borderBottomWidth: 0,
    borderTopWidth: 1,
    borderTopColor: colors.line,
  },
  hello: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 28 },
  unread: { flexDirection: 'row', alignItems: 'center', gap: 10, marginVertical: 10 },
  rule: { flex: 1, height: 1, backgroundColor: colors.link, opacity: 0.35 },
  unreadText: { color: colors.link, fontSize: 12.5, lineHeight: 17, fontWeight: '800' },
}));
