import type { ReactNode } from 'react';
import { FlatList, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import type { MemberCard } from '#/core/people';
import { themed, useTheme } from '#/core/theme';
import type { LiveItem } from '#/social/people/lives';
import { StoryRing } from '#/social/StoryRing';
import { StoryThumb } from '#/social/stories/StoryThumb';
import type { Rail } from '#/social/stories/useRail';
import type { RailPerson } from '#/social/storyPeople';

const SIZE = 58;

export interface StoryRailProps {
  me: Pick<MemberCard, 'id' | 'name' | 'avatar_path'>;
  rail: Rail;
  /** For the member's own place: what everybody told last instead of their pictures, and nothing on a day without stories. */
  thumbs?: boolean;
  lives?: LiveItem[];
  /** The people of the rail, and the one that was tapped: as `StoryViewer` takes them. */
  onOpen(people: RailPerson[], start: number): void;
  /** The member wants to tell something. */
  onAdd(): void;
  onLive?(live: LiveItem): void;
}

interface ItemProps {
  name: string;
  label: string;
  onPress(): void;
  children: ReactNode;
}

function Item({ name, label, onPress, children }: ItemProps) {
  const styles = useStyles();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.item} held={styles.held}>
      {children}
      <Text maxFontSizeMultiplier={1.15} numberOfLines={1} style={styles.name}>
        {name}
      </Text>
    </Press>
  );
}

/** People with stories side by side, the member first, then who is live. */
export function StoryRail({ me, rail, thumbs, lives = [], onOpen, onAdd, onLive }: StoryRailProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { people, newest, more } = rail;
  const own = people.findIndex(({ user_id }) => user_id === me.id);
  const others = people.filter(({ user_id }) => user_id !== me.id);
  if (thumbs && !people.length) return null;

  const face = (id: string, name: string, path: string | null | undefined) => {
    const story = thumbs && newest.get(id);
    return story ? <StoryThumb story={story} size={SIZE} /> : <Avatar path={path} name={name} size={SIZE} />;
  };

  const title = thumbs ? 'My story' : 'Your story';
  const picture = face(me.id, me.name, me.avatar_path);
  const plus = <Icon name="add" size={18} color={colors.onGold} />;
  const first = (
    <View style={styles.row}>
      <View>
        <Item
          name={title}
          label={own < 0 ? `Add to ${title.toLowerCase()}` : title}
          onPress={own < 0 ? onAdd : () => onOpen(people, own)}
        >
          {thumbs && own < 0 ? (
            <View style={styles.bare}>{picture}</View>
          ) : (
            <StoryRing size={SIZE} seen={own < 0} gap={colors.bg}>
              {picture}
            </StoryRing>
          )}
        </Item>
        {own < 0 ? (
          <View style={[styles.plus, styles.sign]}>{plus}</View>
        ) : thumbs ? null : (
          <Press aria-label="Add to your story" onPress={onAdd} hitSlop={10} style={styles.plus}>
            {plus}
          </Press>
        )}
      </View>
      {lives.map((live) => (
        <Item
          key={live.id}
          name={firstName(live.host_name)}
          label={`${live.host_name} is live`}
          onPress={() => onLive?.(live)}
        >
          <StoryRing size={SIZE} live gap={colors.bg}>
            <Avatar path={live.host.avatar_path} name={live.host_name} size={SIZE} />
          </StoryRing>
          <Text allowFontScaling={false} style={styles.live}>
            LIVE
          </Text>
        </Item>
      ))}
    </View>
  );

  return (
    <FlatList
      keyboardShouldPersistTaps="handled"
      horizontal
      data={others}
      keyExtractor={({ user_id }) => user_id}
      ListHeaderComponent={first}
      // Stories may be films: only those in sight are played.
      initialNumToRender={6}
      windowSize={2}
      onEndReached={more}
      onEndReachedThreshold={2}
      showsHorizontalScrollIndicator={false}
      style={styles.rail}
      contentContainerStyle={styles.content}
      renderItem={({ item }) => (
        <Item
          name={thumbs ? firstName(item.name) : item.username || firstName(item.name)}
          label={`${item.name}'s story`}
          onPress={() => onOpen(people, people.indexOf(item))}
        >
          <StoryRing size={SIZE} seen={!item.unseen} gap={colors.bg}>
            {face(item.user_id, item.name, item.avatar_path)}
          </StoryRing>
        </Item>
      )}
    />
  );
}

const useStyles = themed(({ colors }) => ({
  rail: { flexGrow: 0 },
  content: { paddingHorizontal: 12, paddingVertical: 8 },
  row: { flexDirection: 'row' },
  item: { width: 78, alignItems: 'center', gap: 5, borderRadius: 14 },
  held: { opacity: 0.7 },
  /** As wide as with a ring. */
  bare: { padding: 4 },
  name: { maxWidth: 74, color: colors.ink, fontSize: 12, lineHeight: 16, fontWeight: '600' },
  plus: {
    position: 'absolute',
    top: 44,
    right: 6,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.bg,
    backgroundColor: colors.gold,
  },
  sign: { pointerEvents: 'none' },
  live: {
    position: 'absolute',
    top: 54,
    paddingHorizontal: 6,
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: colors.live,
    color: '#FFFFFF',
    fontSize: 10,
    lineHeight: 15,
    fontWeight: '900',
  },
}));
