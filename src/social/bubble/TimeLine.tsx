import { createContext, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { clock } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { GOLD, RED, useTheme } from '#/core/theme';
import { isWaiting, type MessageRow } from '#/social/message';

interface Mark {
  icon: IconName;
  color: string;
  label: string;
}

/** How far a message has come, or null when nothing is to be said about it. */
export function markOf(m: MessageRow, mute: string, mine?: boolean, read?: boolean): Mark | null {
  const soft = mine ? OWN : mute;
  if (m.failed) return { icon: 'alert-circle', color: mine ? '#FF9A8F' : RED, label: 'Not sent' };
  if (isWaiting(m))
    return { icon: 'time-outline', color: soft, label: 'Waiting for internet, it will send by itself' };
  if (!mine || read === undefined) return null;
  return read
    ? { icon: 'checkmark-done', color: GOLD, label: 'Read' }
    : { icon: 'checkmark', color: 'rgba(255,255,255,0.75)', label: 'Sent' };
}

export interface TimeProps {
  m: MessageRow & { edited_at?: string | null };
  mine?: boolean;
  read?: boolean;
}

/** How a conversation tells in words when a message was written, and that it was read. */
export const TimeWords = createContext<((m: MessageRow, read?: boolean) => string) | null>(null);

function useTime({ m, mine, read }: TimeProps): { text: string; mark: Mark | null } {
  const { colors } = useTheme();
  const words = useContext(TimeWords);
  return {
    text: words ? words(m, read) : clock(m.created_at),
    mark: markOf(m, colors.mute, mine, words ? undefined : read),
  };
}

/** About how many letters the line takes, its signs counted in. */
export function useTimeLength(props: TimeProps): number {
  const { text, mark } = useTime(props);
  return text.length + (props.m.edited_at ? 7 : 0) + (mark ? 4 : 0) + 1;
}

/** When a message was written, and how far it has come. */
export function TimeLine(props: TimeProps) {
  const { m, mine } = props;
  const { colors } = useTheme();
  const { text, mark } = useTime(props);
  const color = mine ? OWN : colors.mute;
  return (
    <View style={styles.line}>
      {m.edited_at ? <Text style={[styles.text, styles.edited, { color }]}>Edited</Text> : null}
      <Text style={[styles.text, { color }]}>{text}</Text>
      {mark ? (
        <View role="img" aria-label={mark.label}>
          <Icon name={mark.icon} size={15} color={mark.color} />
        </View>
      ) : null}
    </View>
  );
}

const OWN = 'rgba(255,240,210,0.8)';

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-end', gap: 4 },
  text: { fontSize: 11, lineHeight: 15, fontWeight: '600' },
  edited: { fontStyle: 'italic' },
});
