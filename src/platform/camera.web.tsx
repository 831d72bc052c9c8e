import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import type { CameraPermission, CameraProps } from '#/platform/camera.types';

const LOOK_MS = 300;

/** Enough to read a code that fills a third of the picture, and quick on a cheap phone. */
const LOOK_PIXELS = 480;

type Reader = (video: HTMLVideoElement) => Promise<string | null>;

interface Detector {
  detect(from: HTMLVideoElement): Promise<{ rawValue: string }[]>;
}

/** Some browsers read codes themselves; the others get a reader with the first look. */
async function openReader(): Promise<Reader> {
  const { BarcodeDetector } = globalThis as {
    BarcodeDetector?: new (wish: { formats: string[] }) => Detector;
  };
  if (BarcodeDetector) {
    const detector = new BarcodeDetector({ formats: ['qr_code'] });
    return async (video) => (await detector.detect(video))[0]?.rawValue ?? null;
  }
  const { default: read } = await import('jsqr');
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d', { willReadFrequently: true });
  return async (video) => {
    const scale = Math.min(1, LOOK_PIXELS / Math.min(video.videoWidth, video.videoHeight));
    canvas.width = Math.round(video.videoWidth * scale);
    canvas.height = Math.round(video.videoHeight * scale);
    context?.drawImage(video, 0, 0, canvas.width, canvas.height);
    const picture = context?.getImageData(0, 0, canvas.width, canvas.height);
    return (picture && read(picture.data, picture.width, picture.height)?.data) || null;
  };
}

const open = (): Promise<MediaStream> =>
  navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });

function close(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

export const cameraAvailable = (): boolean => 'mediaDevices' in navigator;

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
    let reader: Promise<Reader> | null = null;
    let looking = false;
    const timer = setInterval(async () => {
      const video = element.current;
      if (looking || !latest.current || !video || video.readyState < video.HAVE_CURRENT_DATA) return;
      looking = true;
      try {
        reader ??= openReader();
        const code = await (await reader)(video);
        if (shown && code) latest.current?.(code);
      } catch {
        // The code reader may have failed to load on a poor network: the next look loads it again.
        reader = null;
      }
      looking = false;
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
