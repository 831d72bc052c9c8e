import { LinearGradient } from 'expo-linear-gradient';
import { useContext, useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { isReaders } from '#/platform/focus';
import { parseSticker } from '#/social/bodies';
import { Bare, Content } from '#/social/bubble/Content';
import { tapped } from '#/social/bubble/doubleTap';
import { type Author, Face } from '#/social/bubble/Face';
import { NotSent } from '#/social/bubble/NotSent';
import { ReplyQuote, StoryQuote } from '#/social/bubble/Quotes';
import { type Reaction, Reactions } from '#/social/bubble/Reactions';
import { isWaiting, type MessageRow, showsMedia } from '#/social/message';
import { HOLD_MS, HoldContext } from '#/social/players/Tap';
import { SwipeReply } from '#/social/SwipeReply';
import { OWN } from '#/social/talkStyles';

/** A message of any conversation; each table has some of these columns. */
export interface BubbleRow extends MessageRow {
  forwarded?: boolean | null;
  pinned_at?: string | null;
  edited_at?: string | null;
  story_id?: string | null;
  story_preview?: string | null;
  story_thumb?: string | null;
}

export interface BubbleProps<Row extends BubbleRow> {
  m: Row;
  mine?: boolean;
  /** The author of another's message. */
  who?: Author | null;
  showName?: boolean;
  /** What the author of the quoted message is called now, where that is known. */
  quoted?: string;
  /** The partner has read it; absent where nobody keeps that. */
  read?: boolean;
  reactions?: Reaction[];
  selected?: boolean;
  /** Taps select messages now. */
  selecting?: boolean;
  onLongPress?(event: GestureResponderEvent): void;
  onOpenMedia?(row: Row): void;
  onPressPerson?(): void;
  onReact?(emoji: string): void;
  onDoubleTap?(): void;
  onPressReply?(): void;
  onSelect?(): void;
  onSwipeReply?(): void;
}

function Tag({
  icon,
  color,
  text,
  strong,
}: {
  icon: IconName;
  color: string;
  text: string;
  strong?: boolean;
}) {
  return (
    <View style={sheet.tag}>
      <Icon name={icon} size={12} color={color} />
      <Text style={[strong ? sheet.pinned : sheet.forwarded, { color }]}>{text}</Text>
    </View>
  );
}

/** One message. */
export function Bubble<Row extends BubbleRow>(props: BubbleProps<Row>) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { m, mine = false, who, showName, read, reactions, selected, selecting } = props;
  const lastTap = useRef(0);
  // Its id means nothing to the backend yet, so nothing can be hung on it.
  const waiting = isWaiting(m) || Boolean(m.failed);
  const media = showsMedia(m);
  const faceless = useContext(Bare);
  const bare = faceless && parseSticker(m.body) !== null;
  const onOwn = mine && !bare;
  const hold = waiting ? undefined : props.onLongPress;
  const select = () => {
    if (!waiting) props.onSelect?.();
  };

  const tap = (event: GestureResponderEvent) => {
    if (selecting) {
      select();
      return;
    }
    const { last, twice } = tapped(lastTap.current, Date.now());
    lastTap.current = last;
    if ((twice || isReaders(event)) && !waiting) props.onDoubleTap?.();
  };

  const row = (
    <View style={[sheet.row, mine && sheet.ownRow, selected && sheet.selected]}>
      {!mine && who && !faceless ? <Face who={who} onPress={props.onPressPerson} /> : null}
      <View style={[sheet.column, mine && sheet.ownColumn]}>
        <Press
          // No button of its own: it holds buttons.
          role="group"
          onPress={tap}
          onLongPress={hold}
          delayLongPress={HOLD_MS}
          accessibilityHint="Double-tap to say Amen. Press and hold for more"
          style={[
            styles.bubble,
            bare ? sheet.bare : mine ? sheet.own : styles.other,
            media && sheet.media,
            reactions?.length ? sheet.reacted : null,
            m.pinned_at ? sheet.pinnedEdge : null,
          ]}
          held={sheet.held}
        >
          {onOwn ? (
            <LinearGradient colors={OWN} start={[0, 0]} end={[1, 1]} style={[sheet.fill, sheet.own]} />
          ) : null}
          <HoldContext.Provider value={hold}>
            <View style={media && sheet.inset}>
              {!mine && showName && who ? (
                <View style={sheet.nameLine}>
                  <View style={sheet.whose}>
                    <VerifiedName
                      name={who.name}
                      verified={who.verified}
                      size={15}
                      gap={4}
                      numberOfLines={1}
                      onPress={props.onPressPerson}
                      style={styles.name}
                    />
                  </View>
                  {who.online ? (
                    <Text style={[sheet.online, { color: '#1E9A55' }]}>● online</Text>
                  ) : who.seen ? (
                    // Before every message, it would be all that one hears.
                    <Text aria-hidden numberOfLines={1} style={[sheet.seen, { color: colors.mute }]}>
                      {who.seen}
                    </Text>
                  ) : null}
                </View>
              ) : null}
              {m.forwarded ? (
                <Tag
                  text="Forwarded"
                  icon="arrow-redo"
                  color={mine ? 'rgba(255,255,255,0.7)' : colors.mute}
                />
              ) : null}
              {m.pinned_at ? <Tag text="Pinned" icon="pin" color={GOLD} strong /> : null}
            </View>
            {m.story_id || m.story_preview ? (
              <StoryQuote thumb={m.story_thumb} text={m.story_preview} mine={mine} />
            ) : null}
            {m.reply_name ? (
              <ReplyQuote
                name={props.quoted || m.reply_name}
                text={m.reply_preview}
                mine={onOwn}
                onPress={props.onPressReply}
              />
            ) : null}
            <Content
              m={m}
              mine={onOwn}
              read={read}
              onOpen={selecting ? select : (each) => props.onOpenMedia?.(each)}
            />
          </HoldContext.Provider>
        </Press>
        {reactions?.length ? <Reactions reactions={reactions} mine={mine} onReact={props.onReact} /> : null}
        {m.failed ? <NotSent id={m.id} reason={m.failed} /> : null}
      </View>
    </View>
  );
  if (!props.onSwipeReply) return row;
  return (
    <SwipeReply onReply={props.onSwipeReply} disabled={selecting || waiting}>
      {row}
    </SwipeReply>
  );
}

