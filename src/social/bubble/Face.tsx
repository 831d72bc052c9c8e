import { StyleSheet } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { OnlineDot, Press } from '#/core/kit';
import { useTheme } from '#/core/theme';
import { StoryRing } from '#/social/StoryRing';
import { useStoryPeople } from '#/social/storyPeople';

/** What a bubble shows of the member who wrote. */
export interface Author {
  id: string;
  name: string;
  avatar_path?: string | null;
  verified?: boolean | null;
  online?: boolean;
  /** When they were last here, in words. */
  seen?: string;
}

/** The author's picture beside a message, with the ring of a story and the dot of being online. */
export function Face({ who, onPress }: { who: Author; onPress?(): void }) {
  const { colors } = useTheme();
  const story = useStoryPeople(who.id);
  return (
    <Press
      aria-label={`View ${who.name}'s profile`}
      onPress={onPress}
      hitSlop={4}
      style={story ? styles.ringed : null}
    >
      {story ? (
        <StoryRing size={30} gap={colors.bg}>
          <Avatar path={who.avatar_path} name={who.name} size={30} />
        </StoryRing>
      ) : (
        <Avatar path={who.avatar_path} name={who.name} size={32} />
      )}
      {who.online ? <OnlineDot style={story ? styles.dotOnRing : styles.dot} /> : null}
    </Press>
  );
}

const styles = StyleSheet.create({
  // The ring may not push the bubbles of this author out of line.
  ringed: { margin: -3 },
  dot: { right: -2, bottom: -2 },
  dotOnRing: { right: 1, bottom: 1 },
});
