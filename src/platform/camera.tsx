import { useEffect, useState } from 'react';
import { View } from 'react-native';
import type { CameraPermission, CameraProps } from '#/platform/camera.types';
import { lazy } from '#/platform/device';

const camera = lazy('ExpoCamera', () => require('expo-camera') as typeof import('expo-camera'));

/** Whether this build can look through the camera. */
export const cameraAvailable = (): boolean => camera() !== null;

export function useCameraPermission(): CameraPermission {
  const [granted, setGranted] = useState<boolean | null>(null);
  const answer = async (asked?: Promise<{ granted: boolean }>) => {
    const given = (await asked?.catch(() => null))?.granted ?? false;
    setGranted(given);
    return given;
  };
  useEffect(() => {
    answer(camera()?.Camera.getCameraPermissionsAsync());
  }, []);
  return { granted, ask: () => answer(camera()?.Camera.requestCameraPermissionsAsync()) };
}

/** What the camera at the back sees. */
export function CameraView({ onCode, style }: CameraProps) {
  const Native = camera()?.CameraView;
  if (!Native) return <View style={style} />;
  return (
    <Native
      style={style}
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
      onBarcodeScanned={onCode && (({ data }) => onCode(data))}
    />
  );
}
