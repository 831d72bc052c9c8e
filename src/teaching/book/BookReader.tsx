import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { quietly, useLoad } from '#/core/async';
import { OFFLINE } from '#/core/errors';
import { useFaces } from '#/core/fonts';
import { useKept } from '#/core/kept';
import { bookPlace, phone } from '#/core/keys';
import { Button, IconButton, useUi } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { useIsActive } from '#/core/navigation';
import { FadeLayer } from '#/core/sheets';
import { GOLD, Theme } from '#/core/theme';
import { isForeground } from '#/platform/appState';
import { useFocusInside } from '#/platform/focus';
import { LightBar, Signs } from '#/platform/statusBar';
import {
  type BookData,
  type BookProgress,
  type BuiltinBook,
  placeOfVoice,
  placeToRead,
} from '#/teaching/book/book';
import { Contents } from '#/teaching/book/Contents';
import { CoverScreen, NIGHT } from '#/teaching/book/Cover';
import { createListen } from '#/teaching/book/listen';
import { lettersOf, READER_THEMES, type ReaderSettings } from '#/teaching/book/looks';
import { Reading } from '#/teaching/book/Reading';
import { Settings } from '#/teaching/book/Settings';

interface Props {
  book: BuiltinBook;
  onClose(): void;
}

/** A built-in book over the whole screen. Only a browser without a network can miss its text. */
export function BookReader(props: Props) {
  const { data, error, reload } = useLoad(props.book.data, [props.book.id]);
  if (data) return <OpenBook {...props} data={data} />;
  return (
    <FadeLayer onClose={props.onClose} ms={220} style={{ backgroundColor: NIGHT }}>
      <Theme name="night">
        <LightBar />
        <Unread failed={error !== null} onRetry={reload} onClose={props.onClose} />
      </Theme>
    </FadeLayer>
  );
}

function Unread({ failed, onRetry, onClose }: { failed: boolean; onRetry(): void; onClose(): void }) {
  const ui = useUi();
  const { top } = useInsets();
  return (
    <View style={{ flex: 1, justifyContent: 'center', gap: 16, padding: 32 }}>
      <IconButton
        icon="chevron-down"
        label="Close"
        onPress={onClose}
        style={{ position: 'absolute', top: top + 8, left: 14, boxShadow: 'none' }}
      />
      {failed ? (
        <>
          <Text style={ui.emptyText}>{OFFLINE}</Text>
          <Button title="Try again" onPress={onRetry} style={{ alignSelf: 'center' }} />
        </>
      ) : (
        <ActivityIndicator color={GOLD} accessibilityLabel="Loading" />
      )}
    </View>
  );
}

/** What shows: the cover, or a part from some place on. Each opening is a page of its own, also of the same part. */
interface Page {
  view: 'cover' | 'read';
  ch: number;
  startY: number;
  startBlock?: number;
  opening: number;
}

function OpenBook({ book, data, onClose }: Props & { data: BookData }) {
  const { parts } = data;
  const faces = useFaces();
  const [saved, setSaved, known] = useKept(bookPlace(book.id));
  const [settings, setSettings] = useKept(phone.bookLook);
  const [page, setPage] = useState<Page>({ view: 'cover', ch: 0, startY: 0, opening: 0 });
  const [sheet, setSheet] = useState<'toc' | 'aa' | null>(null);
  const show = useCallback(
    (ch: number, startY = 0, view?: Page['view'], startBlock?: number) =>
      setPage((now) => ({ view: view ?? now.view, ch, startY, startBlock, opening: now.opening + 1 })),
    [],
  );
  // While the cover shows, the voice goes on without opening the text.
  const [listen] = useState(() => createListen(book, parts, (part) => show(part)));
  useEffect(() => listen.close, []);

  const look = useMemo(
    () => ({
      size: settings.size,
      theme: settings.theme,
      colors: READER_THEMES[settings.theme],
      letters: lettersOf(faces, settings.serif),
    }),
    [settings, faces],
  );
  const place = placeToRead(parts, saved);
  const read = () => show(place.ch, place.y, 'read', place.block || undefined);
  const go = (part: number) => {
    setSheet(null);
    show(part, 0, 'read');
  };
  const close = () => {
    listen.stop();
    onClose();
  };
  const toCover = () => setPage((now) => ({ ...now, view: 'cover' }));
  const reading = page.view === 'read';
  const inSight = useIsActive() && reading;
  const save = (progress: BookProgress) => quietly(() => setSaved(progress));
  const restyle = (change: Partial<ReaderSettings>) =>
    quietly(() => setSettings((before) => ({ ...before, ...change })));
  useEffect(
    () =>
      listen.now.subscribe(({ ach, seg, blocks, time, dur }, before) => {
        const moved = ach !== null && blocks[0] !== undefined && (seg !== before.seg || ach !== before.ach);
        // A page that the member sees follows the voice and saves its place itself.
        if (!moved || (inSight && isForeground())) return;
        save(placeOfVoice(parts, ach, blocks[0]!, dur && Math.min(1, time / dur)));
      }),
    [inSight],
  );
  const bright = reading && settings.theme !== 'night';
  const current = reading ? page.ch : saved ? place.ch : null;
  return (
    <>
      <FadeLayer
        onClose={reading ? toCover : close}
        ms={220}
        style={{ backgroundColor: reading ? look.colors.bg : NIGHT }}
      >
        <Signs light={!bright} />
        <Window title={book.title}>
          {reading ? (
            <Reading
              key={page.opening}
              book={book}
              parts={parts}
              ch={page.ch}
              look={look}
              startY={page.startY}
              startBlock={page.startBlock}
              listen={listen}
              onBack={toCover}
              onContents={() => setSheet('toc')}
              onStyle={() => setSheet('aa')}
              onGo={(part) => {
                go(part);
                if (listen.now.get().on) void listen.start(part);
              }}
              onSave={save}
            />
          ) : (
            <CoverScreen
              book={book}
              data={data}
              saved={saved}
              ready={known}
              onRead={read}
              onListen={() => {
                read();
                void listen.start(place.ch, place.block);
              }}
              onContents={() => setSheet('toc')}
              onClose={close}
            />
          )}
        </Window>
      </FadeLayer>
      {sheet === 'toc' && (
        <Contents
          parts={parts}
          current={current}
          colors={reading ? look.colors : READER_THEMES.night}
          onPick={go}
          onClose={() => setSheet(null)}
        />
      )}
      {sheet === 'aa' && (
        <Settings look={look} serif={settings.serif} onChange={restyle} onClose={() => setSheet(null)} />
      )}
    </>
  );
}

function Window({ title, children }: { title: string; children: ReactNode }) {
  const inside = useFocusInside<View>(title);
  return (
    <View ref={inside} role="dialog" aria-modal aria-label={title} style={{ flex: 1 }}>
      {children}
    </View>
  );
}
