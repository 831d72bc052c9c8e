import { isWeb, mayOpen } from '#/platform/addresses';

export async function openUrl(url: string): Promise<boolean> {
  if (!mayOpen(url)) return false;
  if (!isWeb(url)) {
    window.location.href = url;
    return true;
  }
  const opened = window.open(url, '_blank');
  // `opened` is null when the browser blocks pop-ups. Without an opener the new page can't control this one.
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

let started = typeof window === 'undefined' ? null : window.location.href;

export async function firstLink(): Promise<string | null> {
  const link = started;
  started = null;
  if (!link) return null;
  const address = new URL(link);
  if (address.searchParams.has('open')) {
    // A later reload stays where the member is by then.
    address.searchParams.delete('open');
    window.history.replaceState(window.history.state, '', address);
  }
  return link;
}

/** Each page has scripts of its own. */
export const expectFirstLink = (): void => {};
