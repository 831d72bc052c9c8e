import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { rowTime } from '#/chat/rowTime';
import { Icon } from '#/core/Icon';
import { Count, Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';

const HERE = '#1E9A55';

interface Props {
  picture: ReactNode;
  name: string;
  verified?: boolean;
  starred?: boolean;
  at: string;
  /** The newest message in one line. */
  line: string;
  /** Whether the partner has read it, when it is the member's own. */
  read?: boolean;
  unread: number;
  /** Who is here, or how many belong to it. */
  below?: string;
  online?: boolean;
  hint?: string;
  onPress(): void;
  onLongPress?(): void;
}

/** A conversation or a group in the inbox. */
export function EntryRow(props: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { name, unread, line, read, below, online } = props;
  const signs = read === undefined ? null : read ? 'Seen' : 'Sent';
  return (
    <View style={styles.row}>
      {props.picture}
      <Press
        aria-label={`${name}${unread ? `, ${unread} unread` : ''}. ${signs ? `${signs}. ` : ''}${line}`}
        accessibilityHint={props.hint}
        onPress={props.onPress}
        onLongPress={props.onLongPress}
        delayLongPress={380}
        style={styles.words}
        held={styles.held}
      >
        <View style={styles.line}>
          <View style={styles.name}>
            <VerifiedName
              inRow
              name={name}
              verified={props.verified}
              numberOfLines={1}
              style={[styles.title, unread > 0 && styles.strong]}
            />
            {props.starred ? <Icon name="star" size={13} color={colors.gold} /> : null}
          </View>
          <Text style={[styles.time, unread > 0 && styles.fresh]}>{rowTime(props.at)}</Text>
        </View>
        <View style={styles.line}>
          {signs ? (
            <Icon
              name={read ? 'checkmark-done' : 'checkmark'}
              size={16}
              color={read ? colors.gold : colors.mute}
            />
          ) : null}
          <Text numberOfLines={1} style={[styles.last, unread > 0 && styles.unread]}>
            {line}
          </Text>
          <Count of={unread} />
        </View>
        {below ? (
          <Text numberOfLines={1} style={[styles.below, online && styles.here]}>
            {below}
          </Text>
        ) : null}
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 16 },
  words: {
    flex: 1,
    minWidth: 0,
    minHeight: 76,
    justifyContent: 'center',
    paddingRight: 16,
    paddingVertical: 8,
  },
  held: { opacity: 0.6 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 5 },
  title: { color: colors.ink, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  strong: { fontWeight: '900' },
  time: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  fresh: { color: colors.goldText, fontWeight: '800' },
  last: { flex: 1, color: colors.mute, fontSize: 14.5, lineHeight: 20 },
  unread: { color: colors.ink, fontWeight: '600' },
  below: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  here: { color: HERE, fontWeight: '700' },
}));
