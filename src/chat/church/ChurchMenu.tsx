import { useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { StarredSheet } from '#/chat/actions/StarredSheet';
import { attempt } from '#/chat/actions/work';
import { hideAll } from '#/chat/church/data';
import { type Ask, Confirm } from '#/core/Confirm';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { SheetRow } from '#/core/SheetRow';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed } from '#/core/theme';
import { preview } from '#/social/message';
import type { TalkRow } from '#/social/talk/room';
import { useStars } from '#/social/talk/stars';
import { useTalk } from '#/social/talk/talk';

export type ChurchSheet = 'menu' | 'pins' | 'stars' | null;

interface Props {
  sheet: ChurchSheet;
  onSheet(sheet: ChurchSheet): void;
  leader: boolean;
  pinned: TalkRow[];
  nameOf(row: TalkRow): string;
  onMembers(): void;
  goTo: GoTo;
}

/** What can be done with the church chat as a whole. */
export function ChurchMenu({ sheet, onSheet, leader, pinned, nameOf, onMembers, goTo }: Props) {
  const ui = useUi();
  const styles = useStyles();
  const talk = useTalk();
  const since = talk.state.use((now) => now.since);
  const { stars, toggle } = useStars(talk.room, sheet !== null);
  const [ask, setAsk] = useState<Ask | null>(null);
  const close = () => onSheet(null);
  const then = (run: () => unknown) => () => {
    close();
    run();
  };
  const jump = (id: string) => {
    close();
    talk.jump(id);
  };

  const clearHere = () => {
    talk.clear(true);
    talk.say('Chat cleared on this phone. New messages will show here.');
  };
  const hide = async () => {
    await hideAll();
    talk.change((rows) => (rows.length ? [] : rows));
  };
  const clearForAll = () => attempt(talk, hide, 'The church chat has been cleared for everyone.');
  const askHere = () =>
    setAsk({
      title: 'Clear the chat on this phone?',
      text: 'Messages so far will be hidden on this phone only. Others still see them. You can show them again from this menu.',
      yes: 'Clear',
      fn: clearHere,
    });
  const askForAll = () =>
    setAsk({
      title: 'Clear the chat for everyone?',
      text: 'Every message now in the church chat will be removed for all members. This cannot be undone.',
      yes: 'Clear for everyone',
      danger: true,
      fn: clearForAll,
    });

  return (
    <>
      {sheet === 'menu' ? (
        <BottomSheet title="Church chat" onClose={close}>
          <View>
            <SheetRow icon="people-outline" text="Members" onPress={then(onMembers)} />
            <SheetRow
              icon="notifications-off-outline"
              text="Mute notifications"
              onPress={then(() => goTo('settings'))}
            />
            <SheetRow icon="menu-outline" text="App menu" onPress={then(() => goTo('more'))} />
            <SheetRow
              icon="help-circle-outline"
              text="Help center"
              onPress={then(() => goTo('more', { section: 'help' }))}
            />
            {pinned.length ? (
              <SheetRow
                icon="pin-outline"
                text={`Pinned messages (${pinned.length})`}
                onPress={() => onSheet('pins')}
              />
            ) : null}
            <SheetRow
              icon="star-outline"
              text={`Starred messages${stars.length ? ` (${stars.length})` : ''}`}
              onPress={() => onSheet('stars')}
            />
            {since ? (
              <SheetRow
                icon="eye-outline"
                text="Show cleared messages again"
                onPress={then(() => talk.clear(false))}
              />
            ) : null}
            <SheetRow icon="phone-portrait-outline" text="Clear chat on this phone" onPress={then(askHere)} />
            {leader ? (
              <SheetRow
                icon="trash-outline"
                text="Clear chat for everyone"
                danger
                onPress={then(askForAll)}
              />
            ) : null}
          </View>
        </BottomSheet>
      ) : null}
      {sheet === 'pins' ? (
        <BottomSheet list title="Pinned messages" onClose={close}>
          <FlatList
            keyboardShouldPersistTaps="handled"
            data={pinned}
            keyExtractor={({ id }) => id}
            style={styles.list}
            renderItem={({ item }) => (
              <Press onPress={() => jump(item.id)} style={styles.pin} held={styles.held}>
                <Icon name="pin" size={18} color={GOLD} />
                <View style={styles.words}>
                  <Text style={ui.strong}>
                    {nameOf(item)}
                    {item.pinned_by ? (
                      <Text style={ui.mute}>{`\u00a0\u00a0· pinned by ${item.pinned_by}`}</Text>
                    ) : null}
                  </Text>
                  <Text numberOfLines={2} style={ui.body}>
                    {preview(item)}
                  </Text>
                </View>
              </Press>
            )}
          />
        </BottomSheet>
      ) : null}
      {sheet === 'stars' ? (
        <StarredSheet
          stars={stars}
          onClose={close}
          onJump={({ id }) => jump(id)}
          onUnstar={({ at, ...star }) => toggle([{ ...star, created_at: at }])}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  list: { flexShrink: 1 },
  pin: { flexDirection: 'row', gap: 12, paddingVertical: 10, minHeight: 52, borderRadius: 12 },
  held: { backgroundColor: colors.raised },
  words: { flex: 1, minWidth: 0 },
}));
