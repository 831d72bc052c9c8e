import { lazy } from '#/platform/device';

const clipboard = lazy('ExpoClipboard', () => require('expo-clipboard') as typeof import('expo-clipboard'));

export async function copyText(text: string): Promise<boolean> {
  try {
    return (await clipboard()?.setStringAsync(text)) ?? false;
  } catch {
    return false;
  }
}

/** The text that was copied last, or the empty text. */
export async function pasteText(): Promise<string> {
  try {
    return (await clipboard()?.getStringAsync()) ?? '';
  } catch {
    return '';
  }
}
