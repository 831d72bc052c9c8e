import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { size, themed, useTheme } from '#/core/theme';
import { Badges, Thumb } from '#/teaching/cards/Thumb';
import { type CatalogueVideo, metaLine } from '#/teaching/catalogue/video';
import logo from '../../../assets/logo.png';

interface CardProps {
  video: CatalogueVideo;
  onPress(video: CatalogueVideo): void;
  width: number;
}

/** The one large card on top of a page. */
export const HeroCard = memo(function HeroCard({
  video,
  onPress,
  width,
}: CardProps & { video: CatalogueVideo & { category?: string } }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={`Play ${video.title}`}
      onPress={() => onPress(video)}
      style={[styles.hero, { width, height: width / 1.6 }]}
    >
      <Thumb video={video} style={StyleSheet.absoluteFill} />
      <LinearGradient
        colors={['rgba(27,3,32,0)', 'rgba(27,3,32,0.35)', 'rgba(27,3,32,0.95)']}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.heroTop}>
        {video.category ? <Text style={styles.category}>{video.category}</Text> : <View />}
        <Badges video={video} />
      </View>
      <View style={styles.heroFoot}>
        <View style={styles.play}>
          <Icon name="play" size={22} color={colors.onGold} style={styles.playSign} />
        </View>
        <View style={styles.words}>
          <Text numberOfLines={2} style={styles.heroTitle}>
            {video.title}
          </Text>
          <Text numberOfLines={1} style={styles.heroMeta}>
            {metaLine(video, false)}
          </Text>
        </View>
      </View>
    </Press>
  );
});

function Film({ video, corners }: { video: CatalogueVideo; corners: number }) {
  const styles = useStyles();
  return (
    <View>
      <Thumb video={video} style={[styles.wide, { borderRadius: corners }]} />
      <View style={styles.corner}>
        <Badges video={video} />
      </View>
    </View>
  );
}

/** A card of a row that scrolls sideways. */
export const RailCard = memo(function RailCard({
  video,
  onPress,
  width = 230,
}: Omit<CardProps, 'width'> & { width?: number }) {
  const styles = useStyles();
  return (
    <Press aria-label={`Play ${video.title}`} onPress={() => onPress(video)} style={{ width, gap: 8 }}>
      <Film video={video} corners={14} />
      <View>
        <Text numberOfLines={2} style={styles.title}>
          {video.title}
        </Text>
        <Text numberOfLines={1} style={styles.meta}>
          {metaLine(video, false)}
        </Text>
      </View>
    </Press>
  );
});

/** An upright card for a short. */
export const ShortCard = memo(function ShortCard({
  video,
  onPress,
  width = 140,
}: Omit<CardProps, 'width'> & { width?: number }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={`Play short: ${video.title}`}
      onPress={() => onPress(video)}
      style={[styles.short, { width, height: Math.round((width * 16) / 9) }]}
    >
      <Thumb video={video} style={StyleSheet.absoluteFill} />
      <LinearGradient colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.85)']} style={styles.shortVeil} />
      <View style={styles.flash}>
        <Icon name="flash" size={14} color={colors.onGold} />
      </View>
      <View style={styles.shortWords}>
        <Text numberOfLines={3} style={styles.shortTitle}>
          {video.title}
        </Text>
        {video.viewsText ? (
          <Text numberOfLines={1} style={styles.shortMeta}>
            {video.viewsText}
          </Text>
        ) : null}
      </View>
    </Press>
  );
});

interface ListCardProps {
  video: CatalogueVideo;
  onPress(video: CatalogueVideo): void;
  /** How far the picture reaches out of the page's margins. */
  edge?: number;
  /** A tile of a grid, in place of a picture from edge to edge. */
  width?: number;
}

/** A video of a list. */
export const ListCard = memo(function ListCard({ video, onPress, edge = 18, width }: ListCardProps) {
  const styles = useStyles();
  const tile = width !== undefined;
  return (
    <Press
      aria-label={`Play ${video.title}`}
      onPress={() => onPress(video)}
      held={tile && styles.held}
      style={tile ? { width } : { marginHorizontal: -edge }}
    >
      <Film video={video} corners={tile ? 16 : 0} />
      <View style={[styles.row, { paddingHorizontal: tile ? 2 : edge }]}>
        <Picture source={logo} style={styles.logo} />
        <View style={styles.words}>
          <Text numberOfLines={2} style={styles.listTitle}>
            {video.title}
          </Text>
          <Text numberOfLines={2} style={styles.meta}>
            {metaLine(video)}
          </Text>
        </View>
      </View>
    </Press>
  );
});

const useStyles = themed(({ colors }) => ({
  hero: {
    overflow: 'hidden',
    justifyContent: 'space-between',
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colors.gold,
    backgroundColor: colors.thumb,
  },
  heroTop: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', padding: 12 },
  category: {
    overflow: 'hidden',
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: colors.gold,
    color: colors.onGold,
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '800',
  },
  heroFoot: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14 },
  play: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  playSign: { marginLeft: 3 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  heroTitle: { color: '#FFFFFF', fontSize: size.title, lineHeight: 23, fontWeight: '800' },
  heroMeta: { color: 'rgba(255,255,255,0.85)', fontSize: size.small, lineHeight: 17 },
  wide: { width: '100%', aspectRatio: 16 / 9 },
  corner: { position: 'absolute', right: 8, bottom: 8 },
  title: { color: colors.ink, fontSize: 14.5, lineHeight: 19, fontWeight: '700' },
  meta: { color: colors.mute, fontSize: size.small, lineHeight: 17 },
  short: { overflow: 'hidden', justifyContent: 'flex-end', borderRadius: 16, backgroundColor: colors.thumb },
  shortVeil: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '55%' },
  flash: {
    position: 'absolute',
    top: 10,
    left: 10,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  shortWords: { gap: 2, padding: 10 },
  shortTitle: { color: '#FFFFFF', fontSize: 13, lineHeight: 17, fontWeight: '800' },
  shortMeta: { color: 'rgba(255,255,255,0.85)', fontSize: 11.5, lineHeight: 15 },
  held: { transform: [{ scale: 0.98 }] },
  row: { flexDirection: 'row', gap: 12, paddingTop: 10 },
  logo: { width: 38, height: 38, borderRadius: 10 },
  listTitle: { color: colors.ink, fontSize: 15.5, lineHeight: 20, fontWeight: '700' },
}));
