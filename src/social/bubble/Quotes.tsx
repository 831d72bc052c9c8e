import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Picture } from '#/core/Picture';
import { GOLD, type Palette, useTheme } from '#/core/theme';
import { publicUrl } from '#/core/uploads';
import { Tap } from '#/social/players/Tap';
import { useTone } from '#/social/talkStyles';

const look = (colors: Palette, mine?: boolean) => [
  styles.quote,
  mine
    ? { borderLeftColor: GOLD, backgroundColor: 'rgba(255,255,255,0.12)' }
    : { borderLeftColor: colors.primary, backgroundColor: 'rgba(123,30,131,0.08)' },
];

interface ReplyProps {
  name: string;
  text?: string | null;
  mine?: boolean;
  onPress?(): void;
}

/** The message that this one answers. */
export function ReplyQuote({ name, text, mine, onPress }: ReplyProps) {
  const { colors } = useTheme();
  const tone = useTone(mine);
  return (
    <Tap onPress={onPress} style={look(colors, mine)} held={styles.held}>
      <Text numberOfLines={1} style={[styles.name, { color: mine ? GOLD : colors.link }]}>
        {name}
      </Text>
      {text ? (
        <Text numberOfLines={2} style={[styles.text, { color: tone.mute }]}>
          {text}
        </Text>
      ) : null}
    </Tap>
  );
}

interface StoryProps {
  thumb?: string | null;
  text?: string | null;
  mine?: boolean;
}

/** The story that this message answers. It may be gone by now, so it opens nothing. */
export function StoryQuote({ thumb, text, mine }: StoryProps) {
  const { colors } = useTheme();
  const tone = useTone(mine);
  const picture = publicUrl('posts', thumb);
  return (
    <View style={[look(colors, mine), styles.story]}>
      <View style={styles.thumb}>
        {picture ? (
          <Picture source={{ uri: picture }} style={StyleSheet.absoluteFill} />
        ) : (
          <Icon name="albums" size={18} color={GOLD} />
        )}
      </View>
      <View style={styles.words}>
        <Text numberOfLines={1} style={[styles.name, { color: mine ? GOLD : colors.link }]}>
          {mine ? 'You replied to their story' : 'Replied to your story'}
        </Text>
        {text ? (
          <Text numberOfLines={2} style={[styles.text, { color: tone.mute }]}>
            {text}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  quote: { paddingVertical: 6, paddingHorizontal: 9, borderLeftWidth: 3, borderRadius: 8 },
  held: { opacity: 0.7 },
  name: { fontSize: 13, lineHeight: 18, fontWeight: '800' },
  text: { fontSize: 13, lineHeight: 18 },
  story: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  thumb: {
    width: 34,
    height: 48,
    borderRadius: 6,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#5B1260',
  },
  words: { flexShrink: 1 },
});
