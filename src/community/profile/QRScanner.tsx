import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, IconButton } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { type Route, routeFrom } from '#/core/routes';
import { SlidePage } from '#/core/sheets';
import { GOLD, size, Theme } from '#/core/theme';
import { CameraView, cameraAvailable, useCameraPermission } from '#/platform/camera';

export const scannerAvailable = cameraAvailable;

/** Reads the codes of the app's own links, and tells where the first one leads. */
export function QRScanner({ onClose, onFound }: { onClose(): void; onFound(route: Route): void }) {
  const insets = useInsets();
  const { granted, ask } = useCameraPermission();
  const [wrong, setWrong] = useState(false);
  const found = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const read = (text: string) => {
    if (found.current) return;
    const route = routeFrom(text);
    if (route) {
      found.current = true;
      return onFound(route);
    }
    setWrong(true);
    clearTimeout(timer.current);
    timer.current = setTimeout(setWrong, 1800, false);
  };
  return (
    <Theme name="night">
      <SlidePage label="Scan a code" onClose={onClose} style={styles.page}>
        {(leave) => (
          <>
            {granted ? (
              <CameraView onCode={read} style={StyleSheet.absoluteFill} />
            ) : (
              <View style={styles.ask}>
                <Icon name="camera" size={44} color={GOLD} />
                <Text style={styles.text}>Allow the camera to scan a Halvo Orvane QR code.</Text>
                <Button title="Allow camera" look="gold" onPress={() => void ask()} />
              </View>
            )}
            <View style={styles.middle}>
              <View style={styles.frame} />
            </View>
            <View style={styles.hint}>
              <Heard style={styles.hintText}>
                {wrong ? 'That isn’t a Halvo Orvane code' : 'Point at a profile QR code'}
              </Heard>
            </View>
            <IconButton
              icon="close"
              label="Close"
              onPress={leave}
              style={[styles.close, { top: insets.top + 12 }]}
            />
          </>
        )}
      </SlidePage>
    </Theme>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: '#000000' },
  ask: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 76 },
  text: { color: '#FFFFFF', fontSize: size.body, lineHeight: 22, textAlign: 'center' },
  middle: {
    ...(StyleSheet.absoluteFill as object),
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  frame: { width: 240, height: 240, borderRadius: 28, borderWidth: 3, borderColor: GOLD },
  hint: { position: 'absolute', bottom: 120, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  hintText: {
    overflow: 'hidden',
    paddingVertical: 9,
    paddingHorizontal: 16,
    borderRadius: 99,
    color: '#FFFFFF',
    fontSize: size.note,
    backgroundColor: 'rgba(20,4,24,0.8)',
  },
  close: { position: 'absolute', left: 14 },
});
