import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { CameraPermission, CameraProps } from './camera.types';

const LOOK_MS = 300;

interface Detector {
  detect(from: HTMLVideoElement): Promise<{ rawValue: string }[]>;
}
/** Some browsers read codes themselves; in the others the picture shows and nothing is found. */
const Detecting = (globalThis as { BarcodeDetector?: new (wish: { formats: string[] }) => Detector })
  .BarcodeDetector;

const open = (): Promise<MediaStream> =>
  navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });

function close(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

export function useCameraPermission(): CameraPermission {
  const [granted, setGranted] = useState<boolean | null>(null);
  useEffect(() => {
    const asked = navigator.permissions?.query({ name: 'camera' as PermissionName });
    if (!asked) setGranted(false);
    else
      asked.then(
        ({ state }) => setGranted(state === 'granted'),
        () => setGranted(false),
      );
  }, []);
  return {
    granted,
    async ask() {
      const given = await open().then(
        (stream) => {
          close(stream);
          return true;
        },
        () => false,
      );
      setGranted(given);
      return given;
    },
  };
}

export function CameraView({ onCode, style }: CameraProps) {
  const element = useRef<HTMLVideoElement>(null);
  const latest = useRef(onCode);
  latest.current = onCode;

  useEffect(() => {
    let shown = true;
    const opening = open().catch(() => null);
    opening.then((stream) => {
      if (shown && element.current) element.current.srcObject = stream;
    });
    const detector = Detecting ? new Detecting({ formats: ['qr_code'] }) : null;
    const timer = setInterval(async () => {
      const video = element.current;
      if (!detector || !latest.current || !video || video.readyState < video.HAVE_CURRENT_DATA) return;
      const [code] = await detector.detect(video).catch(() => []);
      if (shown && code) latest.current?.(code.rawValue);
    }, LOOK_MS);
    return () => {
      shown = false;
      clearInterval(timer);
      opening.then((stream) => stream && close(stream));
    };
  }, []);

  return (
    <View style={style}>
      <video
        ref={element}
        autoPlay
        muted
        playsInline
        style={{ width: '100%', height: '100%', objectFit: 'cover' }}
      />
    </View>
  );
}
