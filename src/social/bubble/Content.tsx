import { createContext, type ReactNode, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { locationOf, parseSticker } from '#/social/bodies';
import { TimeLine, type TimeProps } from '#/social/bubble/TimeLine';
import { Words } from '#/social/bubble/Words';
import { LocationCard } from '#/social/location/LocationCard';
import { type MessageRow, showsMedia } from '#/social/message';
import { CallLine } from '#/social/players/CallLine';
import { isCallLog } from '#/social/players/calls';
import { FileCard } from '#/social/players/FileCard';
import { MediaBox } from '#/social/players/MediaBox';
import { Sound } from '#/social/players/Sound';
import { Sticker } from '#/social/Sticker';

interface Props<Row extends MessageRow> extends TimeProps {
  m: Row;
  onOpen(row: Row): void;
}

/** What a conversation draws in its own way; null leaves a message to the rest. */
export const OwnContent = createContext<((m: MessageRow) => ReactNode) | null>(null);

/** True where messages stand without their authors’ faces, and stickers without a bubble. */
export const Bare = createContext(false);

/** Everything but typed words; stickers, places and calls travel as text. Null for words. */
function thingOf<Row extends MessageRow>({ m, mine, onOpen }: Props<Row>) {
  switch (m.kind) {
    case 'voice':
    case 'audio':
      return <Sound m={m} mine={mine} />;
    case 'file':
      return <FileCard m={m} mine={mine} />;
  }
  if (showsMedia(m)) return <MediaBox m={m} onOpen={onOpen} />;
  const sticker = parseSticker(m.body);
  if (sticker)
    return (
      <View style={styles.sticker}>
        <Sticker id={sticker} size={120} />
      </View>
    );
  const place = locationOf(m);
  if (place) return <LocationCard loc={place} mine={mine} />;
  return isCallLog(m.body) ? <CallLine m={m} mine={mine} /> : null;
}

/** What a message says, whatever its kind, and when. */
export function Content<Row extends MessageRow>(props: Props<Row>) {
  const { m, mine, read } = props;
  const own = useContext(OwnContent)?.(m);
  const thing = own ?? thingOf(props);
  if (!thing) return <Words m={m} mine={mine} read={read} />;
  return (
    <>
      {thing}
      <View style={showsMedia(m) && styles.inset}>
        <TimeLine m={m} mine={mine} read={read} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  sticker: { paddingVertical: 4 },
  inset: { paddingHorizontal: 8 },
});
