import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { Chosen } from '#/chat/actions/Chosen';
import { MediaGrid } from '#/chat/actions/MediaGrid';
import { BarHead, HeadBar } from '#/chat/actions/SelectBar';
import { editMessage } from '#/chat/data';
import { BlockedBar } from '#/chat/dm/BlockedBar';
import { offerDm, pinOne } from '#/chat/dm/chosen';
import { Head } from '#/chat/dm/Head';
import { dmRoom } from '#/chat/dm/room';
import { TalkMenu } from '#/chat/dm/TalkMenu';
import { usePartner } from '#/chat/dm/usePartner';
import { useQuickReplies } from '#/chat/quickReplies';
import { Avatar } from '#/core/Avatar';
import type { Person } from '#/core/people';
import { createStore } from '#/core/store';
import { openTalk, recountPrivate } from '#/notices/unread';
import { useSeen } from '#/social/presence';
import { Hello } from '#/social/talk/Hello';
import { patchRow } from '#/social/talk/mergeRows';
import type { TalkRow } from '#/social/talk/room';
import { Talk } from '#/social/talk/Talk';
import { TopBar } from '#/social/talk/TopBar';
import { useRoom } from '#/social/talk/useRoom';
import { useTyping } from '#/social/typing';

const HEART = '\u2764\uFE0F';

interface Props {
  me: string;
  partner: Person;
  onBack(): void;
  onOpenProfile(partner: Person): void;
  onNewGroup?(partner: Person): void;
}

/** The private conversation with one other member. Another partner needs a screen of its own (a `key`). */
export function Conversation({ me, partner, onBack, onOpenProfile, onNewGroup }: Props) {
  const talk = useRoom(() => dmRoom(me, partner.id, recountPrivate));
  const person = usePartner(me, partner, talk);
  const { first, blocked } = person;
  const quick = useQuickReplies();
  const typing = useTyping(blocked ? null : talk.room.typing, me);
  const seen = useSeen(partner.id, typing.ids.length);
  const [open, setOpen] = useState<'menu' | 'media' | null>(null);
  const [bar] = useState(() => createStore<ReactNode>(null));

  useEffect(() => openTalk(partner.id), []);

  const authors = useMemo(
    () => new Map([[partner.id, { ...partner, verified: partner.is_verified, online: seen.online }]]),
    [partner, seen.online],
  );
  const nameOf = (row: TalkRow) => (row.sender === me ? 'You' : partner.name);
  const edit = async ({ id }: TalkRow, text: string) => {
    const stored = await editMessage(id, text);
    talk.change((rows) => patchRow(rows, stored));
    talk.say('Edited.');
  };
  const profile = () => onOpenProfile(partner);

  return (
    <Talk
      talk={talk}
      authors={authors}
      ticks
      emoji={HEART}
      placeholder={`Message ${first}`}
      onPerson={profile}
      onTyping={typing.signal}
      chosen={
        <HeadBar.Provider value={bar}>
          <Chosen nameOf={nameOf} offer={offerDm({ first, nameOf, quick })} onEdit={edit} />
        </HeadBar.Provider>
      }
      head={
        <>
          <BarHead bar={bar}>
            <Head
              partner={partner}
              seen={seen}
              typing={typing.ids.length > 0}
              onBack={onBack}
              onProfile={profile}
              onCall={person.call}
              onMenu={() => setOpen('menu')}
            />
          </BarHead>
          <TopBar label="Search this chat" onUnpin={(row) => pinOne(talk, row)} />
        </>
      }
      empty={(searching) => (
        <Hello
          picture={<Avatar path={partner.avatar_path} name={partner.name} size={72} />}
          title={`Say hello to ${first}`}
          text={`Only you and ${first} can see these messages.`}
          searching={searching}
        />
      )}
      foot={blocked ? <BlockedBar first={first} onUnblock={person.toggleBlock} /> : null}
    >
      <TalkMenu
        open={open === 'menu'}
        onClose={() => setOpen(null)}
        person={person}
        quick={quick}
        onProfile={profile}
        onMedia={() => setOpen('media')}
        onNewGroup={onNewGroup && (() => onNewGroup(partner))}
      />
      {open === 'media' ? <MediaGrid rows={talk.state.get().rows} onClose={() => setOpen(null)} /> : null}
    </Talk>
  );
}
