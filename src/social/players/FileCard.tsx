import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { publicUrl } from '#/core/uploads';
import type { MessagePayload } from '#/social/message';
import { DocViewer } from '#/social/players/DocViewer';
import { extOf, fileTypeOf } from '#/social/players/fileTypes';
import { Tap } from '#/social/players/Tap';
import { useTalkStyles, useTone } from '#/social/talkStyles';

interface Props {
  m: Pick<MessagePayload, 'media_path' | 'media_name'>;
  mine?: boolean;
}

/** The document of a message. */
export function FileCard({ m, mine }: Props) {
  const kit = useTalkStyles();
  const [open, setOpen] = useState(false);
  const extension = extOf(m.media_path);
  const { icon, colors, label } = fileTypeOf(extension);
  const tone = useTone(mine);
  return (
    <>
      <Tap
        aria-label={`Open ${m.media_name || 'document'}`}
        onPress={() => setOpen(true)}
        style={[styles.card, mine ? styles.own : styles.other]}
        held={styles.held}
      >
        <LinearGradient colors={colors} start={[0, 0]} end={[1, 1]} style={styles.tile}>
          <Icon name={icon} size={22} color="#FFFFFF" />
          <Text allowFontScaling={false} numberOfLines={1} style={styles.ending}>
            {extension.toUpperCase() || 'FILE'}
          </Text>
        </LinearGradient>
        <View style={styles.names}>
          <Text numberOfLines={2} style={[kit.title, { color: tone.ink }]}>
            {m.media_name || 'Document'}
          </Text>
          <Text numberOfLines={1} style={[kit.line, { color: tone.mute }]}>{`${label} · Tap to open`}</Text>
        </View>
      </Tap>
      {open ? (
        <DocViewer
          title={m.media_name || 'Document'}
          url={publicUrl('chat-media', m.media_path) ?? ''}
          extension={extension}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minWidth: 220,
    maxWidth: 270,
    padding: 8,
    borderRadius: 14,
  },
  own: { backgroundColor: 'rgba(255,255,255,0.14)' },
  other: { backgroundColor: 'rgba(123,30,131,0.08)' },
  held: { opacity: 0.75 },
  tile: {
    width: 44,
    height: 52,
    gap: 2,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ending: { color: '#FFFFFF', fontSize: 9.5, lineHeight: 12, fontWeight: '900' },
  names: { flex: 1, minWidth: 0 },
});
