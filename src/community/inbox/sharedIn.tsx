import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { IconButton } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { useRows } from '#/core/rows';
import { FadeLayer } from '#/core/sheets';
import { cached } from '#/core/videos';
import { VideoView } from '#/platform/video';
import type { MessageRow } from '#/social/message';
import { Tap } from '#/social/players/Tap';
import { postById } from '#/social/posts/data';
import { postUrl, thumbOf } from '#/social/posts/mediaUrls';

/** What a message of the feed carries besides words; null for words. */
export function sharedIn(m: MessageRow, onOpenPost: (id: string) => void) {
  const { kind, post_id } = m as { kind: string; post_id?: string | null };
  if (kind === 'post') return <SharedPost id={post_id ?? ''} words={m.body ?? ''} onOpen={onOpenPost} />;
  const uri = postUrl(m.media_path);
  if (!uri) return null;
  if (kind === 'video') return <SharedVideo uri={uri} />;
  return <Picture source={{ uri }} label="Picture" style={styles.square} />;
}

function SharedVideo({ uri }: { uri: string }) {
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <Tap aria-label="Play video" onPress={() => setOpen(true)} style={[styles.square, styles.dark]}>
        <Icon name="play-circle" size={52} color="#FFFFFF" />
        <Text style={styles.word}>Video</Text>
      </Tap>
      {open && (
        <FadeLayer onClose={close} ms={180} style={styles.black}>
          <VideoView source={cached(uri)} playing controls style={StyleSheet.absoluteFill} />
          <IconButton icon="close" label="Close" onPress={close} style={styles.close} />
        </FadeLayer>
      )}
    </>
  );
}

function SharedPost({ id, words, onOpen }: { id: string; words: string; onOpen(id: string): void }) {
  const {
    data: post,
    error,
    loading,
  } = useRows(['shared-post', id], () => postById(id), { when: id !== '' });
  const known = !error && !loading;
  const thumb = post && thumbOf(post);
  return (
    <Tap
      aria-label={known && !post ? 'This video was removed' : words}
      onPress={post ? () => onOpen(id) : undefined}
      style={styles.card}
    >
      {thumb ? (
        <Picture source={{ uri: thumb }} style={StyleSheet.absoluteFill} />
      ) : (
        <LinearGradient
          colors={['#5B1260', '#E0457B']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
      )}
      <LinearGradient colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.75)']} style={styles.shade} />
      <View style={styles.play}>
        <Icon name="play-circle" size={44} color="rgba(255,255,255,0.9)" />
      </View>
      <Text numberOfLines={2} style={styles.words}>
        {known && !post ? 'This video was removed' : words}
      </Text>
    </Tap>
  );
}

const styles = StyleSheet.create({
  square: { width: 200, height: 200, borderRadius: 14 },
  dark: { alignItems: 'center', justifyContent: 'center', gap: 4, backgroundColor: '#1B0320' },
  word: { color: '#FFFFFF', fontWeight: '700' },
  black: { backgroundColor: '#000000' },
  close: { position: 'absolute', top: 40, left: 14 },
  card: { width: 170, height: 240, overflow: 'hidden', borderRadius: 14, justifyContent: 'flex-end' },
  shade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 120 },
  play: { position: 'absolute', top: '32%', alignSelf: 'center' },
  words: { margin: 10, color: '#FFFFFF', fontSize: 13, lineHeight: 17, fontWeight: '700' },
});
