import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { OVER_VIDEO } from '#/community/clip/look';
import { ClipPager, type RenderClip } from '#/community/feed/ClipPager';
import type { FeedItem } from '#/community/feed/post';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { FadeLayer } from '#/core/sheets';
import { atNight } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

interface Props {
  list: FeedItem[];
  start: number;
  renderClip: RenderClip;
  onClose(): void;
}

/** Some videos over the whole window, beginning with one of them. */
export const FeedModal = atNight(({ list, start, renderClip, onClose }: Props) => {
  const { top, bottom } = useInsets();
  // Measured: many phones leave their own bars out of the window's height, and each swipe would lead further astray.
  const [height, setHeight] = useState(0);
  const inside = useFocusInside<View>('Videos');
  return (
    <FadeLayer onClose={onClose} ms={180} style={styles.behind}>
      <View
        ref={inside}
        role="dialog"
        aria-modal
        aria-label="Videos"
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        // What stands at the foot of a clip stays above the phone's own bar.
        style={[StyleSheet.absoluteFill, { bottom }]}
      >
        {height > 0 && <ClipPager items={list} height={height} start={start} renderClip={renderClip} />}
        <Press aria-label="Back" onPress={onClose} style={[styles.back, { top: top + 10 }]}>
          <Icon name="chevron-back" size={28} color="#FFFFFF" style={styles.sign} />
        </Press>
      </View>
    </FadeLayer>
  );
});

const styles = StyleSheet.create({
  behind: { backgroundColor: '#000000' },
  back: {
    position: 'absolute',
    left: 12,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
  },
  sign: OVER_VIDEO,
});
