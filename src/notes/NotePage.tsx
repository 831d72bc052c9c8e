import caveat from '@expo-google-fonts/caveat/500Medium/Caveat_500Medium.ttf';
import caveatBold from '@expo-google-fonts/caveat/700Bold/Caveat_700Bold.ttf';
import typewriter from '@expo-google-fonts/special-elite/400Regular/SpecialElite_400Regular.ttf';
import { type Ref, useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { quietly } from '#/core/async';
import { b64FromBytes } from '#/core/bytes';
import { Button, useUi } from '#/core/kit';
import { shared } from '#/core/shared';
import { themed, useTheme } from '#/core/theme';
import page from '#/notes/page/built/editor.html';
import type { PageCalls, PageMessage, PageOptions } from '#/notes/page/protocol';
import { editorHtml } from '#/notes/pageOptions';
import { readShipped, readShippedBytes } from '#/platform/shipped';
import { type PageHandle, WebPage } from '#/platform/WebPage';

const FACES = {
  hand: { 500: caveat, 700: caveatBold },
  type: { 400: typewriter },
};

const reading = new Map<string, Promise<string>>();
const readPage = () => shared(reading, 'page', () => readShipped(page));
const readFace = (asset: number) =>
  shared(reading, `face ${asset}`, async () => b64FromBytes(await readShippedBytes(asset)));

export interface NotePageHandle {
  call<Name extends keyof PageCalls>(name: Name, ...values: PageCalls[Name]): void;
}

interface Props {
  /** Makes the page; asked once for each `version`. */
  options(): PageOptions;
  /** A new page replaces the old one when it changes. */
  version: string;
  onMessage(message: PageMessage): void;
  ref: Ref<NotePageHandle>;
}

/** The note's text in the editor's own page. */
export function NotePage({ options, version, onMessage, ref }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const view = useRef<PageHandle>(null);
  const [shell, setShell] = useState<string | null>(null);
  const [failed, setFailed] = useState(false);
  /** Pages that a phone without memory has ended; each gets a successor with all that the last one told. */
  const [ended, setEnded] = useState(0);

  useEffect(() => {
    if (shell || failed) return;
    readPage().then(setShell, () => setFailed(true));
  }, [shell, failed]);
  const html = useMemo(() => shell && editorHtml(shell, options()), [shell, version, ended]);

  const call: NotePageHandle['call'] = (name, ...values) => view.current?.call(`ed.${name}`, ...values);
  useImperativeHandle(ref, () => ({ call }));

  const hear = (value: unknown) => {
    const message = value as PageMessage | null;
    if (typeof message !== 'object' || !message?.type) return;
    if (message.type === 'face') {
      const files = Object.entries(FACES[message.font] ?? {});
      quietly(async () => {
        const read = await Promise.all(files.map(async ([weight, asset]) => [weight, await readFace(asset)]));
        call('setFace', message.font, Object.fromEntries(read));
      });
    } else onMessage(message);
  };

  if (html) {
    return (
      <WebPage
        key={`${version} ${ended}`}
        ref={view}
        html={html}
        keyboard
        onMessage={hear}
        onGone={() => setEnded((now) => now + 1)}
      />
    );
  }
  return (
    <View style={styles.wait}>
      {failed ? (
        <>
          <Text style={ui.emptyText}>The editor could not open.</Text>
          <Button title="Try again" onPress={() => setFailed(false)} style={styles.again} />
        </>
      ) : (
        <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
      )}
    </View>
  );
}

const useStyles = themed(() => ({
  wait: { flex: 1, alignItems: 'center', gap: 12, paddingTop: 40 },
  again: { alignSelf: 'center' },
}));
