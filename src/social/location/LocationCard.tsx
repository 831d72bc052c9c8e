import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { openUrl } from '#/platform/links';
import type { LocationInfo } from '#/social/bodies';
import { cardLine } from '#/social/location/cardText';
import { LiveViewer } from '#/social/location/LiveViewer';
import { MapThumb } from '#/social/location/MapThumb';
import { useLive } from '#/social/location/useLive';
import { Tap } from '#/social/players/Tap';
import { useTone } from '#/social/talkStyles';

interface Props {
  loc: LocationInfo;
  /** Inside the member's own bubble. */
  mine?: boolean;
}

function LiveBadge() {
  return (
    <View style={styles.badge}>
      <View style={styles.badgeDot} />
      <Text allowFontScaling={false} style={styles.badgeText}>
        LIVE
      </Text>
    </View>
  );
}

/** A place known only by a link. */
function LinkCard({ loc, mine }: Props) {
  const tone = useTone(mine);
  return (
    <Tap
      role="link"
      aria-label={`${loc.title}. Open in Maps`}
      onPress={() => void openUrl(loc.url)}
      style={styles.card}
      held={styles.held}
    >
      <LinearGradient
        colors={loc.live ? ['#1E8A57', '#0F5C38'] : ['#2F6FB5', '#1C4677']}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={styles.plain}
      >
        <Icon name="location" size={40} color="#FFFFFF" />
        {loc.live ? <LiveBadge /> : null}
      </LinearGradient>
      <View style={styles.words}>
        <Text numberOfLines={2} style={[styles.title, { color: tone.ink }]}>
          {loc.title}
        </Text>
        <Text style={[styles.line, { color: tone.mute }]}>Open in Maps ›</Text>
      </View>
    </Tap>
  );
}

/** A place on the map; a live share moves there. */
function MapCard({ loc, mine, lat, lng }: Props & { lat: number; lng: number }) {
  const { row, on } = useLive(loc.live ? loc.liveId : null);
  const [open, setOpen] = useState(false);
  const tone = useTone(mine);
  const line = cardLine(loc, row);
  return (
    <>
      <Tap
        aria-label={`${[loc.title, line, 'Open the map'].filter(Boolean).join('. ')}`}
        onPress={() => setOpen(true)}
        style={styles.card}
        held={styles.held}
      >
        <View>
          <MapThumb lat={row?.lat ?? lat} lng={row?.lng ?? lng} live={on} />
          {on ? <LiveBadge /> : null}
        </View>
        <View style={styles.words}>
          <Text numberOfLines={1} style={[styles.title, { color: tone.ink }]}>
            {loc.title}
          </Text>
          {line ? (
            <Text numberOfLines={1} style={[styles.line, { color: tone.mute }]}>
              {line}
            </Text>
          ) : null}
        </View>
      </Tap>
      {open ? <LiveViewer loc={loc} onClose={() => setOpen(false)} /> : null}
    </>
  );
}

/** A place or a live share inside a message. */
export function LocationCard({ loc, mine }: Props) {
  const { lat, lng } = loc;
  if (lat === null || lng === null) return <LinkCard loc={loc} mine={mine} />;
  return <MapCard loc={loc} mine={mine} lat={lat} lng={lng} />;
}

const styles = StyleSheet.create({
  card: { width: 240, maxWidth: '100%', borderRadius: 14, overflow: 'hidden' },
  held: { opacity: 0.8 },
  plain: { height: 112, alignItems: 'center', justifyContent: 'center' },
  words: { paddingHorizontal: 4, paddingTop: 8, paddingBottom: 4 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '800' },
  line: { fontSize: 12.5, lineHeight: 17 },
  badge: {
    position: 'absolute',
    top: 8,
    left: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  badgeDot: { width: 7, height: 7, borderRadius: 4, backgroundColor: '#7CFFB2' },
  badgeText: { color: '#FFFFFF', fontSize: 10.5, lineHeight: 14, fontWeight: '800', letterSpacing: 1 },
});
