import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { plainError } from '#/core/errors';
import { Icon } from '#/core/Icon';
import { Button, IconButton } from '#/core/kit';
import { FullSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { Toast } from '#/core/toast';
import { openUrl } from '#/platform/links';
import { saveToPhone } from '#/platform/save';
import { toPage, WebPage } from '#/platform/WebPage';
import { fileTypeOf, previewPage, savedAs } from '#/social/players/fileTypes';

interface Props {
  title: string;
  url: string;
  /** Of its file, in small letters. */
  extension: string;
  /** What is said of a document that only another app can show, and its button. */
  advice?: string;
  openTitle?: string;
  /** Stands under the document. */
  about?: string | null;
  onClose(): void;
}

const PICTURE = /^(jpe?g|png|webp)$/;

/** A picture as wide as the screen, which two fingers enlarge. */
const picturePage = (url: string) => `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1, minimum-scale=1, maximum-scale=4">
<style>body { margin: 0; background: #fff } img { display: block; width: 100% }</style>
<img alt="" src=${toPage(url)}>`;

/** A document over the whole screen. */
export const DocViewer = atNight((props: Props) => {
  const {
    title,
    url,
    extension,
    advice = 'Download this file to open it on your phone.',
    openTitle = 'Open with another app',
    about,
    onClose,
  } = props;
  const [loading, setLoading] = useState(true);
  const [message, setMessage] = useState('');
  const picture = PICTURE.test(extension);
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
      {page || picture ? (
        <View style={styles.page}>
          <WebPage
            {...(picture ? { html: picturePage(url) } : { url: page! })}
            onLoad={() => setLoading(false)}
          />
          {loading ? (
            <View style={styles.wait}>
              <ActivityIndicator size="large" color="#7B1E83" />
            </View>
          ) : null}
        </View>
      ) : (
        <View style={styles.closed}>
          <Icon name={fileTypeOf(extension).icon} size={60} color={GOLD} />
          <Text style={styles.advice}>{advice}</Text>
          <Button title={openTitle} onPress={() => void openUrl(url)} style={styles.open} />
        </View>
      )}
      {about ? (
        <Text numberOfLines={3} style={styles.about}>
          {about}
        </Text>
      ) : null}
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
  about: { padding: 14, color: '#FFFFFF', fontSize: 14, lineHeight: 20 },
  open: { alignSelf: 'center', backgroundColor: GOLD, boxShadow: 'none' },
});
