import { isWeb, mayOpen } from './addresses';

export async function openUrl(url: string): Promise<boolean> {
  if (!mayOpen(url)) return false;
  if (!isWeb(url)) {
    window.location.href = url;
    return true;
  }
  const opened = window.open(url, '_blank');
  // Null when the browser holds pop-ups back. The new page gets no hold on this one.
  if (opened) opened.opener = null;
  return opened !== null;
}

export const openBrowser = async (url: string): Promise<void> => {
  if (isWeb(url)) await openUrl(url);
};

export function onLink(fn: (url: string) => void): () => void {
  const changed = () => fn(window.location.href);
  window.addEventListener('hashchange', changed);
  return () => window.removeEventListener('hashchange', changed);
}

const started = typeof window === 'undefined' ? null : window.location.href;
export const firstLink = async (): Promise<string | null> => started;
