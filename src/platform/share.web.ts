import { copyText } from '#/platform/clipboard';

const PILL =
  'position:fixed;left:50%;bottom:110px;transform:translateX(-50%);z-index:9999;padding:10px 18px;white-space:nowrap;' +
  'border-radius:20px;background:#2b2333;color:#fff;font:600 14px sans-serif;pointer-events:none';

/**
 * Without a share sheet the text waits in the clipboard, which nobody would guess. Safari refuses both without a tap: what is
 * offered by itself, as the link of a meeting that was just planned, then waits for its button without a word.
 */
async function copyInstead(message: string): Promise<boolean> {
  if (!(await copyText(message))) return false;
  const pill = document.createElement('div');
  pill.setAttribute('role', 'status');
  pill.style.cssText = PILL;
  document.body.append(pill);
  // Screen readers tell only what changes inside a region that stands already.
  requestAnimationFrame(() => {
    pill.textContent = 'Copied. Paste it where you like.';
  });
  setTimeout(() => pill.remove(), 2500);
  return true;
}

/** The browser's own share sheet, else the clipboard. */
export async function shareText(message: string, title?: string): Promise<boolean> {
  const data = { text: message, title };
  if (!navigator.share || navigator.canShare?.(data) === false) return copyInstead(message);
  try {
    await navigator.share(data);
    return true;
  } catch (error) {
    // Closing the sheet is an answer; anything else means that there is none.
    return error instanceof Error && error.name === 'AbortError' ? false : copyInstead(message);
  }
}
