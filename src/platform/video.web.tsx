import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { STILL } from '#/platform/audio.types';
import { useHushed } from '#/platform/hush';
import { onInWindow } from '#/platform/inWindow';
import { observable } from '#/platform/observable';
import { addressOf } from '#/platform/source';
import type { VideoProps } from '#/platform/video.types';

export type { VideoHandle, VideoProps } from '#/platform/video.types';

/** Before the first touch of a page a browser plays no sound: the pictures begin, and the sound follows at that touch. */
function start(video: HTMLVideoElement, muted: boolean): () => void {
  const stop = new AbortController();
  video.play()?.catch((error) => {
    if (error?.name !== 'NotAllowedError' || muted || stop.signal.aborted) return;
    video.muted = true;
    video.play()?.catch(() => {});
    const heard = () => {
      video.muted = false;
      stop.abort();
    };
    for (const touch of ['pointerup', 'keydown']) {
      window.addEventListener(touch, heard, { capture: true, signal: stop.signal });
    }
  });
  return () => stop.abort();
}

export function VideoView(props: VideoProps) {
  const { source, muted = false, loop = false, rate = 1, position = 0 } = props;
  const element = useRef<HTMLVideoElement>(null);
  const [inSight, setInSight] = useState(true);
  useEffect(() => (element.current ? onInWindow(element.current, setInSight) : undefined), []);
  // A silent film that has been scrolled away costs as much as one that is watched.
  const wanted = inSight || !muted;
  const playing = !useHushed() && wanted && (props.playing ?? false);
  const latest = useRef(props);
  latest.current = props;
  const address = addressOf(source);

  useEffect(() => {
    const video = element.current;
    if (!video) return;
    const state = observable(STILL);
    const off = state.subscribe((now) => latest.current.onState?.(now));
    const place = () => state.set({ position: video.currentTime, ended: video.ended });
    const still = () => state.set({ playing: false, position: video.currentTime, ended: video.ended });
    const on: Partial<Record<keyof HTMLMediaElementEventMap, () => void>> = {
      playing: () => state.set({ playing: true, ended: false }),
      pause: still,
      ended: still,
      timeupdate: place,
      seeked: place,
      error: () => state.set({ failed: true, playing: false }),
      loadedmetadata() {
        const duration = Number.isFinite(video.duration) ? video.duration : 0;
        state.set({ loaded: true, duration });
        latest.current.onReady?.({ width: video.videoWidth, height: video.videoHeight, duration });
      },
    };
    const events = Object.entries(on);
    for (const [name, run] of events) video.addEventListener(name, run);
    video.src = address;
    if (position > 0) video.currentTime = position;
    return () => {
      for (const [name, run] of events) video.removeEventListener(name, run);
      off();
      video.pause();
      video.removeAttribute('src');
      video.load();
    };
  }, [address]);

  useEffect(() => {
    const video = element.current;
    if (!video) return;
    // React sets `muted` only once, and sound before the first touch stops a video from playing at all.
    video.muted = muted;
    video.playbackRate = rate;
    if (!playing) return video.pause();
    return start(video, muted);
  }, [address, playing, muted, rate]);

  useImperativeHandle(props.ref, () => ({
    seek(seconds) {
      if (element.current) element.current.currentTime = seconds;
    },
  }));

  return (
    <View style={[styles.box, props.style]}>
      <video
        ref={element}
        loop={loop}
        controls={props.controls ?? false}
        poster={props.poster}
        preload={props.ahead ? 'auto' : undefined}
        playsInline
        style={{ width: '100%', height: '100%', objectFit: props.fit ?? 'contain' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
