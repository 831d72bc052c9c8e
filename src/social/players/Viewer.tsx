import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { plainError } from '#/core/errors';
import { clock } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { Picture } from '#/core/Picture';
import { FadeLayer } from '#/core/sheets';
import { GOLD } from '#/core/theme';
import { publicUrl } from '#/core/uploads';
import { useFocusInside } from '#/platform/focus';
import { useTurned } from '#/platform/orientation';
import { saveToPhone } from '#/platform/save';
import type { MessageRow } from '#/social/message';
import { FullVideo } from '#/social/players/FullVideo';

interface Props {
  /** The author's `name` shows beside the time where the row has one. */
  m: Pick<MessageRow, 'kind' | 'media_path' | 'created_at'> & { name?: string | null };
  onClose(): void;
}

function Shown({ m, onClose }: Props) {
  const [message, setMessage] = useState('');
  const [saving, setSaving] = useState(false);
  const inside = useFocusInside<View>(m.kind === 'image' ? 'Picture' : 'Video');
  const insets = useInsets();
  const url = publicUrl('chat-media', m.media_path) ?? '';

  const save = async () => {
    setSaving(true);
    setMessage('');
    const text = await saveToPhone(url, m.media_path?.split('/').at(-1)).catch(plainError);
    setMessage(text);
    setSaving(false);
  };

  return (
    <View
      ref={inside}
      role="dialog"
      aria-modal
      aria-label={m.kind === 'image' ? 'Picture' : 'Video'}
      style={[styles.screen, { paddingTop: insets.top, paddingBottom: insets.bottom }]}
    >
      {m.kind === 'image' ? (
        <Picture source={{ uri: url }} fit="contain" style={styles.media} />
      ) : (
        <FullVideo url={url} />
      )}
      <Text numberOfLines={1} style={styles.caption}>
        {`${m.name ? `${m.name} · ` : ''}${clock(m.created_at)}`}
      </Text>
      {message ? (
        <Heard role="status" style={styles.message}>
          {message}
        </Heard>
      ) : null}
      <Press
        aria-label="Download to your phone"
        onPress={save}
        disabled={saving}
        style={styles.download}
        held={styles.held}
      >
        {saving ? (
          <ActivityIndicator size="small" color="#1B0320" />
        ) : (
          <Icon name="download-outline" size={18} color="#1B0320" />
        )}
        <Text style={styles.word}>{saving ? 'Saving…' : 'Download'}</Text>
      </Press>
      <Press
        aria-label="Close"
        onPress={onClose}
        hitSlop={10}
        style={[styles.close, { top: insets.top + 10, right: insets.right + 10 }]}
        held={styles.held}
      >
        <Icon name="close" size={26} color="#FFFFFF" />
      </Press>
    </View>
  );
}

/** A picture or video over the whole screen. It may be turned on its side, whatever the app allows elsewhere. */
export function Viewer(props: Props) {
  useTurned('free');
  return (
    <FadeLayer onClose={props.onClose} ms={200} style={styles.behind}>
      <Shown {...props} />
    </FadeLayer>
  );
}

const styles = StyleSheet.create({
  behind: { backgroundColor: 'rgba(0,0,0,0.95)' },
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
  media: { width: '100%', height: '80%' },
  caption: { paddingHorizontal: 20, color: 'rgba(255,255,255,0.85)', fontSize: 13, lineHeight: 18 },
  message: {
    maxWidth: '90%',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 18,
    overflow: 'hidden',
    backgroundColor: '#1B0320',
    color: '#FFFFFF',
    fontSize: 13.5,
    lineHeight: 19,
    textAlign: 'center',
  },
  download: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 22,
    borderRadius: 22,
    backgroundColor: GOLD,
  },
  word: { color: '#1B0320', fontSize: 15, fontWeight: '800' },
  held: { opacity: 0.75 },
  close: {
    position: 'absolute',
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
});
