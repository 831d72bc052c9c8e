import { useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Comments } from '#/community/comments/Comments';
import { setComments, toggleLike, useMarked } from '#/community/feed/marks';
import { savePost } from '#/community/share/data';
import { useAccount } from '#/core/account';
import { quietly, useAction, useOutcome } from '#/core/async';
import { short } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { ago } from '#/core/months';
import { Picture } from '#/core/Picture';
import { FadeLayer } from '#/core/sheets';
import { size, Theme } from '#/core/theme';
import { Toast } from '#/core/toast';
import { cached } from '#/core/videos';
import { useFocusInside } from '#/platform/focus';
import { VideoView } from '#/platform/video';
import { type FeedPost, removePost } from '#/social/posts/data';
import { postUrl } from '#/social/posts/mediaUrls';

interface Props {
  post: FeedPost;
  me: string;
  canRemove: boolean;
  leader: boolean;
  onClose(): void;
  onRemoved(): void;
}

/** One post of a member's page, with what can be done with it. */
export function PostViewer({ post: given, me, canRemove, leader, onClose, onRemoved }: Props) {
  const post = useMarked(given);
  const { height } = useWindowDimensions();
  const { top, bottom } = useInsets();
  const inside = useFocusInside<View>('Post');
  const outcome = useOutcome();
  const [account] = useAccount();
  const [talking, setTalking] = useState(false);
  const { id, kind, media_path, caption, liked, likes, comments, community, created_at } = post;
  const url = postUrl(media_path)!;
  const remove = useAction(async () => {
    await removePost(id);
    onRemoved();
  }, outcome);
  return (
    <Theme name="night">
      <FadeLayer onClose={onClose} ms={180} style={styles.behind}>
        <View
          ref={inside}
          role="dialog"
          aria-modal
          aria-label="Post"
          style={[styles.page, { paddingTop: top }]}
        >
          <View style={{ flexShrink: 1, height: 0.72 * height }}>
            {kind === 'image' ? (
              <Picture
                source={{ uri: url }}
                label={caption || 'Picture'}
                fit="contain"
                style={styles.media}
              />
            ) : (
              <VideoView source={cached(url)} playing loop controls style={styles.media} />
            )}
          </View>
          <View style={styles.words}>
            {caption ? (
              <ScrollView persistentScrollbar style={{ flexGrow: 0, maxHeight: 0.2 * height }}>
                <Text style={styles.caption}>{caption}</Text>
              </ScrollView>
            ) : null}
            <Text style={styles.time}>
              {ago(created_at)}
              {community ? ' · in Didaru Zodevod' : ''}
            </Text>
          </View>
          <View style={[styles.acts, { paddingBottom: bottom + 10 }]}>
            <Act
              icon={liked ? 'heart' : 'heart-outline'}
              label={short(likes)}
              says={liked ? 'Take your like back' : 'Like'}
              color={liked ? '#FE2C55' : undefined}
              onPress={() => {
                outcome.clear();
                toggleLike(post, outcome.fail);
              }}
            />
            <Act
              icon="chatbubble-outline"
              label={short(comments)}
              says="Comments"
              onPress={() => setTalking(true)}
            />
            <Act
              icon="download-outline"
              label="Save"
              onPress={() => quietly(() => savePost(post, me, outcome.say))}
            />
            {canRemove && (
              <Act icon="trash-outline" label="Remove" color="#FF8A80" onPress={() => void remove.go()} />
            )}
          </View>
          <IconButton
            icon="close"
            label="Close"
            onPress={onClose}
            style={[styles.close, { top: top + 10 }]}
          />
          <Toast text={outcome.text} bottom={bottom + 90} />
        </View>
      </FadeLayer>
      {talking && (
        <Comments
          post={post}
          me={me}
          leader={leader}
          myCard={account?.profile}
          onClose={() => setTalking(false)}
          onCount={(count) => setComments(id, count)}
        />
      )}
    </Theme>
  );
}

interface ActProps {
  icon: IconName;
  label: string;
  /** For screen readers, where the label is only a number. */
  says?: string;
  color?: string;
  onPress(): void;
}

const Act = ({ icon, label, says = label, color = '#FFFFFF', onPress }: ActProps) => (
  <Press aria-label={says} onPress={onPress} style={styles.act}>
    <Icon name={icon} size={26} color={color} />
    <Text style={styles.actText}>{label}</Text>
  </Press>
);

const styles = StyleSheet.create({
  behind: { backgroundColor: '#0B0410' },
  page: { ...(StyleSheet.absoluteFill as object) },
  media: { width: '100%', height: '100%' },
  words: { flexGrow: 1, gap: 3, paddingVertical: 10, paddingHorizontal: 20 },
  caption: { color: '#FFFFFF', fontSize: size.body, lineHeight: 21 },
  time: { color: 'rgba(255,255,255,0.7)', fontSize: size.small },
  acts: { flexDirection: 'row', justifyContent: 'space-evenly' },
  act: { minWidth: 60, minHeight: 48, alignItems: 'center', gap: 3 },
  actText: { color: '#FFFFFF', fontSize: size.small, fontWeight: '700' },
  close: { position: 'absolute', right: 14 },
});
