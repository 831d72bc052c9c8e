import { type Ref, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { OVER_VIDEO } from '#/community/clip/look';
import { playing as reportPlaying, useBusy } from '#/core/busy';
import { createStore } from '#/core/store';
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

const AGAIN = 4000;

/** The clip in view plays. Until then the ones beside it leave it the whole of a slow network. */
const flows = createStore(false);

/** The pictures and the sound of a clip. It loads as soon as the clip in view, which it stands next to, plays. */
export function Player({ url, active, muted, rate, onTime, onSize, ref }: Props) {
  const [ready, setReady] = useState(false);
  const [begun, setBegun] = useState(active);
  const [failed, setFailed] = useState(false);
  const [turn, setTurn] = useState(0);
  const free = flows.use();
  useEffect(() => {
    if (active || free) setBegun(true);
  }, [active, free]);
  useEffect(() => {
    if (active && !ready) flows.set(false);
  }, [active, ready]);
  // No player asks again by itself for what it could not get.
  useEffect(() => {
    if (!failed || !active) return;
    const timer = setTimeout(() => {
      setFailed(false);
      setTurn((now) => now + 1);
    }, AGAIN);
    return () => clearTimeout(timer);
  }, [failed, active]);
  useBusy('community', active);
  useEffect(() => {
    if (!active) return;
    reportPlaying();
    const timer = setInterval(reportPlaying, 5000);
    return () => clearInterval(timer);
  }, [active]);
  return (
    <View style={styles.fill}>
      {begun && (
        <VideoView
          key={turn}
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
          onState={({ position, duration, failed: lost }) => {
            if (lost) {
              setReady(false);
              setFailed(true);
            }
            if (active && position > 0) flows.set(true);
            onTime?.({ t: position, d: duration });
          }}
        />
      )}
      {begun && !ready && (
        <View style={styles.wait}>
          <ActivityIndicator color="#FFFFFF" aria-label="Loading" />
          {failed && <Text style={styles.words}>Could not load. Trying again…</Text>}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  wait: { position: 'absolute', top: '48%', alignSelf: 'center', alignItems: 'center', gap: 10 },
  words: {
    color: '#FFFFFF',
    fontSize: 14,
    lineHeight: 19,
    fontWeight: '600',
    ...OVER_VIDEO,
  },
});
