import { Linking } from 'react-native';
import { isWeb, mayOpen } from '#/platform/addresses';
import { lazy } from '#/platform/device';

const browser = lazy(
  'ExpoWebBrowser',
  () => require('expo-web-browser') as typeof import('expo-web-browser'),
);

/** Hands the address to the app that is made for it; false when nothing opened. */
export async function openUrl(url: string): Promise<boolean> {
  if (!mayOpen(url)) return false;
  try {
    await Linking.openURL(url);
    return true;
  } catch {
    return false;
  }
}

/** Shows a page above the app, with a way back. */
export async function openBrowser(url: string): Promise<void> {
  if (!isWeb(url)) return;
  try {
    const inApp = browser();
    if (inApp) {
      await inApp.openBrowserAsync(url);
      return;
    }
  } catch {
    // No browser that can do this: the ordinary way.
  }
  await openUrl(url);
}

/** Links that reach the running app. */
export function onLink(fn: (url: string) => void): () => void {
  const listening = Linking.addEventListener('url', ({ url }) => fn(url));
  return () => listening.remove();
}

let told = false;

/** The link that started the app, told once: after a crash it would lead back to where the app broke. */
export async function firstLink(): Promise<string | null> {
  if (told) return null;
  told = true;
  return Linking.getInitialURL().catch(() => null);
}

/** The way back out of the app closes its window, but keeps the scripts: another link may open the next one. */
export const expectFirstLink = (): void => {
  told = false;
};
