import { type ReactNode, useMemo } from 'react';
import { Text, View } from 'react-native';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { IconButton, Press, useUi } from '#/core/kit';
import { SearchBox } from '#/core/SearchBox';
import { GOLD, themed } from '#/core/theme';
import { wordsOf } from '#/social/message';
import type { TalkRow } from '#/social/talk/room';
import { pinnedRows, shownRows } from '#/social/talk/shown';
import { useTalk } from '#/social/talk/talk';

interface PinnedProps {
  /** The last pinned first. */
  pinned: TalkRow[];
  /** In one line. */
  short?: boolean;
  onOpen(): void;
  right: ReactNode;
}

/** The message that stands at the top. */
export function PinnedBar({ pinned, short, onOpen, right }: PinnedProps) {
  const styles = useStyles();
  const top = pinned[0];
  if (!top) return null;
  return (
    <View style={[styles.bar, styles.pinned]}>
      <Press onPress={onOpen} style={styles.pin} held={styles.held}>
        <Icon name="pin" size={18} color={GOLD} />
        {short ? (
          <Text numberOfLines={1} style={[styles.words, styles.text]}>
            <Text style={styles.strong}>{'Pinned: '}</Text>
            {wordsOf(top)}
          </Text>
        ) : (
          <View style={styles.words}>
            <Text style={styles.label}>{`PINNED${pinned.length > 1 ? ` · ${pinned.length}` : ''}`}</Text>
            <Text numberOfLines={1} style={styles.text}>
              {wordsOf(top)}
            </Text>
          </View>
        )}
      </Press>
      {right}
    </View>
  );
}

function FindBar({ label }: { label: string }) {
  const styles = useStyles();
  const ui = useUi();
  const talk = useTalk();
  const { rows, since, search } = talk.state.use();
  const close = () => talk.search(null);
  return (
    <View style={[styles.bar, styles.finding]}>
      <SearchBox
        label={label}
        autoFocus
        value={search ?? ''}
        onChangeText={talk.search}
        end={false}
        style={styles.find}
      />
      {search ? <Heard style={ui.mute}>{`${shownRows(rows, { since, search }).length} found`}</Heard> : null}
      <IconButton icon="close" label="Close the search" onPress={close} bare />
    </View>
  );
}

interface TopProps {
  /** Of the search. */
  label: string;
  onUnpin?(row: TalkRow): void;
}

/** The search while it is open, else the pinned message. */
export function TopBar({ label, onUnpin }: TopProps) {
  const talk = useTalk();
  const { rows, search } = talk.state.use();
  const pinned = useMemo(() => pinnedRows(rows), [rows]);
  const top = pinned[0];
  if (search !== null) return <FindBar label={label} />;
  if (!top || !onUnpin) return null;
  // A button for each: a double tap on one must not take the next away, too.
  const close = <IconButton key={top.id} icon="close" label="Unpin" onPress={() => onUnpin(top)} bare />;
  return <PinnedBar pinned={pinned} onOpen={() => talk.jump(top.id)} right={close} />;
}

const useStyles = themed(({ colors }) => ({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 54,
    paddingLeft: 14,
    paddingRight: 4,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  pinned: { borderLeftWidth: 3, borderLeftColor: GOLD },
  pin: { flex: 1, minWidth: 0, minHeight: 50, flexDirection: 'row', alignItems: 'center', gap: 10 },
  held: { opacity: 0.7 },
  words: { flex: 1, minWidth: 0 },
  label: { color: colors.mute, fontSize: 11, lineHeight: 15, fontWeight: '800', letterSpacing: 0.8 },
  text: { color: colors.ink, fontSize: 14, lineHeight: 19 },
  strong: { fontWeight: '800' },
  // The ring round the field that has the keyboard.
  finding: { paddingVertical: 6 },
  find: { flex: 1, minWidth: 0 },
}));
