import { LinearGradient } from 'expo-linear-gradient';
import { memo, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Art } from '#/kids/kit/Art';
import { Clay } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { useStars } from '#/kids/stars';
import { COVERS } from '#/kids/stories/stories';
import type { KidsStory } from '#/kids/stories/types';

/** How far each row was scrolled: a child comes back to where the last story stood. */
export type Scrolled = Record<string, number>;

interface Props {
  name: string;
  title: string;
  stories: readonly KidsStory[];
  scrolled: Scrolled;
  open(id: string): void;
}

/** A row of stories that scrolls sideways. */
export function Shelf({ name, title, stories, scrolled, open }: Props) {
  const { width, column } = useKidsWidth();
  const { earned } = useStars();
  const row = useRef<ScrollView>(null);
  const placed = useRef(false);
  const side = { paddingHorizontal: (width - column) / 2 + 16 };
  return (
    <View style={[styles.shelf, { width }]}>
      <Text role="heading" maxFontSizeMultiplier={1.2} style={[styles.title, side]}>
        {title}
      </Text>
      <ScrollView
        ref={row}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => {
          scrolled[name] = nativeEvent.contentOffset.x;
        }}
        onContentSizeChange={() => {
          if (!placed.current && scrolled[name])
            row.current?.scrollTo({ x: scrolled[name], animated: false });
          placed.current = true;
        }}
        contentContainerStyle={[styles.cards, side]}
      >
        {stories.map((story) => (
          <StoryCard
            key={story.id}
            story={story}
            width={0.44 * column}
            earned={Boolean(earned[`story:${story.id}`])}
            open={open}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface CardProps {
  story: KidsStory;
  width: number;
  earned: boolean;
  open(id: string): void;
}

const StoryCard = memo(({ story, width, earned, open }: CardProps) => {
  const { id, title, ref, colors } = story;
  return (
    <Clay color={colors[1]} radius={30} label={`Story: ${title}`} onPress={() => open(id)} style={{ width }}>
      <LinearGradient
        colors={colors}
        start={[0, 0]}
        end={[1, 1]}
        style={[styles.card, { minHeight: 1.42 * width }]}
      >
        <Art name={COVERS[id] ?? ''} size={0.78 * width} />
        <Text maxFontSizeMultiplier={1.15} numberOfLines={2} style={styles.name}>
          {title}
        </Text>
        <Text maxFontSizeMultiplier={1.15} numberOfLines={1} style={styles.state}>
          {earned ? '⭐ Star earned' : `▶ ${ref}`}
        </Text>
      </LinearGradient>
    </Clay>
  );
});

const styles = StyleSheet.create({
  shelf: { gap: 10 },
  title: { fontSize: 21, fontWeight: '900', color: K.ink },
  cards: { gap: 14 },
  card: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 4, padding: 10 },
  name: { fontSize: 17, lineHeight: 21, fontWeight: '900', color: '#fff', textAlign: 'center' },
  state: { fontSize: 12.5, fontWeight: '800', color: 'rgba(255, 255, 255, 0.95)' },
});
