import { lazy } from './device';

const clipboard = lazy('ExpoClipboard', () => require('expo-clipboard') as typeof import('expo-clipboard'));

export async function copyText(text: string): Promise<boolean> {
  try {
    return (await clipboard()?.setStringAsync(text)) ?? false;
  } catch {
    return false;
  }
}
