import { Animated, StyleSheet, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ago } from '#/core/months';
import type { Story } from '#/social/stories/looks';
import type { RailPerson } from '#/social/storyPeople';

interface Props {
  person: Pick<RailPerson, 'name' | 'avatar_path'>;
  stories: Story[] | null;
  at: number;
  progress: Animated.Value;
  onPerson?(): void;
  /** Only for those who may. */
  onDelete?(): void;
  onClose(): void;
}

const Sign = ({ icon, label, onPress }: { icon: IconName; label: string; onPress(): void }) => (
  <Press aria-label={label} onPress={onPress} style={styles.sign} held={styles.held}>
    <Icon name={icon} size={24} color="#FFFFFF" />
  </Press>
);

/** Whose story it is, how many there are and how far it has come. */
export function Head({ person, stories, at, progress, onPerson, onDelete, onClose }: Props) {
  const story = stories?.[at];
  return (
    <View style={styles.head}>
      <View aria-hidden style={styles.bars}>
        {(stories ?? [null]).map((one, i) => (
          <View key={one?.id ?? i} style={styles.bar}>
            {i < at && <View style={styles.full} />}
            {i === at && one && (
              <Animated.View style={[styles.full, styles.growing, { transform: [{ scaleX: progress }] }]} />
            )}
          </View>
        ))}
      </View>
      <View style={styles.row}>
        <Press
          aria-label={stories ? `${person.name}, story ${at + 1} of ${stories.length}` : person.name}
          onPress={onPerson}
          disabled={!onPerson}
          style={styles.person}
          held={styles.held}
        >
          <Avatar path={person.avatar_path} name={person.name} size={36} />
          <View style={styles.names}>
            <View style={styles.whose}>
              <Text numberOfLines={1} style={styles.name}>
                {person.name}
              </Text>
              {story && <Text style={styles.age}>{ago(story.created_at)}</Text>}
            </View>
            {story?.music_path ? (
              <View style={styles.song}>
                <Icon name="musical-notes" size={13} color="#FFD27A" />
                <Text numberOfLines={1} style={styles.songName}>
                  {story.music_name || 'Song'}
                </Text>
              </View>
            ) : null}
          </View>
        </Press>
        {onDelete && <Sign icon="trash-outline" label="Delete this story" onPress={onDelete} />}
        <Sign icon="close" label="Close" onPress={onClose} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { width: '100%', maxWidth: 640, gap: 6, paddingHorizontal: 12, paddingTop: 8, paddingBottom: 10 },
  bars: { flexDirection: 'row', gap: 4 },
  bar: {
    flex: 1,
    height: 3,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.35)',
  },
  full: { ...StyleSheet.absoluteFill, backgroundColor: '#FFFFFF' },
  growing: { transformOrigin: 'left' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  person: { flex: 1, minWidth: 0, minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 10 },
  names: { flex: 1, minWidth: 0 },
  whose: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, color: '#FFFFFF', fontSize: 15, lineHeight: 20, fontWeight: '800' },
  age: { color: 'rgba(255,255,255,0.75)', fontSize: 13, lineHeight: 18, fontWeight: '600' },
  song: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  songName: { flexShrink: 1, color: '#FFD27A', fontSize: 12.5, lineHeight: 17, fontWeight: '600' },
  sign: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.6 },
});
