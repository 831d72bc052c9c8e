import { useState } from 'react';
import { StarredSheet } from '#/chat/actions/StarredSheet';
import type { usePartner } from '#/chat/dm/usePartner';
import { QuickReplies } from '#/chat/QuickRepliesSheet';
import type { Quick } from '#/chat/quickReplies';
import { type Ask, Confirm } from '#/core/Confirm';
import { PopMenu } from '#/core/PopMenu';
import { useStars } from '#/social/talk/stars';
import { useTalk } from '#/social/talk/talk';

interface Props {
  open: boolean;
  onClose(): void;
  person: ReturnType<typeof usePartner>;
  quick: Quick;
  onProfile(): void;
  onMedia(): void;
  onNewGroup?(): void;
}

/** What can be done with the conversation as a whole, and the sheets that it opens. */
export function TalkMenu({ open, onClose, person, quick, onProfile, onMedia, onNewGroup }: Props) {
  const talk = useTalk();
  const { stars, toggle } = useStars(talk.room, open);
  const { first, muted, blocked } = person;
  const [sheet, setSheet] = useState<'stars' | 'quick' | null>(null);
  const [ask, setAsk] = useState<Ask | null>(null);
  const done = () => setSheet(null);

  const clear = () => {
    talk.clear(true);
    talk.say('Chat cleared on this phone.');
  };
  const send = (body: string) => talk.send({ kind: 'text', body }).catch(talk.fail);

  const askClear = () =>
    setAsk({
      title: 'Clear this chat?',
      text: `The messages will be cleared from this phone only. ${first} keeps their copy.`,
      yes: 'Clear',
      danger: true,
      fn: clear,
    });
  const askBlock = () =>
    setAsk({
      title: `Block ${first}?`,
      text: `${first} won’t be able to message you or call you. They won’t be told.`,
      yes: 'Block',
      danger: true,
      fn: person.toggleBlock,
    });
  const askReport = () =>
    setAsk({
      title: `Report ${first}?`,
      text: 'The last messages in this chat are sent to the church leaders. You can also block them.',
      yes: 'Report and block',
      danger: true,
      fn: () => person.reportAndBlock(talk.state.get().rows),
    });

  return (
    <>
      {open ? (
        <PopMenu
          top={58}
          onClose={onClose}
          items={[
            { icon: 'person-outline', text: 'View profile', fn: onProfile },
            { icon: 'search-outline', text: 'Search', fn: () => talk.search('') },
            { icon: 'images-outline', text: 'Media, photos and videos', fn: onMedia },
            { icon: 'star-outline', text: 'Starred messages', fn: () => setSheet('stars') },
            { icon: 'flash-outline', text: 'Quick replies', fn: () => setSheet('quick') },
            {
              icon: muted ? 'notifications-outline' : 'notifications-off-outline',
              text: muted ? 'Unmute notifications' : 'Mute notifications',
              fn: person.toggleMute,
            },
            '-',
            onNewGroup && { icon: 'people-outline', text: `New group with ${first}`, fn: onNewGroup },
            { icon: 'trash-outline', text: 'Clear chat', fn: askClear },
            '-',
            blocked
              ? { icon: 'lock-open-outline', text: `Unblock ${first}`, fn: person.toggleBlock }
              : { icon: 'ban-outline', text: `Block ${first}`, danger: true, fn: askBlock },
            { icon: 'flag-outline', text: 'Report', danger: true, fn: askReport },
          ]}
        />
      ) : null}
      {sheet === 'stars' ? (
        <StarredSheet
          stars={stars}
          onClose={done}
          onJump={({ id }) => {
            done();
            talk.jump(id);
          }}
          onUnstar={({ at, ...star }) => toggle([{ ...star, created_at: at }])}
        />
      ) : null}
      {sheet === 'quick' ? (
        <QuickReplies
          quick={quick}
          onClose={done}
          onSend={(text) => {
            done();
            send(text);
          }}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </>
  );
}
