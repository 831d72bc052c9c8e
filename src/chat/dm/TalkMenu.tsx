import { useState } from 'react';
import { StarredSheet } from '#/chat/actions/StarredSheet';
import type { useStars } from '#/chat/actions/useStars';
import { QuickReplies } from '#/chat/QuickRepliesSheet';
import type { Quick } from '#/chat/quickReplies';
import { type Ask, Confirm } from '#/core/Confirm';
import { PopMenu } from '#/core/PopMenu';

interface Props {
  open: boolean;
  onClose(): void;
  /** The partner's first name. */
  first: string;
  muted: boolean;
  blocked: boolean;
  stars: ReturnType<typeof useStars>;
  quick: Quick;
  onProfile(): void;
  onSearch(): void;
  onMedia(): void;
  onJump(id: string): void;
  onSend(text: string): void;
  onMute(): void;
  onNewGroup?(): void;
  onClear(): void;
  onBlock(): void;
  onReport(): void;
}

/** What can be done with the conversation as a whole, and the sheets that it opens. */
export function TalkMenu(props: Props) {
  const { open, onClose, first, muted, blocked, stars, quick, onNewGroup } = props;
  const [sheet, setSheet] = useState<'stars' | 'quick' | null>(null);
  const [ask, setAsk] = useState<Ask | null>(null);
  const done = () => setSheet(null);

  const askClear = () =>
    setAsk({
      title: 'Clear this chat?',
      text: `The messages will be cleared from this phone only. ${first} keeps their copy.`,
      yes: 'Clear',
      danger: true,
      fn: props.onClear,
    });
  const askBlock = () =>
    setAsk({
      title: `Block ${first}?`,
      text: `${first} won’t be able to message you or call you. They won’t be told.`,
      yes: 'Block',
      danger: true,
      fn: props.onBlock,
    });
  const askReport = () =>
    setAsk({
      title: `Report ${first}?`,
      text: 'The last messages in this chat are sent to the church leaders. You can also block them.',
      yes: 'Report and block',
      danger: true,
      fn: props.onReport,
    });

  return (
    <>
      {open ? (
        <PopMenu
          top={58}
          onClose={onClose}
          items={[
            { icon: 'person-outline', text: 'View profile', fn: props.onProfile },
            { icon: 'search-outline', text: 'Search', fn: props.onSearch },
            { icon: 'images-outline', text: 'Media, photos and videos', fn: props.onMedia },
            { icon: 'star-outline', text: 'Starred messages', fn: () => setSheet('stars') },
            { icon: 'flash-outline', text: 'Quick replies', fn: () => setSheet('quick') },
            {
              icon: muted ? 'notifications-outline' : 'notifications-off-outline',
              text: muted ? 'Unmute notifications' : 'Mute notifications',
              fn: props.onMute,
            },
            '-',
            onNewGroup && { icon: 'people-outline', text: `New group with ${first}`, fn: onNewGroup },
            { icon: 'trash-outline', text: 'Clear chat', fn: askClear },
            '-',
            blocked
              ? { icon: 'lock-open-outline', text: `Unblock ${first}`, fn: props.onBlock }
              : { icon: 'ban-outline', text: `Block ${first}`, danger: true, fn: askBlock },
            { icon: 'flag-outline', text: 'Report', danger: true, fn: askReport },
          ]}
        />
      ) : null}
      {sheet === 'stars' ? (
        <StarredSheet
          stars={stars.stars}
          onClose={done}
          onJump={({ id }) => {
            done();
            props.onJump(id);
          }}
          onUnstar={({ at, ...star }) => stars.toggle([{ ...star, created_at: at }])}
        />
      ) : null}
      {sheet === 'quick' ? (
        <QuickReplies
          quick={quick}
          onClose={done}
          onSend={(text) => {
            done();
            props.onSend(text);
          }}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </>
  );
}
