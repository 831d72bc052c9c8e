import { type ReactElement, type ReactNode, type Ref, useState } from 'react';
import { FlatList, type FlatListProps, RefreshControl, ScrollView, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { useUi } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { areaChanged } from '#/shepherds/data';

function usePull() {
  const [pulled, setPulled] = useState(false);
  const refresh = () => {
    setPulled(true);
    areaChanged();
    setTimeout(() => setPulled(false), 700);
  };
  return <RefreshControl refreshing={pulled} onRefresh={refresh} colors={[GOLD]} tintColor={GOLD} />;
}

function Foot() {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <View style={styles.foot}>
      <Icon name="lock-closed" size={14} color={colors.mute} />
      <Text style={[ui.mute, styles.words]}>
        Private to church leadership. Each leader sees only the ministries they serve or oversee.
      </Text>
    </View>
  );
}

/** The page of a tab: it scrolls, and reads everything again when it is pulled down. */
export function TabPage({ children }: { children?: ReactNode }) {
  const ui = useUi();
  return (
    <ScrollView
      refreshControl={usePull()}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={ui.page}
    >
      {children}
      <Foot />
    </ScrollView>
  );
}

interface ListProps<Item> extends Pick<FlatListProps<Item>, 'keyExtractor' | 'renderItem' | 'extraData'> {
  data: readonly Item[];
  /** Stands above the rows and scrolls with them. */
  head?: ReactNode;
  /** In place of the rows when there is none. */
  empty?: ReactElement | null;
  /** Stands under the rows. */
  end?: ReactNode;
  ref?: Ref<FlatList<Item>>;
}

/** The same for a page with a long list. */
export function TabList<Item>({ head, empty, end, data, ...list }: ListProps<Item>) {
  const ui = useUi();
  const styles = useStyles();
  return (
    <FlatList
      {...list}
      data={data}
      refreshControl={usePull()}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={ui.page}
      ListHeaderComponent={<View style={styles.head}>{head}</View>}
      ListEmptyComponent={empty}
      ListFooterComponent={
        <>
          {end}
          <Foot />
        </>
      }
      initialNumToRender={12}
    />
  );
}

const useStyles = themed(() => ({
  head: { gap: 12 },
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 14,
  },
  words: { flexShrink: 1 },
}));
