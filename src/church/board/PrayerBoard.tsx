import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { messageOf, notesOf, roomHtml } from '#/church/board/board';
import { pinNote, stampNote } from '#/church/board/data';
import BOARD_MURALS from '#/church/board/page/built/paintings.murals';
import BOARD_PAGE from '#/church/board/page/built/room.html';
import type { BoardCalls, BoardMessage } from '#/church/board/page/protocol';
import { markPrayed, readWall } from '#/church/wall/data';
import type { AccountRecord } from '#/core/account';
import { useFailing, useLoad } from '#/core/async';
import { plainError } from '#/core/errors';
import { Button } from '#/core/kit';
import { refreshRows } from '#/core/rows';
import { WEB_ORIGIN } from '#/core/settings';
import { shared } from '#/core/shared';
import { size, Theme, themed } from '#/core/theme';
import { Spoken } from '#/platform/errors';
import { useHushed } from '#/platform/hush';
import { readShipped } from '#/platform/shipped';
import { type PageHandle, WebPage } from '#/platform/WebPage';

const WANTED = 120;

const reading = new Map<number, Promise<string>>();
const read = (file: number) => shared(reading, file, () => readShipped(file));

interface Props {
  account: AccountRecord;
  onBack(): void;
  onList(): void;
}

/** The prayer room: a page of its own that members walk through, with their notes on its board. */
export function PrayerBoard(props: Props) {
  return <Room key={props.account.user.id} {...props} />;
}

function Room({ account: { profile }, onBack, onList }: Props) {
  const styles = useStyles();
  const page = useRef<PageHandle>(null);
  /** Grows when a phone without memory has ended the page; the next one shows what is stored. */
  const [visit, setVisit] = useState(0);
  const room = useLoad(async () => {
    const [rows, shell, murals] = await Promise.all([
      readWall(WANTED),
      read(BOARD_PAGE),
      read(BOARD_MURALS).catch(() => '{}'),
    ]);
    const me = { name: profile.name ?? '' };
    return {
      visit,
      html: roomHtml(shell, { notes: notesOf(rows), me, leader: profile.is_admin === true }, murals),
    };
  }, [visit]);

  const call = <Name extends keyof BoardCalls>(name: Name, ...values: BoardCalls[Name]) =>
    page.current?.call(name, ...values);

  const hushed = useHushed();
  useEffect(() => call('boardHush', hushed), [hushed]);
  const fail = useFailing((why) => call('boardNotice', why));
  const act: { [Type in BoardMessage['type']]: (message: Extract<BoardMessage, { type: Type }>) => unknown } =
    {
      back: onBack,
      list: onList,
      async pin(message) {
        try {
          call('boardSetId', message.tempId, await pinNote(message));
        } catch (error) {
          fail(new Spoken(`It didn't save: ${plainError(error)}`));
        }
      },
      pray: ({ id }) => markPrayed(id),
      async stamp({ id }) {
        try {
          await stampNote(id);
        } catch (error) {
          fail(new Spoken(`The stamp didn't save: ${plainError(error)}`));
        }
      },
    };
  const hear = async (value: unknown) => {
    const message = messageOf(value);
    if (!message) return;
    await act[message.type](message as never);
    refreshRows(['prayer-wall']);
  };

  // The way to the list of prayers, which the phone remembers also without a network.
  const list = <Button title="Open the list" outline onPress={onList} style={styles.way} />;

  if (room.data) {
    return (
      <WebPage
        key={room.data.visit}
        ref={page}
        html={room.data.html}
        baseUrl={WEB_ORIGIN}
        keyboard
        moving
        onMessage={(value) => void hear(value)}
        onGone={() => setVisit((now) => now + 1)}
        style={styles.room}
      />
    );
  }
  return (
    <View style={[styles.room, styles.wait]}>
      <Theme name="night">
        {room.error && !room.loading ? (
          <>
            <Text style={styles.text}>{room.error}</Text>
            <Button title="Try again" onPress={room.reload} style={styles.way} />
            {list}
          </>
        ) : (
          <Opening>{list}</Opening>
        )}
      </Theme>
    </View>
  );
}

const LONG = 4000;

/** Stands there until the room opens; after a while it offers the list instead. */
function Opening({ children }: { children: ReactNode }) {
  const styles = useStyles();
  const [long, setLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), LONG);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      <ActivityIndicator color="#FFB74D" size="large" />
      <Text style={styles.text}>Opening the prayer room…</Text>
      {long && children}
    </>
  );
}

const useStyles = themed(() => ({
  room: { flex: 1, backgroundColor: '#140D08' },
  wait: { alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  way: { alignSelf: 'center' },
  text: { color: '#F3E3CF', fontSize: size.body, lineHeight: 24, textAlign: 'center' },
}));
