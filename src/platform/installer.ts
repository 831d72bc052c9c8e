import { Linking } from 'react-native';
import { hasNative, lazy } from '#/platform/device';
import { contentAddress } from '#/platform/disk';

const launcher = lazy(
  'ExpoIntentLauncher',
  () => require('expo-intent-launcher') as typeof import('expo-intent-launcher'),
);
const application = lazy(
  'ExpoApplication',
  () => require('expo-application') as typeof import('expo-application'),
);

const READ_GRANTED = 1;
const PACKAGE = 'application/vnd.android.package-archive';

/** This build can hand a package to the phone's installer. */
export const canInstall: boolean = hasNative('ExpoIntentLauncher');

/** The app comes as a package, which a newer one replaces. */
export const isPackage: boolean = true;

/** Opens the installer on a downloaded package; ends when the member comes back, true when it had opened. */
export async function installPackage(uri: string): Promise<boolean> {
  try {
    const loaded = launcher();
    if (!loaded) return false;
    await loaded.startActivityAsync('android.intent.action.VIEW', {
      data: contentAddress(uri),
      flags: READ_GRANTED,
      type: PACKAGE,
    });
    return true;
  } catch {
    return false;
  }
}

/** The phone's page about this app, or about its notices. */
export async function openSettings(kind: 'app' | 'notifications' = 'app'): Promise<boolean> {
  const id = application()?.applicationId;
  const loaded = launcher();
  if (kind === 'notifications' && id && loaded) {
    try {
      await loaded.startActivityAsync('android.settings.APP_NOTIFICATION_SETTINGS', {
        extra: { 'android.provider.extra.APP_PACKAGE': id },
      });
      return true;
    } catch {
      // A phone without this page gets its general settings below.
    }
  }
  return Linking.openSettings().then(
    () => true,
    () => false,
  );
}
