import { useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { standAnew } from '#/platform/back.web';
import { checkedName, fromPage } from '#/platform/toPage';
import type { WebPageProps } from '#/platform/WebPage.types';

export { toPage } from '#/platform/toPage';
export type { PageHandle, WebPageProps } from '#/platform/WebPage.types';

// Gives the page the phone's message channel, and runs the calls that come from the app's own window.
const BRIDGE = `<script>
window.ReactNativeWebView = { postMessage: function (text) { parent.postMessage({ page: String(text) }, '*') } };
addEventListener('message', function (event) {
  if (event.source !== parent || !event.data || !event.data.call) return;
  try {
    var path = event.data.call.split('.'), last = path.pop();
    var owner = path.reduce(function (from, name) { return from[name] }, window);
    owner[last].apply(owner, event.data.values);
  } catch (e) {}
});
</script>`;

/** Behind the document type, without which a browser draws by the rules of long ago. */
export const withBridge = (html: string): string =>
  html.replace(/^\s*(<!doctype[^>]*>)?/i, (start) => `${start}${BRIDGE}`);

export function WebPage(props: WebPageProps) {
  const { html, url = 'about:blank', trusted = false } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(props);
  latest.current = props;
  const page = useMemo(() => (html === undefined ? undefined : withBridge(html)), [html]);

  // A link inside the page may have taken the frame to another site, which must hear and say nothing.
  const loads = useRef(0);
  const away = () => page !== undefined && loads.current > 1;

  // Before the page can say its first word: on a busy phone that was missed.
  useLayoutEffect(() => {
    loads.current = 0;
    // A page apart from the app has no origin of its own, which browsers write as "null".
    const own = window.location.origin;
    const origins = page === undefined ? [own, new URL(url, own).origin] : [trusted ? own : 'null'];
    const heard = (event: MessageEvent) => {
      if (event.source !== frame.current?.contentWindow || !origins.includes(event.origin) || away()) return;
      const value = page === undefined ? event.data : event.data?.page;
      if (value !== undefined) latest.current.onMessage?.(fromPage(value));
    };
    window.addEventListener('message', heard);
    return () => window.removeEventListener('message', heard);
  }, [page, url, trusted]);

  useEffect(
    () => () => {
      if (loads.current > 1) standAnew();
    },
    [],
  );

  useImperativeHandle(props.ref, () => ({
    call(name, ...values) {
      if (away()) return;
      // Safari lets no page take the keys for itself. One that has them would lose them for a moment, and letters.
      if (name.endsWith('.focus') && document.activeElement !== frame.current) frame.current?.focus();
      // Only JSON passes, as on the phone.
      const message = { call: checkedName(name), values: JSON.parse(JSON.stringify(values)) };
      frame.current?.contentWindow?.postMessage(message, '*');
    },
  }));

  const loaded = () => {
    loads.current += 1;
    latest.current.onLoad?.();
    try {
      const at = frame.current?.contentWindow?.location.href;
      if (page === undefined && at) latest.current.onNavigate?.(at);
    } catch {
      // Another site keeps its address to itself.
    }
  };

  return (
    <View style={[styles.page, props.style]}>
      <iframe
        key={page === undefined ? url : 'own'}
        ref={frame}
        title="page"
        onLoad={loaded}
        {...(page === undefined
          ? { src: url }
          : {
              srcDoc: page,
              sandbox: `allow-scripts allow-forms allow-popups${trusted ? ' allow-same-origin' : ''}`,
            })}
        allow="autoplay; encrypted-media; clipboard-write"
        style={{ width: '100%', height: '100%', border: 0, backgroundColor: 'transparent' }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
