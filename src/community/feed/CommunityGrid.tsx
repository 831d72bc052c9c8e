import { FlatList, RefreshControl, Text, useWindowDimensions, View } from 'react-native';
import { ROSE } from '#/community/clip/look';
import { FeedEmpty } from '#/community/feed/FeedEmpty';
import { useMarked } from '#/community/feed/marks';
import { PostTile, Views } from '#/community/feed/PostTile';
import type { FeedItem } from '#/community/feed/post';
import { Avatar } from '#/core/Avatar';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Theme, themed, useTheme } from '#/core/theme';

/** Every third tile is taller, whichever column it falls into. */
export const tileHeight = (index: number, width: number): number =>
  Math.round(width * (index % 3 ? 1.25 : 1.45));

interface Props {
  items: FeedItem[];
  /** Why the videos could not be read. */
  error?: string;
  onOpen(index: number): void;
  onRefresh(): void;
}

function Tile({
  post: given,
  index,
  width,
  onPress,
}: {
  post: FeedItem;
  index: number;
  width: number;
  onPress(): void;
}) {
  const styles = useStyles();
  const { colors } = useTheme();
  const post = useMarked(given);
  const { caption, my_reaction, name, username } = post;
  return (
    <Press aria-label={caption || 'Video'} onPress={onPress} style={{ width }} held={styles.held}>
      <PostTile post={post} width={width} height={tileHeight(index, width)} corner={6}>
        <Views of={post.views} />
      </PostTile>
      <Text numberOfLines={2} style={styles.caption}>
        {caption || ' '}
      </Text>
      <View style={styles.row}>
        <Avatar path={post.avatar_path} name={name} size={18} />
        <Text numberOfLines={1} style={styles.name}>
          {username || name}
        </Text>
        <Icon
          name={my_reaction ? 'heart' : 'heart-outline'}
          size={14}
          color={my_reaction ? ROSE : colors.mute}
        />
        <Text style={styles.small}>{short(post.likes)}</Text>
      </View>
    </Press>
  );
}

const COLUMN = 200;

function Grid({ items, error, onOpen, onRefresh }: Props) {
  const styles = useStyles();
  const window = useWindowDimensions();
  const columns = Math.max(2, Math.floor(Math.min(window.width, 1100) / (COLUMN + 60)));
  const width = (Math.min(window.width, 1100) - 6 * (columns + 1)) / columns;
  if (!items.length)
    return (
      <View style={styles.ground}>
        <FeedEmpty
          icon="grid"
          title={error || 'Nothing here yet'}
          text={error ? 'Tap to try again.' : 'Videos from the church family appear here as a grid.'}
          action="Refresh"
          onAction={onRefresh}
        />
      </View>
    );
  return (
    <FlatList
      key={columns}
      data={items}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      style={styles.ground}
      contentContainerStyle={styles.content}
      columnWrapperStyle={styles.line}
      refreshControl={<RefreshControl refreshing={false} onRefresh={onRefresh} />}
      renderItem={({ item, index }) => (
        <Tile post={item} index={index} width={width} onPress={() => onOpen(index)} />
      )}
    />
  );
}

/** The videos of the whole church side by side; light like a wall with pictures. */
export const CommunityGrid = (props: Props) => (
  <Theme name="light">
    <Grid {...props} />
  </Theme>
);

const useStyles = themed(({ colors }) => ({
  ground: { flex: 1, backgroundColor: '#FFFFFF' },
  // The modes lie over its head.
  content: { alignSelf: 'center', gap: 10, paddingTop: 64, paddingBottom: 20, paddingHorizontal: 6 },
  line: { gap: 6 },
  held: { opacity: 0.8 },
  caption: {
    minHeight: 36,
    marginTop: 6,
    paddingHorizontal: 2,
    color: colors.ink,
    fontSize: 13.5,
    lineHeight: 18,
    fontWeight: '600',
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 5, paddingHorizontal: 2, marginTop: 3 },
  name: { flex: 1, minWidth: 0, color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  small: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
}));
