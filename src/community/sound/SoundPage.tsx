import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { PostTile, Views } from '#/community/feed/PostTile';
import { type FeedItem, withExtras } from '#/community/feed/post';
import { Avatar } from '#/core/Avatar';
import { quietly, useLatest } from '#/core/async';
import { mmss, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, IconButton, Press, useUi } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { Picture } from '#/core/Picture';
import { SlidePage } from '#/core/sheets';
import { GOLD, Theme } from '#/core/theme';
import { useAudio } from '#/platform/audio';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { shareText } from '#/platform/share';
import { extras, type SoundInfo, soundInfo, soundsReady } from '#/social/posts/data';
import { postUrl, thumbOf } from '#/social/posts/mediaUrls';

const ROUND = [
  { to: 1, ms: 3500 },
  { to: 0, ms: 0 },
];
const TURN = ramp(0, 360);

export interface SoundPageProps {
  /** The post that the sound comes from. */
  origin: string;
  onClose(): void;
  onProfile(id: string): void;
  onOpen(list: FeedItem[], index: number): void;
  onUse(): void;
  onSave(id: string): void;
}

interface Sound extends Omit<SoundInfo, 'posts'> {
  posts: FeedItem[];
  /** Other videos can take this sound. */
  ready: boolean;
}

async function read(origin: string): Promise<Sound | null> {
  const [info, ready] = await Promise.all([soundInfo(origin), soundsReady().catch(() => true)]);
  if (!info) return null;
  const more = await extras(info.posts.map(({ id }) => id)).catch(() => ({}));
  return { ...info, ready, posts: withExtras(info.posts, more) };
}

/** "12 videos · 0:07" */
export const countLine = (count: number, seconds: number | null): string =>
  plural(count, 'video') + (seconds ? ` · ${mmss(seconds)}` : '');

/** It turns from tap to tap, also when the sound has come to its end. */
function Disc({ sound: { origin, who } }: { sound: Sound }) {
  const { player, state } = useAudio(postUrl(origin.media_path));
  const [playing, setPlaying] = useState(false);
  const thumb = thumbOf(origin);
  useEffect(() => () => player?.pause(), [player]);
  const toggle = () => {
    if (!player) return;
    if (playing) player.pause();
    else {
      if (state.ended) player.seek(0);
      player.play();
    }
    setPlaying(!playing);
  };
  return (
    <Press aria-label={playing ? 'Pause sound' : 'Play sound'} onPress={toggle} style={styles.middle}>
      <Moving steps={ROUND} repeat on={playing} turn={TURN} style={styles.disc}>
        {thumb ? (
          <Picture source={{ uri: thumb }} style={styles.thumb} />
        ) : (
          <Avatar path={who.avatar_path} name={who.name} size={70} />
        )}
      </Moving>
      <View style={styles.badge}>
        <Icon name={playing ? 'pause' : 'play'} size={17} color="#FFFFFF" />
      </View>
    </Press>
  );
}

