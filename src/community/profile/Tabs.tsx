import { useEffect, useRef, useState } from 'react';
import { Animated, View } from 'react-native';
import { SORTS, type Sort, TABS, type TabKey } from '#/community/profile/page';
import { Chips } from '#/core/Choice';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { themed, useTheme } from '#/core/theme';

interface Props {
  own: boolean;
  tab: TabKey;
  sort: Sort;
  onTab(tab: TabKey): void;
  onSort(sort: Sort): void;
}

/** What of a member's posts is shown, and in which order. */
export function Tabs({ own, tab, sort, onTab, onSort }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const tabs = TABS.filter((one) => own || !one.own);
  const [width, setWidth] = useState(0);
  const [sorting, setSorting] = useState(false);
  const each = width / tabs.length;
  const at = tabs.findIndex(({ key }) => key === tab);
  const place = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    const slide = Animated.spring(place, { toValue: at * each, friction: 9, useNativeDriver: NATIVE });
    slide.start();
    return () => slide.stop();
  }, [at, each]);
  return (
    <>
      <View
        role="tablist"
        onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}
        style={styles.bar}
      >
        {tabs.map(({ key, label, icon, own: locked }) => {
          const on = key === tab;
          const color = on ? colors.primary : colors.mute;
          return (
            <Press
              key={key}
              role="tab"
              aria-selected={on}
              aria-label={label}
              onPress={() => {
                setSorting(key === 'all' && on && !sorting);
                onTab(key);
              }}
              style={styles.tab}
            >
              <Icon name={icon[on ? 0 : 1]} size={22} color={color} />
              {key === 'all' && <Icon name={sorting ? 'caret-up' : 'caret-down'} size={11} color={color} />}
              {locked && (
                <View style={styles.lock}>
                  <Icon name="lock-closed" size={9} color={colors.mute} />
                </View>
              )}
            </Press>
          );
        })}
        {width > 0 && (
          <Animated.View
            style={[styles.line, { left: each / 4, width: each / 2, transform: [{ translateX: place }] }]}
          />
        )}
      </View>
      {sorting && (
        <View style={styles.sorts}>
          <Chips
            items={SORTS}
            value={sort}
            label="Order"
            onPick={(key) => {
              if (key) onSort(key);
              setSorting(false);
            }}
          />
        </View>
      )}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: { flexDirection: 'row', borderBottomWidth: 1, borderBottomColor: colors.line },
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 3,
    minHeight: 48,
  },
  lock: { position: 'absolute', top: 9, right: '22%' },
  line: { position: 'absolute', bottom: 0, height: 3, borderRadius: 2, backgroundColor: colors.gold },
  sorts: { padding: 12 },
}));
