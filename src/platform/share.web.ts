import { copyText } from './clipboard';

/** The browser's own share sheet, else the clipboard. */
export async function shareText(message: string, title?: string): Promise<boolean> {
  const data = { text: message, title };
  if (!navigator.share || navigator.canShare?.(data) === false) return copyText(message);
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    // Closing the sheet is an answer; anything else means that there is none.
    return error instanceof Error && error.name === 'AbortError' ? false : copyText(message);
  }
}
