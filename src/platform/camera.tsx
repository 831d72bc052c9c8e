import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { onForeground } from '#/platform/appState';
import type { CameraPermission, CameraProps } from '#/platform/camera.types';
import { lazy } from '#/platform/device';
import { openSettings } from '#/platform/installer';

const camera = lazy('ExpoCamera', () => require('expo-camera') as typeof import('expo-camera'));

/** Whether this build can look through the camera. */
export const cameraAvailable = (): boolean => camera() !== null;

export function useCameraPermission(): CameraPermission {
  const [granted, setGranted] = useState<boolean | null>(null);
  const answer = async (asked?: Promise<{ granted: boolean; canAskAgain: boolean }>) => {
    const found = await asked?.catch(() => null);
    setGranted(found?.granted ?? false);
    return found;
  };
  const look = () => answer(camera()?.Camera.getCameraPermissionsAsync());
  useEffect(() => {
    look();
    return onForeground(look);
  }, []);
  return {
    granted,
    async ask() {
      const before = await look();
      const after = await answer(camera()?.Camera.requestCameraPermissionsAsync());
      // A phone that was refused twice asks no more: only its settings help.
      if (!after?.granted && before?.canAskAgain === false) await openSettings();
    },
  };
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
