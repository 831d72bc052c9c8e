import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { plainError } from '#/core/errors';
import { Button, IconButton } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { Picture } from '#/core/Picture';
import { FadeLayer } from '#/core/sheets';
import { Theme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { useFocusInside } from '#/platform/focus';
import { saveToPhone } from '#/platform/save';

/** One picture over the whole window, which can be saved. */
export function BigPicture({ uri, onClose }: { uri: string; onClose(): void }) {
  const { height } = useWindowDimensions();
  const { top, bottom } = useInsets();
  const inside = useFocusInside<View>('Picture');
  const [text, say] = useToast();
  const save = () => {
    say('Saving…');
    saveToPhone(uri, uri.split('/').at(-1)).then(say, (error) => say(plainError(error)));
  };
  return (
    <Theme name="night">
      <FadeLayer onClose={onClose} ms={180} style={styles.behind}>
        <View ref={inside} role="dialog" aria-modal aria-label="Picture" style={styles.page}>
          <Picture
            source={{ uri }}
            label="Picture"
            fit="contain"
            style={{ width: '100%', height: 0.8 * height }}
          />
          <IconButton
            icon="close"
            label="Close"
            onPress={onClose}
            style={[styles.close, { top: top + 10 }]}
          />
          <Button
            title="Download"
            look="plain"
            icon="download-outline"
            onPress={save}
            style={[styles.save, { bottom: bottom + 18 }]}
          />
          <Toast text={text} bottom={bottom + 84} />
        </View>
      </FadeLayer>
    </Theme>
  );
}

const styles = StyleSheet.create({
  behind: { backgroundColor: '#0B0410' },
  page: { ...(StyleSheet.absoluteFill as object), justifyContent: 'center' },
  close: { position: 'absolute', right: 14 },
  save: { position: 'absolute', alignSelf: 'center' },
});
