import { LinearGradient } from 'expo-linear-gradient';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { BottomSheet, FadeLayer } from '#/core/sheets';
import { atNight, GOLD, useTheme } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import type { LiveItem } from '#/social/people/lives';
import { StoryRing } from '#/social/StoryRing';
import { StoryRail, type StoryRailProps } from '#/social/stories/StoryRail';

interface CreateBtnProps {
  icon: IconName;
  label: string;
  tint: readonly [string, string];
  onPress(): void;
}

/** One of the large buttons that share a row. */
export function CreateBtn({ icon, label, tint, onPress }: CreateBtnProps) {
  const ui = useUi();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.create} held={styles.held}>
      <LinearGradient colors={tint} start={[0, 0]} end={[1, 1]} style={styles.square}>
        <Icon name={icon} size={28} color="#FFFFFF" />
      </LinearGradient>
      <Text style={[ui.label, styles.centre]}>{label}</Text>
    </Press>
  );
}

interface CreateProps {
  onVideo(): void;
  onStory(): void;
  onLive(): void;
  onClose(): void;
}

export const CreateSheet = atNight(({ onVideo, onStory, onLive, onClose }: CreateProps) => (
  <BottomSheet title="Create" onClose={onClose}>
    <View style={styles.buttons}>
      <CreateBtn icon="film" label="Video" tint={['#7A3BE0', '#F0477E']} onPress={onVideo} />
      <CreateBtn icon="add-circle" label="Story · 24h" tint={[GOLD, '#F0477E']} onPress={onStory} />
      <CreateBtn icon="radio" label="Go LIVE" tint={['#F23B3B', '#8E1414']} onPress={onLive} />
    </View>
  </BottomSheet>
));

interface LivesProps extends Pick<StoryRailProps, 'me' | 'onOpen' | 'onAdd'> {
  lives: LiveItem[];
  onLive(live: LiveItem): void;
  onGoLive(): void;
  onClose(): void;
}

/** Who is live or has told a story. */
export const LivesSheet = atNight(({ me, lives, onOpen, onAdd, onLive, onGoLive, onClose }: LivesProps) => {
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <BottomSheet title="Discover LIVE & Stories" onClose={onClose}>
      <View style={styles.rail}>
        <StoryRail me={me} lives={lives} onOpen={onOpen} onAdd={onAdd} onLive={onLive} />
      </View>
      <ScrollView style={styles.list}>
        {lives.map((live) => (
          <Press
            key={live.id}
            aria-label={`Watch ${live.host_name}: ${live.title}`}
            onPress={() => onLive(live)}
            style={styles.row}
            held={styles.held}
          >
            <StoryRing live size={46} gap={colors.card}>
              <Avatar path={live.host.avatar_path} name={live.host_name} size={46} />
            </StoryRing>
            <View style={styles.grow}>
              <Text numberOfLines={1} style={ui.strong}>
                {live.host_name}
              </Text>
              <Text numberOfLines={1} style={ui.mute}>
                {live.title}
              </Text>
            </View>
            <Text style={[styles.watch, { backgroundColor: colors.live }]}>Watch</Text>
          </Press>
        ))}
        {lives.length === 0 && <Text style={[ui.emptyText, styles.nobody]}>No one is live right now.</Text>}
      </ScrollView>
      <Button
        look="gold"
        icon="radio"
        title="Go LIVE yourself"
        color="#FFFFFF"
        onPress={onGoLive}
        style={{ backgroundColor: colors.live }}
      />
    </BottomSheet>
  );
});

/** Reminds the member of the world outside. */
export const RestReminder = atNight(({ onRest, onStay }: { onRest(): void; onStay(): void }) => {
  const inside = useFocusInside<View>();
  return (
    <FadeLayer onClose={onStay} ms={240} style={styles.dim}>
      <View ref={inside} role="alertdialog" aria-modal aria-label="Time for a short rest" style={styles.card}>
        <LinearGradient colors={['#12402B', '#07110C']} style={styles.rest}>
          <Text style={styles.leaf}>🌿</Text>
          <Text role="heading" style={styles.title}>
            Time for a short rest
          </Text>
          <Text style={styles.verse}>
            “Come to me, all you who are weary and burdened, and I will give you rest.”{'\n'}Matthew 11:28
          </Text>
          <Button look="gold" title="Take a break" onPress={onRest} style={styles.wide} />
          <Button look="plain" title="Keep watching" onPress={onStay} style={styles.wide} />
        </LinearGradient>
      </View>
    </FadeLayer>
  );
});

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 10, paddingVertical: 10 },
  create: { flex: 1, alignItems: 'center', gap: 9 },
  square: { width: 66, height: 66, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  centre: { textAlign: 'center' },
  held: { opacity: 0.7 },
  rail: { marginHorizontal: -20 },
  list: { flexGrow: 0, flexShrink: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 66 },
  grow: { flex: 1, minWidth: 0 },
  watch: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 18,
    overflow: 'hidden',
    color: '#FFFFFF',
    fontSize: 14,
    lineHeight: 19,
    fontWeight: '800',
  },
  nobody: { paddingVertical: 18 },
  dim: { alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0,0,0,0.6)' },
  card: { width: '100%', maxWidth: 380 },
  rest: { alignItems: 'center', gap: 14, padding: 26, borderRadius: 28 },
  leaf: { fontSize: 42, lineHeight: 54 },
  title: { color: '#FFFFFF', fontSize: 21, lineHeight: 28, fontWeight: '800', textAlign: 'center' },
  verse: { color: '#D6E8DC', fontSize: 15.5, lineHeight: 23, fontStyle: 'italic', textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
});
