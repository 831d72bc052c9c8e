import { useEffect, useMemo, useState } from 'react';
import { Text } from 'react-native';
import { Chosen } from '#/chat/actions/Chosen';
import { ChurchMenu, type ChurchSheet } from '#/chat/church/ChurchMenu';
import { offerChurch } from '#/chat/church/chosen';
import { churchRoom } from '#/chat/church/room';
import type { AccountRecord } from '#/core/account';
import { firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, IconButton, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { type Person, person } from '#/core/people';
import { useTheme } from '#/core/theme';
import { openChurchChat } from '#/notices/unread';
import type { Author } from '#/social/bubble/Face';
import { useCards } from '#/social/cards';
import { TypingRow } from '#/social/Dots';
import { authorOf } from '#/social/message';
import { FootBar } from '#/social/talk/FootBar';
import { Hello } from '#/social/talk/Hello';
import type { TalkRow } from '#/social/talk/room';
import { pinnedRows } from '#/social/talk/shown';
import { Talk } from '#/social/talk/Talk';
import { PinnedBar } from '#/social/talk/TopBar';
import { useAuthors } from '#/social/talk/useAuthors';
import { useRoom } from '#/social/talk/useRoom';
import { useTyping } from '#/social/typing';

const AMEN = '🙏';

interface Props {
  account: AccountRecord | null;
  menu: boolean;
  onMenu(open: boolean): void;
  onMembers(): void;
  onPrivate(person: Person): void;
  goTo: GoTo;
}

/** The one live room of the whole church. Another member needs a screen of its own (a `key`). */
export function ChurchChat({ account, menu, onMenu, onMembers, onPrivate, goTo }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  const me = account?.user.id;
  const leader = account?.profile.is_admin ?? false;
  const talk = useRoom(() => churchRoom(me));
  const rows = talk.state.use((now) => now.rows);
  const pinned = useMemo(() => pinnedRows(rows), [rows]);
  const authors = useAuthors(rows, me);
  const typing = useTyping(talk.room.typing, me);
  const cards = useCards(typing.ids);
  const [sheet, setSheet] = useState<ChurchSheet>(null);
  useEffect(openChurchChat, []);

  const signIn = () => goTo('more', { section: 'member' });
  const writer = (row: TalkRow): Author =>
    authors.get(authorOf(row)) ?? { id: authorOf(row), name: 'Member' };
  const nameOf = (row: TalkRow) => writer(row).name;
  const profile = ({ id }: Author) => goTo('profile', { id });
  const names = typing.ids.flatMap((id) => cards.get(id)?.name ?? []).map((name) => firstName(name));

  return (
    <Talk
      talk={talk}
      authors={authors}
      named="each"
      emoji={AMEN}
      byCount
      placeholder="Message"
      onPerson={profile}
      onJoin={signIn}
      onTyping={typing.signal}
      chosen={
        <Chosen
          nameOf={nameOf}
          offer={offerChurch({
            leader,
            nameOf,
            authorOf: writer,
            onPrivate: (author) => onPrivate(person({ ...author })),
            onPerson: profile,
            onStarred: () => setSheet('stars'),
          })}
        />
      }
      head={
        <PinnedBar
          short
          pinned={pinned}
          onOpen={() => setSheet('pins')}
          right={
            <IconButton icon="ellipsis-horizontal" label="Chat options" onPress={() => onMenu(true)} bare />
          }
        />
      }
      empty={(searching) => (
        <Hello
          picture={<Icon name="chatbubbles-outline" size={38} color={colors.mute} />}
          title="No messages yet."
          text="Say hello to the family."
          searching={searching}
        />
      )}
      above={<TypingRow names={names} />}
      foot={
        me ? null : (
          <FootBar>
            <Text style={[ui.body, { flex: 1 }]}>Sign in to join the conversation.</Text>
            <Button title="Sign in" onPress={signIn} />
          </FootBar>
        )
      }
    >
      <ChurchMenu
        sheet={menu ? 'menu' : sheet}
        onSheet={(next) => {
          onMenu(false);
          setSheet(next);
        }}
        leader={leader}
        pinned={pinned}
        nameOf={nameOf}
        onMembers={onMembers}
        goTo={goTo}
      />
    </Talk>
  );
}
