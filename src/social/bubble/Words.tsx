import { memo, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ScriptureText } from '#/core/ScriptureText';
import { useTheme } from '#/core/theme';
import { TimeLine, type TimeProps, useTimeLength } from '#/social/bubble/TimeLine';
import { HoldContext } from '#/social/players/Tap';

/** A text that runs from right to left: its last line ends where other texts have room for the time. */
const isLeftward = (text: string): boolean => /^\P{L}*[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC]/u.test(text);

/** What was typed, with its Bible references to tap, and the time where the last line ends. */
export const Words = memo(function Words(props: TimeProps) {
  const { colors } = useTheme();
  const { m, mine } = props;
  const hold = useContext(HoldContext);
  const text = m.body ?? '';
  const length = useTimeLength(props);
  const apart = isLeftward(text);
  return (
    <View>
      <Text style={[styles.text, { color: mine ? '#FFFFFF' : colors.ink }]}>
        <ScriptureText linkStyle={mine && styles.ownReference} onLongPress={hold}>
          {text}
        </ScriptureText>
        {/* Blanks that don't break keep the time's place. A letter is about as wide as two of them. */}
        {apart ? null : <Text style={styles.room}>{` ${'\u00A0'.repeat(2 * length)}`}</Text>}
      </Text>
      <View style={!apart && styles.time}>
        <TimeLine {...props} />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  text: { fontSize: 16, lineHeight: 22, overflowWrap: 'anywhere' } as object,
  ownReference: { color: '#FFD27A', fontWeight: '800' },
  room: { fontSize: 11 },
  time: { position: 'absolute', right: 0, bottom: -2 },
});