const EDGE = 10;

const sheet = StyleSheet.create({
  // The tint of a selected row reaches over the list's own margin to both edges of the screen.
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 8,
    marginHorizontal: -EDGE,
    paddingHorizontal: EDGE,
    paddingTop: 8,
    paddingBottom: 1,
  },
  ownRow: { justifyContent: 'flex-end' },
  selected: { backgroundColor: 'rgba(249,178,51,0.18)' },
  column: { maxWidth: '80%', alignItems: 'flex-start' },
  ownColumn: { alignItems: 'flex-end' },
  own: { borderRadius: 20, borderBottomRightRadius: 6 },
  fill: StyleSheet.absoluteFill,
  bare: { paddingHorizontal: 0 },
  media: { paddingHorizontal: 3, paddingTop: 3 },
  // The reactions lie over the lower edge, not over the time.
  reacted: { paddingBottom: 11 },
  inset: { paddingHorizontal: 8 },
  pinnedEdge: { borderWidth: 1.5, borderColor: GOLD },
  held: { transform: [{ scale: 0.985 }] },
  // Beside a long name, the time would be cut: it goes below.
  nameLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 7, marginBottom: 1 },
  whose: { flexShrink: 1, minWidth: 0 },
  online: { flexShrink: 0, fontSize: 11.5, lineHeight: 16, fontWeight: '600' },
  seen: { flexShrink: 1, fontSize: 11.5, lineHeight: 16, fontWeight: '600' },
  tag: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  forwarded: { fontSize: 12, lineHeight: 17, fontStyle: 'italic' },
  pinned: { fontSize: 10.5, lineHeight: 16, fontWeight: '800', letterSpacing: 0.6 },
});

const useStyles = themed(({ colors, soft, dark }) => ({
  bubble: {
    maxWidth: '100%',
    gap: 4,
    paddingHorizontal: 12,
    paddingTop: 8,
    paddingBottom: 6,
    // In a browser, marking text would take the swipe and the hold away.
    userSelect: 'none',
  },
  other: {
    borderRadius: 20,
    borderBottomLeftRadius: 6,
    backgroundColor: colors.bg,
    ...soft.up(2),
    // On the dark backdrop the shadow alone doesn't show where a bubble ends.
    ...(dark && { borderWidth: 1, borderColor: colors.line }),
  },
  name: { color: colors.link, fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
}));
