import { type ComponentProps, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Picture } from '#/core/Picture';
import { publicUrl } from '#/core/uploads';
import type { MessageRow } from '#/social/message';
import { useAway } from '#/social/players/inSight';
import { Tap } from '#/social/players/Tap';
import { VideoThumb } from '#/social/players/VideoThumb';

/** The box of a picture: neither a thin strip nor a tower, whatever was sent. */
export function boxOf(
  { media_w, media_h }: Pick<MessageRow, 'media_w' | 'media_h'>,
  window: number,
): { width: number; height: number } {
  const width = Math.min(0.66 * window, 280);
  const aspect = media_w && media_h ? Math.min(1.8, Math.max(0.6, media_w / media_h)) : 4 / 3;
  return { width, height: width / aspect };
}

interface Props<Row> {
  m: Row;
  onOpen(row: Row): void;
}

/** The picture or video of a message. */
export function MediaBox<Row extends MessageRow>({ m, onOpen }: Props<Row>) {
  const { width, height } = boxOf(m, useWindowDimensions().width);
  const url = publicUrl('chat-media', m.media_path) ?? '';
  const open = () => onOpen(m);
  if (m.kind === 'video')
    return <Video id={m.id} url={url} w={width} h={height} seconds={m.seconds} onPress={open} />;
  return (
    <Tap aria-label="Open picture" onPress={open} style={[styles.box, { width, height }]}>
      <Picture source={{ uri: url }} style={StyleSheet.absoluteFill} />
    </Tap>
  );
}

function Video({ id, ...thumb }: { id: string } & ComponentProps<typeof VideoThumb>) {
  const box = useRef<View>(null);
  const away = useAway(id, box);
  return (
    <View ref={box}>
      <VideoThumb {...thumb} away={away} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: 16, overflow: 'hidden', backgroundColor: '#000000' },
});
