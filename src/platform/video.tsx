import { Image } from 'expo-image';
import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onForeground } from '#/platform/appState';
import { type PlayState, STILL } from '#/platform/audio.types';
import { lazy } from '#/platform/device';
import { useFilm } from '#/platform/film';
import { observable } from '#/platform/observable';
import { useInSight } from '#/platform/scrolling';
import type { VideoProps } from '#/platform/video.types';

export type { VideoHandle, VideoProps } from '#/platform/video.types';

const video = lazy('ExpoVideo', () => require('expo-video') as typeof import('expo-video'));

/** Three of these wait side by side on a phone with little memory. */
const SHORT = { minBufferForPlayback: 0.4, preferredForwardBufferDuration: 12 };

/** Calls to a player that the phone has already freed throw. */
function quietly(run: () => void): void {
  try {
    run();
  } catch {
    // A freed player needs no commands any more.
  }
}

function Playing({ native, ...props }: VideoProps & { native: typeof import('expo-video') }) {
  const { source, loop = false, rate = 1, position = 0 } = props;
  const box = useRef<View>(null);
  const view = useRef<import('expo-video').VideoView>(null);
  const { playing, muted } = useFilm(
    props,
    useInSight(box),
    () => void view.current?.exitFullscreen().catch(() => {}),
  );
  // In any other mode, also of a silent film, one that is heard beside a sermon would stop it.
  const mixing = muted || props.beside ? 'mixWithOthers' : 'auto';
  const latest = useRef(props);
  latest.current = props;
  const [shown, setShown] = useState(false);
  const player = native.useVideoPlayer(source, (made) => {
    // Nobody asks how far the small silent clips are.
    if (props.onState) made.timeUpdateEventInterval = 0.2;
    made.preservesPitch = true;
    if (props.ahead) made.bufferOptions = SHORT;
    made.audioMixingMode = mixing;
    made.muted = muted;
    made.loop = loop;
    if (position > 0) made.currentTime = position;
    if (playing) made.play();
  });

  useEffect(() => {
    const state = observable<PlayState>(STILL);
    const off = state.subscribe((now) => latest.current.onState?.(now));
    const listening = [
      player.addListener('playingChange', ({ isPlaying }) =>
        state.set(isPlaying ? { playing: true, ended: false } : { playing: false }),
      ),
      player.addListener('timeUpdate', ({ currentTime }) => {
        const { ended, duration } = state.get();
        state.set({ position: currentTime, ended: ended && currentTime > duration - 0.3 });
      }),
      player.addListener('playToEnd', () => state.set({ ended: true })),
      player.addListener('statusChange', ({ status }) => {
        if (status === 'error') state.set({ failed: true, playing: false });
        if (status !== 'readyToPlay' || state.get().loaded) return;
        state.set({ loaded: true, failed: false, duration: player.duration });
        const size = player.videoTrack?.size;
        latest.current.onReady?.({
          width: size?.width ?? 0,
          height: size?.height ?? 0,
          duration: player.duration,
        });
      }),
    ];
    return () => {
      off();
      for (const one of listening) one.remove();
      setShown(false);
    };
  }, [player]);

  /** False while the member has stopped it with its own buttons. */
  const goesOn = useRef(true);
  useEffect(() => {
    const follow = () => quietly(() => (playing ? player.play() : player.pause()));
    if (!playing || goesOn.current) follow();
    // The phone stops every film when the app leaves the front. One with buttons then waits for the member.
    if (!props.controls) return onForeground(follow);
    return () =>
      quietly(() => {
        if (playing) goesOn.current = player.playing;
      });
  }, [player, playing, props.controls]);
  useEffect(
    () =>
      quietly(() => {
        player.audioMixingMode = mixing;
        player.muted = muted;
        player.loop = loop;
        player.playbackRate = rate;
      }),
    [player, muted, loop, rate],
  );
  useImperativeHandle(props.ref, () => ({
    seek: (seconds) =>
      quietly(() => {
        player.currentTime = seconds;
      }),
  }));

  return (
    <View ref={box} collapsable={false} style={[styles.box, props.style]}>
      <native.VideoView
        ref={view}
        player={player}
        style={StyleSheet.absoluteFill}
        contentFit={props.fit ?? 'contain'}
        nativeControls={props.controls ?? false}
        fullscreenOptions={{ enable: props.controls ?? false }}
        allowsPictureInPicture={false}
        // The other surface shows black corners and ignores what is drawn above it.
        surfaceType="textureView"
        onFirstFrameRender={() => setShown(true)}
      />
      {props.poster && !shown ? (
        <Image
          source={{ uri: props.poster }}
          style={StyleSheet.absoluteFill}
          contentFit={props.fit ?? 'contain'}
        />
      ) : null}
    </View>
  );
}

/** A video in the place of its box; in a build without the player, the box with its picture. */
export function VideoView(props: VideoProps) {
  const native = video();
  if (native) return <Playing native={native} {...props} />;
  return (
    <View style={[styles.box, props.style]}>
      {props.poster ? <Image source={{ uri: props.poster }} style={StyleSheet.absoluteFill} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
