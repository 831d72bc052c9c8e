import { StyleSheet, View } from 'react-native';
import { useBusy } from '#/core/busy';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { FadeLayer } from '#/core/sheets';
import { cached } from '#/core/videos';
import { useFocusInside } from '#/platform/focus';
import { useTurned } from '#/platform/orientation';
import { VideoView } from '#/platform/video';

interface Props {
  url: string;
  title: string | null;
  onClose(): void;
}

/** A wide video over the whole screen of the turned phone, with the platform's own buttons. */
export function WideView({ url, title, onClose }: Props) {
  useBusy('community-wide');
  const inside = useFocusInside<View>(title || 'Video');
  useTurned('landscape');
  return (
    <FadeLayer onClose={onClose} ms={200} style={styles.behind}>
      <View
        ref={inside}
        role="dialog"
        aria-modal
        aria-label={title || 'Video'}
        style={StyleSheet.absoluteFill}
      >
        <VideoView source={cached(url)} playing loop controls style={StyleSheet.absoluteFill} />
        <Press aria-label="Back" onPress={onClose} style={styles.back}>
          <Icon name="chevron-back" size={26} color="#FFFFFF" />
        </Press>
      </View>
    </FadeLayer>
  );
}

const styles = StyleSheet.create({
  behind: { backgroundColor: '#000000' },
  back: {
    position: 'absolute',
    top: 18,
    left: 18,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
});
