import { requireOptionalNativeModule } from 'expo';
import Constants from 'expo-constants';
import { NativeModules, Platform, TurboModuleRegistry } from 'react-native';

/** Whether this build carries the Expo module of that registered name. */
export function hasNative(name: string): boolean {
  try {
    return requireOptionalNativeModule(name) != null;
  } catch {
    return false;
  }
}

/** The same for a module of the phone's own registry. */
export function hasTurbo(name: string): boolean {
  try {
    return TurboModuleRegistry.get(name) != null || NativeModules[name] != null;
  } catch {
    return false;
  }
}

/**
 * A package that is loaded on first use, or null in a build without its native half. The registry is asked
 * first, because a late require that throws ends the app, whatever is caught around it.
 */
export function lazy<T>(name: string, load: () => T, present: (name: string) => boolean = hasNative) {
  let loaded: T | null | undefined;
  return (): T | null => {
    if (loaded === undefined) loaded = present(name) ? load() : null;
    return loaded;
  };
}

export const osVersion = String(Platform.Version);
export const isTV = Platform.isTV;

const { Manufacturer, Brand } = Platform.constants as { Manufacturer?: string; Brand?: string };
/** Who made the phone; empty when it doesn't say. */
export const maker: string | null = Manufacturer || Brand || '';

const application = lazy(
  'ExpoApplication',
  () => require('expo-application') as typeof import('expo-application'),
);
const updates = lazy('ExpoUpdates', () => require('expo-updates') as typeof import('expo-updates'));
const crypto = lazy('ExpoCrypto', () => require('expo-crypto') as typeof import('expo-crypto'));
const lock = lazy(
  'ExpoLocalAuthentication',
  () => require('expo-local-authentication') as typeof import('expo-local-authentication'),
);

/** The installed package's build number. */
export const buildNumber = (): string | null =>
  application()?.nativeBuildVersion ?? Constants.expoConfig?.android?.versionCode?.toString() ?? null;

/** The running over-the-air update, "embedded" for the scripts of the package, null without the service. */
export function updateId(): string | null {
  const service = updates();
  if (!service) return null;
  return service.isEmbeddedLaunch || !service.updateId ? 'embedded' : service.updateId;
}

/** When the running scripts were made, as far as the update service knows. */
export const buildTime = (): Date | null => updates()?.createdAt ?? null;

/** Random bytes from the phone's secure source. */
export function randomBytes(count: number): Uint8Array {
  const source = crypto();
  if (!source) throw new Error('This build has no secure random source');
  return source.getRandomBytes(count);
}

export async function sha256(text: string): Promise<Uint8Array> {
  const source = crypto();
  if (!source) throw new Error('This build can not make a hash');
  const digest = await source.digest(source.CryptoDigestAlgorithm.SHA256, new TextEncoder().encode(text));
  return new Uint8Array(digest);
}

/**
 * Fingerprint, face, PIN or pattern: true when passed, false when not, null when the phone has no lock that
 * could be asked.
 */
export async function checkDevice(prompt: string): Promise<boolean | null> {
  try {
    const asking = lock();
    if (!asking) return null;
    const biometric = (await asking.hasHardwareAsync()) && (await asking.isEnrolledAsync());
    const answer = await asking.authenticateAsync({ promptMessage: prompt, cancelLabel: 'Cancel' });
    if (answer.success) return true;
    return !biometric && answer.error === 'not_enrolled' ? null : false;
  } catch {
    return false;
  }
}
