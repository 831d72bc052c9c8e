import { StyleSheet, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Button, Press, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { atNight, useTheme } from '#/core/theme';
import type { LiveItem } from '#/social/people/lives';
import { StoryRing } from '#/social/StoryRing';
import { StoryRail, type StoryRailProps } from '#/social/stories/StoryRail';
import { useRail } from '#/social/stories/useRail';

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
  const rail = useRail();
  return (
    <BottomSheet
      title="Discover LIVE & Stories"
      onClose={onClose}
      foot={
        <Button
          look="gold"
          icon="radio"
          title="Go LIVE yourself"
          color="#FFFFFF"
          onPress={onGoLive}
          style={{ backgroundColor: colors.live }}
        />
      }
    >
      <View style={styles.rail}>
        <StoryRail me={me} rail={rail} lives={lives} onOpen={onOpen} onAdd={onAdd} onLive={onLive} />
      </View>
      <View>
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
      </View>
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  held: { opacity: 0.7 },
  rail: { marginHorizontal: -20 },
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
});