function Page({ origin, onProfile, onOpen, onUse, onSave, leave }: SoundPageProps & { leave(): void }) {
  const ui = useUi();
  const { top, bottom } = useInsets();
  const width = Math.min(useWindowDimensions().width, 760);
  /** Undefined while it is being read, null when there is none. */
  const [sound, setSound] = useState<Sound | null>();
  const latest = useLatest();
  useEffect(() => latest(read(origin), setSound, () => setSound(null)), [origin]);
  const tile = Math.floor((width - 4) / 3);
  const name = sound?.who.name ?? '';

  return (
    <>
      <LinearGradient colors={['#F4E3F7', '#FFFFFF']} style={[styles.head, { paddingTop: top + 6 }]}>
        <IconButton icon="chevron-back" label="Back" onPress={leave} bare />
        <IconButton
          icon="share-outline"
          label="Share"
          onPress={() =>
            quietly(() =>
              shareText(`🎵 original sound${name && ` by ${name}`} on Didaru Zodevod (Halvo Orvane app)`),
            )
          }
          bare
        />
      </LinearGradient>
      {sound === undefined && <ActivityIndicator color="#7B1E83" aria-label="Loading" style={styles.wait} />}
      {sound === null && <Text style={[ui.emptyText, styles.wait]}>This sound is not available.</Text>}
      {sound && (
        <>
          <FlatList
            data={sound.posts}
            numColumns={3}
            keyExtractor={({ id }) => id}
            style={{ width, alignSelf: 'center' }}
            contentContainerStyle={{ gap: 2, paddingBottom: 110 + bottom }}
            columnWrapperStyle={{ gap: 2 }}
            ListHeaderComponent={
              <View style={styles.about}>
                <Disc sound={sound} />
                <Text role="heading" style={ui.emptyTitle}>
                  original sound
                </Text>
                <Press onPress={() => onProfile(sound.who.id)} style={styles.who}>
                  <Avatar path={sound.who.avatar_path} name={name} size={20} />
                  <Text style={[ui.body, styles.name]}>
                    {name}
                    {sound.who.username ? <Text style={ui.mute}>{`  @${sound.who.username}`}</Text> : null}
                  </Text>
                </Press>
                <Text style={ui.mute}>{countLine(sound.count, sound.origin.seconds)}</Text>
                <Button
                  outline
                  icon="bookmark-outline"
                  title="Save to Favourites"
                  onPress={() => onSave(origin)}
                  style={styles.save}
                />
              </View>
            }
            ListEmptyComponent={
              <Text style={[ui.emptyText, styles.wait]}>Be the first to make a video with this sound.</Text>
            }
            renderItem={({ item, index }) => (
              <Press aria-label={item.caption || 'Video'} onPress={() => onOpen(sound.posts, index)}>
                <PostTile post={item} width={tile} height={Math.round(1.33 * tile)}>
                  {item.id === origin && <Text style={styles.original}>Original</Text>}
                  <Views of={item.views} />
                </PostTile>
              </Press>
            )}
          />
          {sound.ready && (
            <LinearGradient
              colors={['rgba(255,255,255,0)', '#FFFFFF']}
              style={[styles.foot, { paddingBottom: bottom + 16 }]}
            >
              <Press onPress={onUse} style={styles.use} held={ui.disabled}>
                <LinearGradient
                  colors={['#7B1E83', '#E0457B']}
                  start={[0, 0]}
                  end={[1, 0]}
                  style={styles.useFill}
                >
                  <Icon name="videocam" size={21} color="#FFFFFF" />
                  <Text style={styles.useText}>Use this sound</Text>
                </LinearGradient>
              </Press>
            </LinearGradient>
          )}
        </>
      )}
    </>
  );
}

/** One sound, and the videos that are made with it. */
export const SoundPage = (props: SoundPageProps) => (
  <Theme name="light">
    <SlidePage label="Sound" onClose={props.onClose} style={{ backgroundColor: '#FFFFFF' }}>
      {(leave) => <Page {...props} leave={leave} />}
    </SlidePage>
  </Theme>
);

const styles = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 10, paddingBottom: 14 },
  wait: { marginTop: 40, paddingHorizontal: 24 },
  about: { alignItems: 'center', gap: 8, paddingBottom: 22 },
  middle: { borderRadius: 60 },
  disc: {
    width: 120,
    height: 120,
    borderRadius: 60,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#1D1A20',
  },
  thumb: { width: 80, height: 80, borderRadius: 40 },
  badge: {
    position: 'absolute',
    right: 2,
    bottom: 2,
    width: 36,
    height: 36,
    borderRadius: 18,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#E0457B',
  },
  who: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 36, marginHorizontal: 20 },
  name: { flexShrink: 1 },
  save: { alignSelf: 'center', marginTop: 4 },
  original: {
    position: 'absolute',
    top: 6,
    left: 6,
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: GOLD,
    color: '#1B0320',
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '800',
  },
  foot: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    paddingTop: 26,
    paddingHorizontal: 20,
    pointerEvents: 'box-none',
  },
  use: { width: '100%', maxWidth: 440 },
  useFill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 52,
    borderRadius: 26,
  },
  useText: { color: '#FFFFFF', fontSize: 16.5, lineHeight: 22, fontWeight: '800' },
});
