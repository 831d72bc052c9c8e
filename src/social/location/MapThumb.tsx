import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Picture } from '#/core/Picture';
import { useTheme } from '#/core/theme';
import { textShadow } from '#/platform/textShadow';
import { TILE, tilesFor, tileUrl } from '#/social/location/tiles';

const ZOOM = 16;

interface Props {
  lat: number;
  lng: number;
  w?: number;
  h?: number;
  /** The place moves: a green dot instead of the pin. */
  live?: boolean;
}

/** A still picture of the map around a place. */
export function MapThumb({ lat, lng, w = 240, h = 130, live }: Props) {
  const { dark } = useTheme();
  const { zoom, tiles } = tilesFor(lat, lng, ZOOM, w, h);
  return (
    <View style={[styles.box, { width: w, height: h, backgroundColor: dark ? '#1b1b1f' : '#E9ECEF' }]}>
      {tiles.map(({ key, x, y, left, top }) => (
        <Picture key={key} source={{ uri: tileUrl(zoom, x, y, dark) }} style={[styles.tile, { left, top }]} />
      ))}
      <View style={[styles.mark, { left: w / 2 - 17, top: h / 2 - 40 }]}>
        {live ? (
          <View style={styles.halo}>
            <View style={styles.dot} />
          </View>
        ) : (
          <Icon name="location" size={36} color="#E5484D" style={styles.pin} />
        )}
      </View>
      <Text allowFontScaling={false} style={styles.credit}>
        Esri
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  tile: { position: 'absolute', width: TILE, height: TILE },
  mark: { position: 'absolute' },
  halo: {
    width: 34,
    height: 34,
    marginTop: 16,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(34,184,98,0.3)',
  },
  dot: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    backgroundColor: '#22B862',
  },
  pin: {
    ...textShadow(2, 4, 'rgba(0,0,0,0.35)'),
  },
  credit: { position: 'absolute', right: 4, bottom: 2, color: '#8A8A8A', fontSize: 8, lineHeight: 11 },
});
