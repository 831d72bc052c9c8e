import { type ReactElement, type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  Text,
  View,
  type ViewToken,
} from 'react-native';
import { Heard } from '#/core/Heard';
import { themed } from '#/core/theme';
import { KeptPlace } from '#/platform/keptPlace';
import { dayLabel } from '#/social/message';
import { inSight } from '#/social/players/inSight';
import { EndButton } from '#/social/talk/EndButton';
import { useJumps } from '#/social/talk/useJumps';

/** On wide screens messages and field keep together in the middle. */
export const TALK_WIDTH = 900;

interface Listed {
  id: string;
  created_at: string;
  pending?: boolean;
}

interface Props<Row> {
  /** Newest first. */
  rows: Row[];
  /** Draws a message; `older` is the one above it. */
  draw(row: Row, older: Row | undefined): ReactNode;
  /** What `draw` depends on besides the rows: they are drawn again only when it or `rows` changes. */
  extra?: unknown;
  /** The oldest listed message comes near. */
  onOlder?(): void;
  /**
   * While the list shows only what a search has found, and there are older messages to search: how many it went
   * through. Then it can always be scrolled up, and brings older ones for as long as its top is in sight.
   */
  searched?: number | null;
  /** In place of the messages while none was found. */
  empty?: ReactNode;
  /** Above the oldest message. */
  beginning?: ReactElement;
  /** The newest message is in sight. */
  onNewest?(): void;
  /** Gets the way to bring a listed message to the middle. */
  view: { jump?(id: string): void };
}

/** A conversation: the newest message at the foot, each day under its name. Only what is near the screen is drawn. */
export function MessageList<Row extends Listed>(props: Props<Row>) {
  const { rows, draw, extra, onOlder, searched = null, empty, onNewest, view } = props;
  const styles = useStyles();
  const list = useRef<FlatList<Row>>(null);
  const now = useRef({ rows, draw });
  now.current = { rows, draw };
  const place = useRef(0);

  const jumps = useJumps(list, now);
  const end = () => {
    jumps.stop();
    list.current?.scrollToOffset({ offset: 0, animated: true });
  };
  view.jump = jumps.to;
  /** The newest message when the member scrolled away from it; null while the end is in sight. */
  const [left, setLeft] = useState<string | null>(null);

  // What the member has just written comes into sight.
  const written = rows[0]?.pending ? rows[0].id : null;
  useEffect(() => {
    if (written) end();
  }, [written]);

  // A busy room would grow for as long as it is open.
  const atEnd = left === null;
  useEffect(() => {
    if (atEnd) onNewest?.();
  }, [rows.length, atEnd]);

  const [atTop, setAtTop] = useState(false);
  useEffect(() => {
    if (atTop && searched !== null) onOlder?.();
  }, [atTop, searched]);

  useEffect(() => () => inSight.set(null), []);
  const onViewable = useCallback(
    ({ viewableItems }: { viewableItems: ViewToken<Row>[] }) =>
      inSight.set(new Set(viewableItems.map(({ item }) => item.id))),
    [],
  );

  const renderItem = useCallback(({ item, index }: { item: Row; index: number }) => {
    const older = now.current.rows[index + 1];
    const day = dayLabel(item.created_at);
    const isOfDay = (row?: Row) => row !== undefined && dayLabel(row.created_at) === day;
    // One box: the list turns the order of several around. Screen readers meet the newest message first: for them a day's
    // name stands there, or they would hear yesterday's messages under "Today".
    return (
      <View ref={jumps.drawn(item.id)}>
        {isOfDay(now.current.rows[index - 1]) ? null : (
          <View accessible role="heading" aria-label={day} style={sheet.unseen} />
        )}
        {isOfDay(older) ? null : (
          <Text aria-hidden style={styles.day}>
            {day}
          </Text>
        )}
        {now.current.draw(item, older)}
      </View>
    );
  }, []);

  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    place.current = contentOffset.y;
    setAtTop(contentOffset.y + layoutMeasurement.height > contentSize.height - 20);
    const away = contentOffset.y > 0.5 * layoutMeasurement.height;
    if (away !== (left !== null)) setLeft(away ? (rows[0]?.id ?? null) : null);
  };

  /** A browser scrolls the upside-down list the wrong way by keyboard. */
  const onKeyDown = (event: {
    key: string;
    currentTarget: { clientHeight: number };
    preventDefault(): void;
  }) => {
    const offset = place.current;
    const page = event.currentTarget.clientHeight * 0.9;
    const step = { ArrowUp: 60, ArrowDown: -60, PageUp: page, PageDown: -page, End: -offset }[event.key];
    if (step === undefined) return;
    event.preventDefault();
    jumps.stop();
    list.current?.scrollToOffset({ offset: Math.max(0, offset + step), animated: false });
  };

  return (
    <View tabIndex={-1} {...({ onKeyDown } as object)} style={sheet.list}>
      <FlatList
        ref={list}
        inverted
        data={rows}
        extraData={extra}
        keyExtractor={(row) => row.id}
        renderItem={renderItem}
        initialNumToRender={14}
        maxToRenderPerBatch={10}
        windowSize={9}
        removeClippedSubviews
        // What the member reads stays in place when a message arrives below it.
        maintainVisibleContentPosition={{ minIndexForVisible: 1, autoscrollToTopThreshold: 80 }}
        ListHeaderComponent={KeptPlace}
        ListEmptyComponent={<View style={sheet.empty}>{empty}</View>}
        ListFooterComponent={
          searched === null ? (
            props.beginning
          ) : (
            <Heard style={styles.older}>
              {atTop ? 'Searching older messages…' : 'Scroll up to search older messages'}
            </Heard>
          )
        }
        onEndReached={onOlder}
        onEndReachedThreshold={2}
        onScroll={onScroll}
        onViewableItemsChanged={onViewable}
        scrollEventThrottle={100}
        {...jumps.props}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={sheet.list}
        contentContainerStyle={[sheet.content, searched !== null && sheet.searched]}
      />
      {left === null ? null : (
        <EndButton
          fresh={Math.max(
            0,
            rows.findIndex((row) => row.id === left),
          )}
          onPress={end}
        />
      )}
    </View>
  );
}

const sheet = StyleSheet.create({
  list: { flex: 1 },
  // Right above the message: Android reads what lies higher first, and of two at one height the larger.
  unseen: { position: 'absolute', top: -1, width: 1, height: 1, pointerEvents: 'none' },
  content: {
    width: '100%',
    maxWidth: TALK_WIDTH,
    alignSelf: 'center',
    paddingHorizontal: 10,
    paddingVertical: 8,
  },
  empty: { paddingBottom: 60 },
  // Higher than the screen, so that there is always somewhere to scroll.
  searched: { minHeight: '115%' },
});

const useStyles = themed(({ colors }) => ({
  older: { padding: 16, color: colors.mute, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  day: {
    alignSelf: 'center',
    marginVertical: 10,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 999,
    overflow: 'hidden',
    backgroundColor: colors.card,
    color: colors.mute,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '700',
  },
}));
