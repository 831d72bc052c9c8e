import { sendStored } from '#/platform/stored';

/**
 * A request whose body may take long. On a slow network it takes what it needs; it fails when nothing has moved for
 * `still` milliseconds, since a dead network can hold it for ever.
 */
export function sendFile(url: string, init: RequestInit, still: number): Promise<Response> {
  const stored = sendStored(url, init, still);
  if (stored) return stored;
  if (typeof XMLHttpRequest === 'undefined') return fetch(url, init);
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open(init.method ?? 'POST', url);
    new Headers(init.headers).forEach((value, name) => {
      request.setRequestHeader(name, value);
    });
    let timer: ReturnType<typeof setTimeout>;
    const moved = () => {
      clearTimeout(timer);
      timer = setTimeout(() => request.abort(), still);
    };
    const ended = (end: () => void) => () => {
      clearTimeout(timer);
      end();
    };
    if (request.upload) request.upload.onprogress = moved;
    request.onload = ended(() => resolve(new Response(request.responseText, { status: request.status })));
    request.onerror = ended(() => reject(new TypeError('Network request failed')));
    request.onabort = ended(() => reject(new TypeError('Network request timed out')));
    moved();
    request.send(init.body as XMLHttpRequestBodyInit);
  });
}
