import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { plural } from '#/core/format';
import { useMember } from '#/core/kept';
import { Press } from '#/core/kit';
import { VERSES, weekVerse } from '#/kids/games/verses';
import { HoldToLeave } from '#/kids/HoldToLeave';
import { Art } from '#/kids/kit/Art';
import { Clay } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { Sprite } from '#/kids/kit/Sprite';
import type { SpriteSpec } from '#/kids/kit/sprites';
import { StarPill } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { Mascot } from '#/kids/Mascot';
import { type Scrolled, Shelf } from '#/kids/Shelf';
import { useStars } from '#/kids/stars';
import { KIDS_STORIES } from '#/kids/stories/stories';
import { greeting, type View as Place, TILES } from '#/kids/views';

const SKY: readonly SpriteSpec[] = [
  ['@cloud', 14, 9, 30, 'drift'],
  ['@cloud', 86, 26, 24, 'drift', 1500],
  ['@cloud', 40, 44, 18, 'drift', 800],
  ['✨', 66, 8, 5, 'twinkle'],
  ['✨', 8, 34, 4, 'twinkle', 600],
];
const SKY_HEIGHT = 300;

const OLD = KIDS_STORIES.filter(({ testament }) => testament === 'old');
const NEW = KIDS_STORIES.filter(({ testament }) => testament === 'new');

interface Props {
  open(view: Place): void;
  onExit(): void;
  sayHello(): void;
  scrolled: Scrolled;
}

export function Hub({ open, onExit, sayHello, scrolled }: Props) {
  const { width, column } = useKidsWidth();
  const { stars } = useStars();
  const [member] = useMember();
  const subs: Partial<Record<Place, string>> = {
    verse: VERSES[weekVerse()]!.ref,
    ark: plural(stars, 'animal friend'),
  };
  return (
    <LinearGradient colors={['#FFD0DE', '#FFE4C4', '#FFF3D9']} style={styles.fill}>
      <View aria-hidden style={styles.sky}>
        {SKY.map((spec, i) => (
          <Sprite key={i} spec={spec} w={width} h={SKY_HEIGHT} covered />
        ))}
      </View>
      <Scroller scrolled={scrolled}>
        <View style={[styles.section, { width: column }]}>
          <View style={styles.header}>
            <View style={styles.names}>
              <Text maxFontSizeMultiplier={1.2} style={styles.church}>
                HALVO ORVANE
              </Text>
              <Text role="heading" maxFontSizeMultiplier={1.15} style={styles.title}>
                Zare Divoru
              </Text>
            </View>
            <Press
              aria-label={`${plural(stars, 'star')}. Open my ark`}
              hitSlop={6}
              onPress={() => open('ark')}
            >
              <StarPill n={stars} />
            </Press>
          </View>
          <View style={styles.hello}>
            <Mascot onPress={sayHello} />
            <View style={styles.bubble}>
              <Text maxFontSizeMultiplier={1.2} style={styles.hi}>
                {greeting(member?.name)}
              </Text>
              <Text maxFontSizeMultiplier={1.2} style={styles.tap}>
                Tap me to say hello, then pick something fun!
              </Text>
            </View>
          </View>
        </View>
        <Shelf name="old" title="📜 Old Testament stories" stories={OLD} scrolled={scrolled} open={open} />
        <Shelf name="new" title="✝️ Stories of Jesus" stories={NEW} scrolled={scrolled} open={open} />
        <View style={[styles.section, { width: column }]}>
          <WatchBanner onPress={() => open('watch')} />
          <View style={styles.tiles}>
            {TILES.map(({ view, sub, ...tile }) => (
              <Tile
                key={view}
                {...tile}
                sub={sub ?? subs[view] ?? ''}
                width={(column - 32 - 14) / 2}
                onPress={() => open(view)}
              />
            ))}
          </View>
          <HoldToLeave onDone={onExit} />
        </View>
      </Scroller>
    </LinearGradient>
  );
}

