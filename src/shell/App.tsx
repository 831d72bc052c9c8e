import { lazy, Suspense, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { CallLayer } from '#/calls/CallLayer';
import { startAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { LayerHost, UnderLayers } from '#/core/Layer';
import { openPage } from '#/core/Lazily';
import { useKeyboardMeasure } from '#/core/layout';
import type { ScreenKey } from '#/core/places';
import { restoreRows } from '#/core/rows';
import { chosenTheme, Theme } from '#/core/theme';
import { VerifiedHost } from '#/core/Verified';
import { files } from '#/platform/files';
import { expectFirstLink } from '#/platform/links';
import { restoreOrientation } from '#/platform/orientation';
import { inTime } from '#/platform/waiting';
import '#/platform/dragging';
import '#/platform/fields';
import '#/platform/release';
import { introFinished } from '#/core/intro';
import { hideSplash, keepSplash } from '#/platform/splash';
import { setPhoneTheme } from '#/platform/statusBar';
import { AppUpdate } from '#/shell/AppUpdate';
import { CrashBoundary } from '#/shell/CrashBoundary';
import { GoogleFinish } from '#/shell/GoogleFinish';
import { Intro } from '#/shell/Intro';
import { NotifySetup } from '#/shell/NotifySetup';
import { Shell } from '#/shell/Shell';
import { SCREENS } from '#/shell/screens';
import { Welcome } from '#/shell/Welcome';

/** A store that never answers must not keep the app from starting. */
const PATIENCE = 3000;
const THEME = KEYS.theme;
const QUIET = KEYS.quietUpdate;
/** Milliseconds for the intro's first picture, before the screens keep the app busy. */
const HEAD_START = 60;

/** A page of all widgets, for a look at them: the browser's address ends in `#kit`. */
const showsKit = globalThis.location?.hash === '#kit';
const Gallery = lazy(() => import('#/core/Gallery').then((module) => ({ default: module.Gallery })));

/** The link of a meeting leads a browser to the meeting alone. */
const joins = new URLSearchParams(globalThis.location?.search).get('join');
const GuestPage = lazy(() => import('#/calls/MeetScreen').then((module) => ({ default: module.GuestPage })));

quietly(keepSplash);

/**
 * The screen to begin with at once, without an intro, when its record is fresh. No part of the app writes one: tests,
 * pictures and measurements do.
 */
function quietTab(text: string | null | undefined, now = Date.now()): ScreenKey | null {
  try {
    const { tab, at } = JSON.parse(text ?? '');
    return Object.hasOwn(SCREENS, tab) && now - at < 60_000 ? tab : null;
  } catch {
    return null;
  }
}

function AppMain() {
  const theme = chosenTheme.use();
  const measured = useKeyboardMeasure();
  const [ready, setReady] = useState(false);
  /** Nothing is drawn before it is known whether it plays. */
  const [intro, setIntro] = useState(false);
  const [start, setStart] = useState<ScreenKey | null>(null);

  /** They know the member and the next gathering from their first picture on, and find downloaded files at once. */
  const drawScreens = () => {
    const rows = startAccount().then(() => restoreRows(['events']));
    const all = Promise.allSettled([openPage(SCREENS.home.load), rows, files.ready()]);
    inTime(all, PATIENCE).then(() => setReady(true));
  };
  useEffect(() => {
    quietly(restoreOrientation);
    inTime(kv.many([THEME, QUIET]), PATIENCE).then((read) => {
      const stored = read ?? {};
      const tab = quietTab(stored[QUIET]);
      if (tab) {
        setStart(tab);
        introFinished();
        quietly(hideSplash);
      } else setIntro(true);
      if (stored[QUIET]) kv.remove(QUIET);
      if (stored[THEME] === 'dark') chosenTheme.set('dark');
      chosenTheme.subscribe((name) => kv.setText(THEME, name));
      if (tab) drawScreens();
    });
  }, []);

  useEffect(() => {
    if (ready) setPhoneTheme(theme);
  }, [ready, theme]);

  return (
    <Theme name={theme}>
      <View style={styles.root} {...measured}>
        {ready && showsKit && (
          <Suspense>
            <Gallery />
          </Suspense>
        )}
        {ready && !showsKit && (
          <UnderLayers>
            <Shell start={start} />
          </UnderLayers>
        )}
        <VerifiedHost />
        {ready && !intro && (
          <>
            <Welcome />
            <NotifySetup />
            <GoogleFinish />
          </>
        )}
        <CallLayer />
        {ready && <AppUpdate ready={!intro} />}
        {intro && (
          <Intro
            onReady={() => {
              quietly(hideSplash);
              setTimeout(drawScreens, HEAD_START);
            }}
            onDone={() => setIntro(false)}
          />
        )}
        <LayerHost />
      </View>
    </Theme>
  );
}

export function App() {
  useEffect(() => expectFirstLink, []);
  return (
    <CrashBoundary>
      <SafeAreaProvider>
        {joins ? (
          <Suspense>
            <GuestPage meeting={joins} />
          </Suspense>
        ) : (
          <AppMain />
        )}
      </SafeAreaProvider>
    </CrashBoundary>
  );
}

const styles = StyleSheet.create({ root: { flex: 1, backgroundColor: '#12021A' } });
