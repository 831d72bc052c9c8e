import { createElement, memo, useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { OFFLINE } from '#/core/errors';
import { Button, useUi } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import type { ScreenKey } from '#/core/places';
import { themed, useTheme } from '#/core/theme';
import { loadScreen, screenNow } from '#/shell/screens';

interface Props {
  name: ScreenKey;
  props: Record<string, unknown>;
}

const same = (a: Record<string, unknown>, b: Record<string, unknown>) =>
  Object.keys(a).length === Object.keys(b).length && Object.keys(a).every((key) => Object.is(a[key], b[key]));

/** One screen of the table, drawn again only when one of its props changes: a move between tabs must not draw the hidden ones. */
export const Screen = memo(
  ({ name, props }: Props) => {
    const styles = useStyles();
    const ui = useUi();
    const { colors } = useTheme();

    const [found, setFound] = useState(() => screenNow(name));
    const [failed, setFailed] = useState(false);
    const active = useIsActive();
    // A tab that stays mounted tries again by itself on the next visit.
    useEffect(() => {
      if (active) setFailed(false);
    }, [active]);
    useEffect(() => {
      if (found || failed) return;
      let here = true;
      loadScreen(name).then(
        (screen) => here && setFound(() => screen),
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
  },
  (before, after) => before.name === after.name && same(before.props, after.props),
);

const useStyles = themed(() => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32, gap: 16 },
  again: { alignSelf: 'center' },
}));
