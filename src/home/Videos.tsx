import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { usePictures } from '#/core/motion';
import type { GoTo } from '#/core/navigation';
import { radius, size } from '#/core/theme';
import { Rail } from '#/teaching/cards/Rail';
import { LiveDot } from '#/teaching/cards/Thumb';
import { HeroCard, RailCard, ShortCard } from '#/teaching/cards/videoCards';
import type { CatalogueCategory } from '#/teaching/catalogue/load';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

const SHOWN = 10;

export const liveOf = (categories: CatalogueCategory[]): CatalogueVideo | undefined =>
  categories.flatMap(({ items }) => items).find(({ liveNow }) => liveNow);

/** The church is on air now. */
export const LiveBanner = memo(function LiveBanner({ video, goTo }: { video: CatalogueVideo; goTo: GoTo }) {
  return (
    <Press onPress={() => goTo('sermons', { play: video.videoId })} style={styles.live} held={styles.held}>
      <LinearGradient
        colors={['#B71C1C', '#E53935']}
        start={[0, 0]}
        end={[1, 1]}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.circle}>
        <LiveDot />
      </View>
      <View style={styles.words}>
        <Text style={styles.kicker}>LIVE NOW</Text>
        <Text numberOfLines={1} style={styles.title}>
          {video.title}
        </Text>
      </View>
      <Icon name="play-circle" size={32} color="#FFFFFF" />
    </Press>
  );
});

interface RailsProps {
  categories: CatalogueCategory[];
  goTo: GoTo;
}

/** The newest videos of each part of the catalogue, sermons first. */
export function Rails({ categories, goTo }: RailsProps) {
  const sermons = categories.filter(({ key }) => key === 'sermons');
  const others = categories.filter(({ key }) => key !== 'sermons' && key !== 'live');
  const all = [...sermons, ...others];
  // They are long and far down.
  const drawn = usePictures(all.length);
  return all.slice(0, drawn).map((category) => <Newest key={category.key} category={category} goTo={goTo} />);
}

const Newest = memo(function Newest({ category, goTo }: { category: CatalogueCategory; goTo: GoTo }) {
  const { key, title, icon, items } = category;
  const { rail, content } = useWide();
  const wide = rail ? Math.min(560, 0.42 * content) : 0.82 * content;
  const open = ({ videoId }: CatalogueVideo) => goTo('sermons', { play: videoId });
  return (
    <Rail
      title={title}
      icon={icon ?? 'mic'}
      count={items.length}
      onViewAll={() => goTo('sermons', { category: key })}
    >
      {items.slice(0, SHOWN).map((video) => {
        if (key === 'sermons')
          return (
            <HeroCard key={video.videoId} video={{ ...video, category: title }} width={wide} onPress={open} />
          );
        const Small = key === 'shorts' ? ShortCard : RailCard;
        return <Small key={video.videoId} video={video} onPress={open} />;
      })}
    </Rail>
  );
});

const styles = StyleSheet.create({
  live: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 14,
    overflow: 'hidden',
    borderRadius: radius.card,
  },
  held: { opacity: 0.9 },
  circle: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.22)',
  },
  words: { flex: 1 },
  kicker: { color: '#FFFFFF', fontSize: size.tiny, fontWeight: '900', letterSpacing: 1.4 },
  title: { color: '#FFFFFF', fontSize: size.body, fontWeight: '700' },
});
