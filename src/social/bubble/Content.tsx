import { StyleSheet, View } from 'react-native';
import { ScriptureText } from '#/core/ScriptureText';
import { colors } from '#/core/theme';
import { locationOf, parseSticker } from '#/social/bodies';
import { LocationCard } from '#/social/location/LocationCard';
import type { MessageRow } from '#/social/message';
import { CallLine } from '#/social/players/CallLine';
import { isCallLog } from '#/social/players/calls';
import { FileCard } from '#/social/players/FileCard';
import { MediaBox } from '#/social/players/MediaBox';
import { Sound } from '#/social/players/Sound';
import { Sticker } from '#/social/Sticker';

interface Props<Row> {
  m: Row;
  mine?: boolean;
  onOpen(row: Row): void;
}

/** What a message says, whatever its kind. Stickers, places and calls travel as text. */
export function Content<Row extends MessageRow>({ m, mine, onOpen }: Props<Row>) {
  switch (m.kind) {
    case 'voice':
    case 'audio':
      return <Sound m={m} mine={mine} />;
    case 'file':
      return <FileCard m={m} mine={mine} />;
    case 'image':
    case 'video':
      return <MediaBox m={m} onOpen={onOpen} />;
  }
  const sticker = parseSticker(m.body);
  if (sticker)
    return (
      <View style={styles.sticker}>
        <Sticker id={sticker} size={120} />
      </View>
    );
  const place = locationOf(m);
  if (place) return <LocationCard loc={place} mine={mine} />;
  if (isCallLog(m.body)) return <CallLine m={m} mine={mine} />;
  return (
    <ScriptureText
      style={[styles.text, { color: mine ? '#FFFFFF' : colors.ink }]}
      linkStyle={mine && styles.ownLink}
    >
      {m.body ?? ''}
    </ScriptureText>
  );
}

const styles = StyleSheet.create({
  sticker: { paddingVertical: 4 },
  text: { fontSize: 16, lineHeight: 22, overflowWrap: 'anywhere' } as object,
  ownLink: { color: '#FFD27A', textDecorationLine: 'underline', fontWeight: '800' },
});
