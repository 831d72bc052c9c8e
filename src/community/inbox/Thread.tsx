import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { quoteOf, timeWords } from '#/community/inbox/news';
import { feedRoom } from '#/community/inbox/room';
import { sharedIn } from '#/community/inbox/sharedIn';
import { WriteBar } from '#/community/inbox/WriteBar';
import { Avatar } from '#/core/Avatar';
import { quietly } from '#/core/async';
import { useNow } from '#/core/clock';
import { firstName } from '#/core/format';
import { useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { cardsOf, person } from '#/core/people';
import { SheetRow } from '#/core/SheetRow';
import { BottomSheet, SlidePage } from '#/core/sheets';
import { copyText } from '#/platform/clipboard';
import { Bare, OwnContent } from '#/social/bubble/Content';
import { TimeWords } from '#/social/bubble/TimeLine';
import { authorOf } from '#/social/message';
import { useSeen } from '#/social/presence';
import { Hello } from '#/social/talk/Hello';
import { PersonHead } from '#/social/talk/PersonHead';
import type { TalkRow } from '#/social/talk/room';
import { Talk } from '#/social/talk/Talk';
import { useRoom } from '#/social/talk/useRoom';
import { useTyping } from '#/social/typing';

/** Who a conversation is opened with; whoever opens it may know no more than the id. */
export interface Partner {
  partner: string;
  name?: string;
  username?: string | null;
  avatar_path?: string | null;
  is_verified?: boolean;
}

interface Props {
  me: string;
  partner: Partner;
  onClose(): void;
  onProfile(id: string): void;
  onOpenPost(id: string): void;
}

function useCard(known: Partner): Partner {
  const [card, setCard] = useState(known);
  const { partner, name } = known;
  useEffect(() => {
    if (name) return;
    quietly(async () => {
      const found = (await cardsOf([partner])).get(partner);
      if (found) setCard({ partner, ...found });
    });
  }, [partner]);
  return card;
}

/** The messages say how old they are, and anew while they are read. */
function Ages({ children }: { children: ReactNode }) {
  const now = useNow();
  const words = useCallback<typeof timeWords>((m, read) => timeWords(m, read), [now]);
  return <TimeWords.Provider value={words}>{children}</TimeWords.Provider>;
}

function Conversation({ me, partner, onClose, onProfile, onOpenPost }: Props) {
  const ui = useUi();
  const card = useCard(partner);
  const who = useMemo(() => person({ ...card }), [card]);
  const talk = useRoom(() => feedRoom(me, who.id));
  const typing = useTyping(talk.room.typing, me);
  const seen = useSeen(who.id, typing.ids.length);
  const [held, setHeld] = useState<TalkRow | null>(null);
  const authors = useMemo(() => new Map([[who.id, { ...who, verified: who.is_verified }]]), [who]);
  const own = useMemo(() => (m: TalkRow) => sharedIn(m, onOpenPost), []);
  const toProfile = () => onProfile(who.id);
  const hello = (searching: boolean) => (
    <Hello
      picture={<Avatar path={who.avatar_path} name={who.name} size={84} />}
      title={who.name}
      text="Private messages in Didaru Zodevod"
      searching={searching}
    />
  );
  /** The sheet closes before its choice acts. */
  const choose = (act: (row: TalkRow) => void) => () => {
    const row = held;
    setHeld(null);
    if (row) act(row);
  };
  return (
    <Ages>
      <OwnContent.Provider value={own}>
        <Bare.Provider value>
          <Talk
            talk={talk}
            authors={authors}
            ticks
            placeholder="Message…"
            onPerson={toProfile}
            onHold={setHeld}
            head={
              <PersonHead
                partner={who}
                seen={seen}
                typing={typing.ids.length > 0}
                quiet={card.username ? `@${card.username}` : ''}
                back="Back"
                onBack={onClose}
                onProfile={toProfile}
              />
            }
            empty={hello}
            beginning={hello(false)}
            foot={<WriteBar me={me} first={firstName(who.name, 'Member')} onTyping={typing.signal} />}
          >
            {held && (
              <BottomSheet label="Message" onClose={() => setHeld(null)}>
                <Text numberOfLines={2} style={ui.mute}>
                  {quoteOf(held)}
                </Text>
                <SheetRow
                  icon="arrow-undo-outline"
                  text="Reply"
                  onPress={choose((row) => talk.reply(row, authorOf(row) === me ? 'You' : who.name))}
                />
                <SheetRow
                  icon="copy-outline"
                  text="Copy"
                  onPress={choose((row) => quietly(() => copyText(row.body ?? '')))}
                />
              </BottomSheet>
            )}
          </Talk>
        </Bare.Provider>
      </OwnContent.Provider>
    </Ages>
  );
}

function SafeArea({ children }: { children: ReactNode }) {
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  return (
    <View style={{ flex: 1, paddingTop: top, paddingBottom: Math.max(keyboard, bottom) }}>{children}</View>
  );
}

/** The private conversation of the feed with one member. */
export const Thread = (props: Props) => (
  <SlidePage label="Conversation" onClose={props.onClose}>
    {(leave) => (
      <SafeArea>
        <Conversation {...props} onClose={leave} />
      </SafeArea>
    )}
  </SlidePage>
);
