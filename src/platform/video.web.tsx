import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { STILL } from '#/platform/audio.types';
import { useFilm } from '#/platform/film';
import { onInWindow } from '#/platform/inWindow';
import { observable } from '#/platform/observable';
import { addressOf } from '#/platform/source';
import { begin, leavePlayer, takePlayer } from '#/platform/tap.web';
import type { VideoProps } from '#/platform/video.types';

export type { VideoHandle, VideoProps } from '#/platform/video.types';

/** An iPhone knows its own way only. */
function leaveFullScreen(video: (HTMLVideoElement & { webkitExitFullscreen?(): void }) | null): void {
  if (document.fullscreenElement) document.exitFullscreen().catch(() => {});
  else video?.webkitExitFullscreen?.();
}

export function VideoView(props: VideoProps) {
  const { source, loop = false, rate = 1, position = 0, controls = false } = props;
  const box = useRef<View>(null);
  const element = useRef<HTMLVideoElement>(null);
  const frame = () => box.current as unknown as HTMLElement;
  const [inSight, setInSight] = useState(true);
  useEffect(() => onInWindow(frame(), setInSight), []);
  const { playing, muted } = useFilm(props, inSight, () => leaveFullScreen(element.current));
  /** False while the member has stopped it with its own buttons. */
  const goesOn = useRef(true);
  const latest = useRef(props);
  latest.current = props;
  const address = addressOf(source);

  useEffect(() => {
    const state = observable(STILL);
    const off = state.subscribe((now) => latest.current.onState?.(now));
    const place = () => state.set({ position: video.currentTime, ended: video.ended });
    const still = () => state.set({ playing: false, position: video.currentTime, ended: video.ended });
    const video = takePlayer('video', {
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
    });
    element.current = video;
    video.preload = props.ahead ? 'auto' : 'metadata';
    video.poster = props.poster ?? '';
    video.playsInline = true;
    video.style.cssText = `width:100%;height:100%;object-fit:${props.fit ?? 'contain'}`;
    video.src = address;
    if (position > 0) video.currentTime = position;
    frame().append(video);
    goesOn.current = true;
    return () => {
      off();
      element.current = null;
      video.remove();
      leavePlayer(video);
    };
  }, [address]);

  useEffect(() => {
    const video = element.current!;
    Object.assign(video, { loop, controls, muted, playbackRate: rate });
    if (!playing) return video.pause();
    const giveUp = goesOn.current ? begin(video) : () => {};
    return () => {
      giveUp();
      goesOn.current = !(controls && video.paused);
    };
  }, [address, playing, loop, controls, muted, rate]);

  useImperativeHandle(props.ref, () => ({
    seek(seconds) {
      if (element.current) element.current.currentTime = seconds;
    },
  }));

  return <View ref={box} style={[styles.box, props.style]} />;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
