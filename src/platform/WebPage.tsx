import { useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import WebView from 'react-native-webview';
import { onBackground } from '#/platform/appState';
import { checkedName, fromPage, toPage } from '#/platform/toPage';
import type { WebPageProps } from '#/platform/WebPage.types';

export { toPage } from '#/platform/toPage';
export type { PageHandle, WebPageProps } from '#/platform/WebPage.types';

interface View {
  injectJavaScript(script: string): void;
}

export function WebPage(props: WebPageProps) {
  const {
    html,
    url = 'about:blank',
    baseUrl,
    keyboard = false,
    moving = false,
    onMessage,
    onNavigate,
    onLoad,
  } = props;
  const view = useRef<View>(null);
  const latest = useRef(props);
  latest.current = props;
  useEffect(() => onBackground(() => latest.current.onAway?.()), []);
  useImperativeHandle(props.ref, () => ({
    call(name, ...values) {
      const run = `${checkedName(name)}(${values.map(toPage).join(',')})`;
      view.current?.injectJavaScript(`try{${run}}catch(e){}true;`);
    },
  }));
  return (
    <WebView
      ref={view as never}
      source={html === undefined ? { uri: url } : { html, baseUrl }}
      originWhitelist={['*']}
      onMessage={(event) => onMessage?.(fromPage(event.nativeEvent.data))}
      onShouldStartLoadWithRequest={(request) => onNavigate?.(request.url) !== false}
      onNavigationStateChange={(state) => void onNavigate?.(state.url)}
      onLoadEnd={() => onLoad?.()}
      onRenderProcessGone={() => props.onGone?.()}
      domStorageEnabled
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      allowsFullscreenVideo={false}
      setSupportMultipleWindows={false}
      keyboardDisplayRequiresUserAction={!keyboard}
      hideKeyboardAccessoryView
      androidLayerType={moving ? 'hardware' : 'none'}
      overScrollMode="never"
      bounces={false}
      textZoom={100}
      style={[styles.page, props.style]}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'transparent' } });