/** The page, which opens where it was left. */
function Scroller({ scrolled, children }: { scrolled: Scrolled; children: ReactNode }) {
  const page = useRef<ScrollView>(null);
  const placed = useRef(false);
  return (
    <ScrollView
      ref={page}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={100}
      onScroll={({ nativeEvent }) => {
        scrolled.page = nativeEvent.contentOffset.y;
      }}
      onContentSizeChange={() => {
        if (!placed.current && scrolled.page) page.current?.scrollTo({ y: scrolled.page, animated: false });
        placed.current = true;
      }}
      contentContainerStyle={styles.scrolled}
    >
      {children}
    </ScrollView>
  );
}

function WatchBanner({ onPress }: { onPress(): void }) {
  return (
    <Clay color="#2F8FD8" radius={30} label="Watch Bible cartoons" onPress={onPress}>
      <LinearGradient colors={['#5FC8FF', '#7B6BFF']} start={[0, 0]} end={[1, 1]} style={styles.banner}>
        <Art name="kid_boy2" size={96} />
        <View style={styles.names}>
          <Text maxFontSizeMultiplier={1.2} style={styles.watch}>
            📺 Watch
          </Text>
          <Text maxFontSizeMultiplier={1.2} style={styles.cartoons}>
            The King of Kings cartoons
          </Text>
        </View>
        <View style={styles.play}>
          <Text allowFontScaling={false} style={styles.playSign}>
            ▶
          </Text>
        </View>
      </LinearGradient>
    </Clay>
  );
}

interface TileProps {
  art: string;
  title: string;
  sub: string;
  colors: readonly [string, string];
  width: number;
  onPress(): void;
}

function Tile({ art, title, sub, colors, width, onPress }: TileProps) {
  return (
    <Clay color={colors[1]} radius={30} label={title} onPress={onPress} style={{ width }}>
      <LinearGradient colors={colors} start={[0, 0]} end={[1, 1]} style={styles.tile}>
        <Art name={art} size={0.6 * width} />
        <Text maxFontSizeMultiplier={1.2} style={styles.tileTitle}>
          {title}
        </Text>
        <Text maxFontSizeMultiplier={1.2} numberOfLines={2} style={styles.tileSub}>
          {sub}
        </Text>
      </LinearGradient>
    </Clay>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  sky: { position: 'absolute', top: 0, left: 0, right: 0, height: SKY_HEIGHT, pointerEvents: 'none' },
  scrolled: { alignItems: 'center', gap: 18, paddingBottom: 28 },
  section: { gap: 18, paddingHorizontal: 16 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1 },
  church: { fontSize: 12, fontWeight: '800', letterSpacing: 3, color: K.rose },
  title: { fontSize: 34, lineHeight: 40, fontWeight: '900', color: K.ink },
  hello: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  bubble: {
    flex: 1,
    gap: 4,
    padding: 16,
    borderRadius: 24,
    borderBottomLeftRadius: 6,
    backgroundColor: '#fff',
  },
  hi: { fontSize: 18, lineHeight: 24, fontWeight: '900', color: K.ink },
  tap: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: K.soft },
  banner: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14 },
  watch: { fontSize: 21, fontWeight: '900', color: '#fff' },
  cartoons: { fontSize: 14, fontWeight: '700', color: '#fff' },
  play: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 26,
    backgroundColor: '#fff',
  },
  playSign: { marginLeft: 4, fontSize: 22, color: '#5B7CFF' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 },
  tile: { flexGrow: 1, alignItems: 'center', gap: 3, paddingHorizontal: 10, paddingVertical: 14 },
  tileTitle: { fontSize: 18, fontWeight: '900', color: '#fff', textAlign: 'center' },
  tileSub: { fontSize: 12.5, fontWeight: '700', color: 'rgba(255, 255, 255, 0.92)', textAlign: 'center' },
});
