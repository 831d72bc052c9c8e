import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { callParts } from '#/social/players/calls';
import { useTalkStyles, useTone } from '#/social/talkStyles';

interface Props {
  m: { body?: string | null };
  mine?: boolean;
}

/** A call that was made in this conversation. */
export function CallLine({ m, mine }: Props) {
  const kit = useTalkStyles();
  const { title, second, icon, turn, color, circle } = callParts(m.body ?? '', mine);
  const tone = useTone(mine);
  return (
    <View style={[kit.row, styles.line]}>
      <View style={[styles.mark, { backgroundColor: circle }]}>
        <Icon name={icon} size={19} color={color} style={{ transform: [{ rotate: `${turn}deg` }] }} />
      </View>
      <View style={styles.words}>
        <Text style={[kit.title, { color: tone.ink }]}>{title}</Text>
        <Text style={[kit.line, { color: tone.mute }]}>{second}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minWidth: 200 },
  mark: { width: 38, height: 38, borderRadius: 19, alignItems: 'center', justifyContent: 'center' },
  words: { flexShrink: 1 },
});
