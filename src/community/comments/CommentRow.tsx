import { Text, View } from 'react-native';
import { ROSE } from '#/community/clip/look';
import { useHearted } from '#/community/comments/useComments';
import { Avatar } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ago } from '#/core/months';
import { Picture } from '#/core/Picture';
import { ScriptureText } from '#/core/ScriptureText';
import { themed, useTheme } from '#/core/theme';
import { publicUrl } from '#/core/uploads';
import { groupOf } from '#/platform/focus';
import { parseSticker } from '#/social/bodies';
import { Track } from '#/social/players/Track';
import type { PostComment } from '#/social/posts/comments';
import { postUrl } from '#/social/posts/mediaUrls';
import { Sticker } from '#/social/Sticker';

const UNSAID = '📷 Picture';

interface Props {
  comment: PostComment;
  /** The comment's author wrote the post, too. */
  creator: boolean;
  canDelete: boolean;
  onHeart(on: boolean): void;
  onReply(): void;
  onDelete(): void;
  onPerson?(): void;
  onMention?(tag: string): void;
  /** Before a Bible reference leads away. */
  onLeave(): void;
}

function Said({ comment, onMention, onLeave }: Pick<Props, 'comment' | 'onMention' | 'onLeave'>) {
  const styles = useStyles();
  const { kind, media_path, body, seconds } = comment;
  const sticker = parseSticker(body);
  const words = (
    <ScriptureText style={styles.text} onMention={onMention} before={onLeave}>
      {body}
    </ScriptureText>
  );
  if (kind === 'voice' && media_path)
    return <Track url={publicUrl('voice-notes', media_path)!} seconds={seconds} />;
  if (kind === 'image' && media_path)
    return (
      <>
        <Picture source={{ uri: postUrl(media_path)! }} label="Picture" style={styles.picture} />
        {body && body !== UNSAID ? words : null}
      </>
    );
  return sticker ? <Sticker id={sticker} size={104} /> : words;
}

export function CommentRow(props: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { creator, canDelete, onPerson } = props;
  const comment = useHearted(props.comment);
  const reply = comment.reply_to !== null;
  const hearts = Number(comment.hearts);
  const name = comment.username || comment.name;
  return (
    <View {...groupOf(`Comment by ${comment.name}`)} style={[styles.row, reply && styles.reply]}>
      <Press aria-label={`${comment.name}'s profile`} onPress={onPerson} disabled={!onPerson}>
        <Avatar path={comment.avatar_path} name={comment.name} size={reply ? 26 : 34} />
      </Press>
      <View style={styles.middle}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
          {creator && <Text style={{ color: ROSE }}> · Creator</Text>}
        </Text>
        <Said {...props} />
        <View style={styles.meta}>
          <Text style={styles.small}>{ago(comment.created_at)}</Text>
          <Press aria-label={`Reply to ${name}`} onPress={props.onReply} hitSlop={10}>
            <Text style={[styles.small, styles.action]}>Reply</Text>
          </Press>
          {canDelete && (
            <Press aria-label="Delete this comment" onPress={props.onDelete} hitSlop={10}>
              <Text style={[styles.small, styles.action]}>Delete</Text>
            </Press>
          )}
        </View>
      </View>
      <Press
        aria-label="Heart this comment"
        aria-pressed={comment.hearted}
        onPress={() => props.onHeart(!comment.hearted)}
        style={styles.heart}
      >
        <Icon
          name={comment.hearted ? 'heart' : 'heart-outline'}
          size={19}
          color={comment.hearted ? ROSE : colors.mute}
        />
        {hearts > 0 && <Text style={styles.count}>{hearts}</Text>}
      </Press>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', gap: 10, paddingVertical: 8 },
  reply: { marginLeft: 44 },
  middle: { flex: 1, minWidth: 0, gap: 3 },
  name: { color: colors.mute, fontSize: 13, lineHeight: 17, fontWeight: '700' },
  text: { color: colors.ink, fontSize: 15, lineHeight: 20.5 },
  picture: { width: 170, height: 170, marginVertical: 2, borderRadius: 14, backgroundColor: colors.line },
  meta: { flexDirection: 'row', alignItems: 'center', gap: 16, minHeight: 22 },
  small: { color: colors.mute, fontSize: 12.5, lineHeight: 17 },
  action: { fontWeight: '700' },
  heart: { width: 40, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  count: { color: colors.mute, fontSize: 11.5, lineHeight: 15, fontWeight: '600' },
}));
