import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { plainError } from '#/core/errors';
import { Icon } from '#/core/Icon';
import { Button, IconButton } from '#/core/kit';
import { FullSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { Toast } from '#/core/toast';
import { publicUrl } from '#/core/uploads';
import { openUrl } from '#/platform/links';
import { saveToPhone } from '#/platform/save';
import { WebPage } from '#/platform/WebPage';
import type { MessagePayload } from '#/social/message';
import { extOf, fileTypeOf, previewPage, savedAs } from '#/social/players/fileTypes';

interface Props {
  m: Pick<MessagePayload, 'media_path' | 'media_name'>;
  onClose(): void;
}

/** A document over the whole screen. */
export const DocViewer = atNight(({ m, onClose }: Props) => {
  const [loading, setLoading] = useState(true);
  const [message, setMessage] = useState('');
  const title = m.media_name || 'Document';
  const url = publicUrl('chat-media', m.media_path) ?? '';
  const extension = extOf(m.media_path);
  const page = previewPage(extension, url);

  const save = () => {
    setMessage('Saving…');
    saveToPhone(url, savedAs(title, extension)).then(setMessage, (error) => setMessage(plainError(error)));
  };

  return (
    <FullSheet
      title={title}
      onClose={onClose}
      right={
        <IconButton
          icon="download-outline"
          label="Download"
          color={GOLD}
          onPress={save}
          style={styles.download}
        />
      }
    >
      {page ? (
        <View style={styles.page}>
          <WebPage url={page} onLoad={() => setLoading(false)} />
          {loading ? (
            <View style={styles.wait}>
              <ActivityIndicator size="large" color="#7B1E83" />
            </View>
          ) : null}
        </View>
      ) : (
        <View style={styles.closed}>
          <Icon name={fileTypeOf(extension).icon} size={60} color={GOLD} />
          <Text style={styles.advice}>Download this file to open it on your phone.</Text>
          <Button title="Open with another app" onPress={() => void openUrl(url)} style={styles.open} />
        </View>
      )}
      <Toast text={message} />
    </FullSheet>
  );
});

const styles = StyleSheet.create({
  download: { backgroundColor: 'rgba(255,255,255,0.1)', boxShadow: 'none' },
  page: { flex: 1, backgroundColor: '#FFFFFF' },
  wait: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  closed: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 18, padding: 28 },
  advice: { color: '#FFFFFF', fontSize: 16, lineHeight: 23, textAlign: 'center' },
  open: { alignSelf: 'center', backgroundColor: GOLD, boxShadow: 'none' },
});
