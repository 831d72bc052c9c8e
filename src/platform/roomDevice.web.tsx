import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import type { Allowed, Sound, VideoProps } from '#/platform/roomDevice.types';
import { begin, leavePlayer, takePlayer } from '#/platform/tap.web';

export type * from '#/platform/roomDevice.types';

/** Browsers bring all of it. */
export const prepareRooms = (): void => {};

/** The computer decides where its sound goes. */
export const canRoute = false;
export const startSound = async (_for: Sound): Promise<void> => {};
export const stopSound = async (_for: Sound): Promise<void> => {};
export const routeSound = async (_to: 'speaker' | 'earpiece'): Promise<void> => {};

/** Lets somebody in the room be heard, until the returned function is called. */
export function hear(voice: MediaStreamTrack): () => void {
  const player = takePlayer('audio');
  player.srcObject = new MediaStream([voice]);
  const giveUp = begin(player);
  return () => {
    giveUp();
    leavePlayer(player);
  };
}

/** Asks for the microphone and the camera together. */
export async function askMedia(): Promise<Allowed> {
  const ask = (what: MediaStreamConstraints) =>
    navigator.mediaDevices.getUserMedia(what).then(
      (stream) => {
        for (const track of stream.getTracks()) track.stop();
        return true;
      },
      () => false,
    );
  if (!navigator.mediaDevices) return { mic: false, cam: false };
  if (await ask({ audio: true, video: true })) return { mic: true, cam: true };
  // The request for both fails when one of the devices is missing: each is asked for alone.
  return { mic: await ask({ audio: true }), cam: await ask({ video: true }) };
}

/** Moving pictures of a room. */
export function RoomVideo({ picture, fit, mirror, style }: VideoProps) {
  const box = useRef<View>(null);
  const shown = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // One that a tap has made ready: an iPhone that saves power begins no other for those who only watch.
    const video = takePlayer('video');
    shown.current = video;
    (box.current as unknown as HTMLElement).append(video);
    const track = picture.publication?.track;
    if (track) track.attach(video);
    else video.srcObject = picture.stream ?? null;
    Object.assign(video, { muted: true, playsInline: true });
    const giveUp = begin(video);
    return () => {
      giveUp();
      track?.detach(video);
      video.remove();
      leavePlayer(video);
    };
  }, [picture.id]);
  useEffect(() => {
    const transform = mirror ? 'scaleX(-1)' : '';
    Object.assign(shown.current!.style, { width: '100%', height: '100%', objectFit: fit, transform });
  }, [picture.id, fit, mirror]);
  return <View ref={box} style={[{ overflow: 'hidden' }, style]} />;
}
