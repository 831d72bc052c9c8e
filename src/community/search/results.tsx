import { Text, View } from 'react-native';
import { useMarked } from '#/community/feed/marks';
import { PostTile } from '#/community/feed/PostTile';
import type { FeedItem } from '#/community/feed/post';
import { dateText, type Sound, type Tag } from '#/community/search/found';
import { Avatar } from '#/core/Avatar';
import { plural, short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import type { MemberCard } from '#/core/people';
import { themed, useTheme } from '#/core/theme';
import type { LiveItem } from '#/social/people/lives';

interface CardProps {
  post: FeedItem;
  width: number;
  onPress(): void;
}

export function Card({ post: given, width, onPress }: CardProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const post = useMarked(given);
  const { caption, name, username, kind } = post;
  return (
    <Press aria-label={caption || `Post by ${name}`} onPress={onPress} style={{ width }} held={styles.held}>
      <PostTile post={post} width={width} height={Math.round(1.42 * width)} corner={14}>
        <View style={styles.kind}>
          <Icon name={kind === 'image' ? 'images' : 'play'} size={13} color="#FFFFFF" />
        </View>
      </PostTile>
      {caption ? (
        <Text numberOfLines={2} style={styles.caption}>
          {caption}
        </Text>
      ) : null}
      <View style={styles.row}>
        <Avatar path={post.avatar_path} name={name} size={20} />
        <View style={styles.by}>
          <Text numberOfLines={1} style={[styles.small, styles.who]}>
            {username || name}
          </Text>
          <Text style={[styles.small, styles.whole]}>· {dateText(post.created_at)}</Text>
        </View>
        <Icon name="heart-outline" size={14} color={colors.mute} />
        <Text style={styles.small}>{short(post.likes)}</Text>
      </View>
    </Press>
  );
}

export function Person({ card, onPress }: { card: MemberCard; onPress(): void }) {
  const { username, role_title } = card;
  const line = [username && `@${username}`, role_title].filter(Boolean).join('\u00a0\u00a0·  ');
  return <PersonRow card={card} size={50} line={line} onPress={onPress} />;
}

export function LiveRow({ live, onPress }: { live: LiveItem; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Press
      aria-label={`${live.title}, live by ${live.host_name}`}
      onPress={onPress}
      style={styles.line}
      held={styles.held}
    >
      <View>
        <Avatar path={live.host.avatar_path} name={live.host_name} size={50} />
        <Text style={styles.live}>LIVE</Text>
      </View>
      <View style={styles.grow}>
        <Text numberOfLines={1} style={ui.strong}>
          {live.title}
        </Text>
        <Text numberOfLines={1} style={ui.mute}>
          {live.host_name}
        </Text>
      </View>
    </Press>
  );
}

export function SoundRow({ sound: { post, uses }, onPress }: { sound: Sound; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const by = post.username ? `@${post.username}` : post.name;
  return (
    <Press onPress={onPress} style={styles.line} held={styles.held}>
      <PostTile post={post} width={56} height={56} corner={12}>
        <View style={styles.notes}>
          <Icon name="musical-notes" size={20} color="#FFFFFF" />
        </View>
      </PostTile>
      <View style={styles.grow}>
        <Text numberOfLines={1} style={ui.strong}>
          Original sound · {by}
        </Text>
        <Text numberOfLines={1} style={ui.mute}>
          {post.caption || dateText(post.created_at)}
          {uses > 0 && `  ·  used in ${plural(uses, 'video')}`}
        </Text>
      </View>
    </Press>
  );
}

export function TagRow({ tag: { tag, count }, onPress }: { tag: Tag; onPress(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Press onPress={onPress} style={styles.line} held={styles.held}>
      <View style={styles.hash}>
        <Text style={[ui.h, { marginTop: 0, color: colors.primary }]}>#</Text>
      </View>
      <View style={styles.grow}>
        <Text numberOfLines={1} style={ui.strong}>
          {tag}
        </Text>
        <Text style={ui.mute}>{plural(count, 'post')}</Text>
      </View>
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  held: { opacity: 0.75 },
  kind: {
    position: 'absolute',
    top: 8,
    right: 8,
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  caption: { marginTop: 7, color: colors.ink, fontSize: 14, lineHeight: 18.5, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 5, marginTop: 5 },
  small: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  grow: { flex: 1, minWidth: 0 },
  by: { flex: 1, minWidth: 0, flexDirection: 'row', gap: 4 },
  who: { flexShrink: 1 },
  whole: { flexShrink: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 68, borderRadius: 12 },
  live: {
    position: 'absolute',
    bottom: -4,
    alignSelf: 'center',
    paddingHorizontal: 6,
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: colors.live,
    color: '#FFFFFF',
    fontSize: 10,
    lineHeight: 15,
    fontWeight: '900',
  },
  notes: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.3)',
  },
  hash: {
    width: 50,
    height: 50,
    borderRadius: 25,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.raised,
  },
}));
