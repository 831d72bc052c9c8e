import { useEffect, useMemo, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { shared } from '#/core/shared';
import { readShipped } from '#/platform/shipped';
import { type PageHandle, WebPage } from '#/platform/WebPage';
import library from '#/social/location/data/leaflet.html';
import { type MapMessage, type MarkerKind, mapPage } from '#/social/location/mapPage';

interface Props {
  lat?: number | null;
  lng?: number | null;
  kind?: MarkerKind;
  /** Metres. */
  accuracy?: number | null;
  dark?: boolean;
  /** Raise it to bring the view back to the marker. */
  recenter?: number;
  zoom?: number;
  style?: StyleProp<ViewStyle>;
}

const reading = new Map<string, Promise<string>>();
const readLibrary = () => shared(reading, 'map', () => readShipped(library));

/** The app's one map that can be moved, with one marker on it. */
export function MapWeb({ lat, lng, kind = 'me', accuracy, dark = false, recenter = 0, zoom, style }: Props) {
  const [code, setCode] = useState<string | null>(null);
  const html = useMemo(() => (code === null ? null : mapPage(code, dark)), [code, dark]);
  const page = useRef<PageHandle>(null);
  const ready = useRef(false);

  const post = (fly: boolean) => {
    if (!ready.current || typeof lat !== 'number' || typeof lng !== 'number') return;
    const message: MapMessage = { lat, lng, kind, acc: accuracy ?? 0, fly, zoom };
    page.current?.call('show', message);
  };

  useEffect(() => {
    let shown = true;
    readLibrary().then(
      (text) => shown && setCode(text),
      () => {},
    );
    return () => {
      shown = false;
    };
  }, []);
  // A new theme is a new page, which says "ready" itself.
  useEffect(() => {
    ready.current = false;
  }, [html]);
  useEffect(() => post(false), [lat, lng, kind, accuracy]);
  useEffect(() => {
    if (recenter) post(true);
  }, [recenter]);

  const heard = (message: unknown) => {
    if (message !== 'ready') return;
    ready.current = true;
    post(true);
  };
  return (
    <View style={[styles.box, { backgroundColor: dark ? '#1b1b1f' : '#eef0f3' }, style]}>
      {html === null ? null : <WebPage ref={page} html={html} onMessage={heard} style={styles.page} />}
    </View>
  );
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' }, page: { flex: 1 } });
