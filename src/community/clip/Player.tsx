import { type Ref, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { playing as reportPlaying, useBusy } from '#/core/busy';
import { cached } from '#/core/videos';
import { type VideoHandle, VideoView } from '#/platform/video';

export interface Time {
  /** Seconds. */
  t: number;
  d: number;
}

interface Props {
  url: string;
  active: boolean;
  muted: boolean;
  rate: number;
  onTime?(time: Time): void;
  onSize?(width: number, height: number): void;
  ref?: Ref<VideoHandle>;
}

/** The pictures and the sound of a clip. It loads as soon as it stands next to the clip in view. */
export function Player({ url, active, muted, rate, onTime, onSize, ref }: Props) {
  const [ready, setReady] = useState(false);
  useBusy('community', active);
  useEffect(() => {
    if (!active) return;
    reportPlaying();
    const timer = setInterval(reportPlaying, 5000);
    return () => clearInterval(timer);
  }, [active]);
  return (
    <View style={styles.fill}>
      <VideoView
        ref={ref}
        ahead
        loop
        source={cached(url)}
        playing={active}
        muted={muted}
        rate={rate}
        fit="contain"
        style={StyleSheet.absoluteFill}
        onReady={({ width, height }) => {
          setReady(true);
          if (width && height) onSize?.(width, height);
        }}
        onState={({ position, duration }) => onTime?.({ t: position, d: duration })}
      />
      {!ready && <ActivityIndicator color="#FFFFFF" aria-label="Loading" style={styles.wait} />}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  wait: { position: 'absolute', top: '48%', alignSelf: 'center' },
});
