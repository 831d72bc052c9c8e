import { memo, useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ScriptureText } from '#/core/ScriptureText';
import { useTheme } from '#/core/theme';
import { textLink } from '#/platform/focus';
import { openUrl } from '#/platform/links';
import { TimeLine, type TimeProps, useTimeLength } from '#/social/bubble/TimeLine';
import { addressOf, isFewEmojis, isLeftward, webParts } from '#/social/bubble/textParts';
import { HoldContext } from '#/social/players/Tap';

/** What was typed, with its Bible references and web addresses to tap, and the time where the last line ends. */
export const Words = memo(function Words(props: TimeProps) {
  const { colors } = useTheme();
  const { m, mine } = props;
  const hold = useContext(HoldContext);
  const text = m.body ?? '';
  const length = useTimeLength(props);
  if (isFewEmojis(text))
    return (
      <>
        <Text style={styles.emojis}>{text}</Text>
        <TimeLine {...props} />
      </>
    );
  const apart = isLeftward(text);
  const link = [styles.link, { color: mine ? OWN_LINK : colors.link }];
  return (
    <View>
      <Text style={[styles.text, { color: mine ? '#FFFFFF' : colors.ink }]}>
        {webParts(text).map((part, at) =>
          at % 2 ? (
            <Text key={at} {...textLink(() => void openUrl(addressOf(part)))} onLongPress={hold} style={link}>
              {part}
            </Text>
          ) : (
            <ScriptureText key={at} linkStyle={mine && styles.ownReference} onLongPress={hold}>
              {part}
            </ScriptureText>
          ),
        )}
        {/* Blanks that don't break keep the time's place. A letter is about as wide as two of them. */}
        {apart ? null : <Text style={styles.room}>{` ${'\u00A0'.repeat(2 * length)}`}</Text>}
      </Text>
      <View style={!apart && styles.time}>
        <TimeLine {...props} />
      </View>
    </View>
  );
});

const OWN_LINK = '#FFD27A';

const styles = StyleSheet.create({
  text: { fontSize: 16, lineHeight: 22, overflowWrap: 'anywhere' } as object,
  emojis: { fontSize: 38, lineHeight: 48 },
  link: { textDecorationLine: 'underline' },
  ownReference: { color: OWN_LINK, fontWeight: '800' },
  room: { fontSize: 11 },
  time: { position: 'absolute', right: 0, bottom: -2 },
});
