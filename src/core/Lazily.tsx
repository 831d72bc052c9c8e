import { type ComponentType, createElement, useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { OFFLINE } from '#/core/errors';
import { Button, useUi } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import { shared } from '#/core/shared';
import { themed, useTheme } from '#/core/theme';

// biome-ignore lint/suspicious/noExplicitAny: a table of pages holds pages of many forms.
type AnyPage = ComponentType<any>;
/** Loads the module of a page. Stands once in a table: the same function means the same page. */
export type Loader = () => Promise<AnyPage>;

const loading = new Map<Loader, Promise<AnyPage>>();
const loaded = new Map<Loader, AnyPage>();

/** Fetches a page's module; done early, the page stands at once. */
export const openPage = (load: Loader): Promise<AnyPage> =>
  shared(loading, load, async () => {
    const page = await load();
    loaded.set(load, page);
    return page;
  });

/** Draws a page whose module loads when it is first shown. A browser without network can fail here. */
export function Lazily({ load, props }: { load: Loader; props: object }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [found, setFound] = useState(() => loaded.get(load) ?? null);
  const [failed, setFailed] = useState(false);
  const active = useIsActive();
  // What stays mounted tries again by itself on the next visit.
  useEffect(() => {
    if (active) setFailed(false);
  }, [active]);
  useEffect(() => {
    if (found || failed) return;
    let here = true;
    openPage(load).then(
      (page) => here && setFound(() => page),
      () => here && setFailed(true),
    );
    return () => {
      here = false;
    };
  }, [found, failed]);

  if (found) return createElement(found, props);
  return (
    <View style={styles.page}>
      {failed ? (
        <>
          <Text style={ui.emptyText}>{OFFLINE}</Text>
          <Button title="Try again" onPress={() => setFailed(false)} style={styles.again} />
        </>
      ) : (
        <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
      )}
    </View>
  );
}

const useStyles = themed(() => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32, gap: 16 },
  again: { alignSelf: 'center' },
}));
