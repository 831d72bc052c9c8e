import { Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Button, IconButton } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { SlidePage } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { openUrl } from '#/platform/links';
import type { LocationInfo } from '#/social/bodies';
import { viewerLine } from '#/social/location/cardText';
import { MapWeb } from '#/social/location/MapWeb';
import { useLive } from '#/social/location/useLive';
import { directionsLink } from '#/social/mapLinks';

interface Props {
  loc: LocationInfo;
  onClose(): void;
}

function Shown({ loc, onClose }: Props) {
  const styles = useStyles();
  const { row, on } = useLive(loc.live ? loc.liveId : null);
  const { dark } = useTheme();
  const insets = useInsets();
  const lat = row?.lat ?? loc.lat ?? 0;
  const lng = row?.lng ?? loc.lng ?? 0;
  const tint = !loc.live ? '#E5484D' : on ? '#22B862' : '#8A8A8A';
  return (
    <>
      <MapWeb lat={lat} lng={lng} kind={loc.live ? 'live' : 'pin'} dark={dark} zoom={17} style={styles.map} />
      <IconButton
        icon="arrow-back"
        label="Close"
        onPress={onClose}
        style={[styles.back, { top: insets.top + 12, left: insets.left + 12 }]}
      />
      <View style={[styles.foot, { paddingBottom: insets.bottom + 16 }]}>
        <View style={styles.row}>
          <View style={[styles.sign, { backgroundColor: tint }]}>
            <Icon name={loc.live ? 'radio' : 'location'} size={22} color="#FFFFFF" />
          </View>
          <View style={styles.words}>
            <Text role="heading" numberOfLines={1} style={styles.title}>
              {loc.title}
            </Text>
            <Text numberOfLines={2} style={styles.line}>
              {viewerLine(loc, row)}
            </Text>
          </View>
        </View>
        <Button
          title="Directions in Google Maps"
          icon="navigate"
          onPress={() => void openUrl(directionsLink(lat, lng))}
          style={styles.directions}
        />
      </View>
    </>
  );
}

/** The map of a place over the whole screen; it follows a live share. */
export function LiveViewer({ loc, onClose }: Props) {
  return (
    <SlidePage label={loc.title} onClose={onClose}>
      {(leave) => <Shown loc={loc} onClose={leave} />}
    </SlidePage>
  );
}

const useStyles = themed(({ colors }) => ({
  map: { flex: 1 },
  back: { position: 'absolute', boxShadow: '0px 2px 8px rgba(12,2,14,0.3)' },
  foot: {
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 18,
    paddingTop: 16,
    backgroundColor: colors.card,
    boxShadow: '0px -6px 20px rgba(12,2,14,0.16)',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, width: '100%', maxWidth: 640 },
  sign: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0 },
  title: { color: colors.ink, fontSize: 17, lineHeight: 22, fontWeight: '800' },
  line: { color: colors.mute, fontSize: 13.5, lineHeight: 19 },
  directions: { alignSelf: 'auto', width: '100%', maxWidth: 640, backgroundColor: GOLD },
}));
