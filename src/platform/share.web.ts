import { copyText } from '#/platform/clipboard';

const PILL =
  'position:fixed;left:50%;bottom:110px;transform:translateX(-50%);z-index:9999;padding:10px 18px;white-space:nowrap;' +
  'border-radius:20px;background:#2b2333;color:#fff;font:600 14px sans-serif;pointer-events:none';

/** Without a share sheet the text waits in the clipboard, which nobody would guess. */
async function copyInstead(message: string): Promise<boolean> {
  const done = await copyText(message);
  const pill = document.createElement('div');
  pill.setAttribute('role', 'status');
  pill.style.cssText = PILL;
  document.body.append(pill);
  // Screen readers tell only what changes inside a region that stands already.
  requestAnimationFrame(() => {
    pill.textContent = done ? 'Copied. Paste it where you like.' : 'This browser can not share.';
  });
  setTimeout(() => pill.remove(), 2500);
  return done;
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
