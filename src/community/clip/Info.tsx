import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { ClipActions } from '#/community/clip/actions';
import { OVER_VIDEO } from '#/community/clip/look';
import { VerseSpotlight } from '#/community/clip/VerseSpotlight';
import { type FeedItem, folded } from '#/community/feed/post';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Around, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { ago } from '#/core/months';
import { ScriptureText } from '#/core/ScriptureText';
import { GOLD } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const WALK = [
  { to: 1, ms: 7000, wait: 800 },
  { to: 0, ms: 0 },
];
/** How far the words stand above the lower edge. */
export const FOOT = 46;
const LEFT = ramp(0, -180);

/** One line that walks by. It rests while nobody looks. */
export function Marquee({ text, on }: { text: string; on: boolean }) {
  return (
    <View style={styles.sound}>
      <Icon name="musical-notes" size={15} color="#FFFFFF" />
      <View style={styles.window}>
        <Moving steps={WALK} repeat on={on} x={LEFT} style={styles.band}>
          <Text numberOfLines={1} style={styles.small}>
            {text}
            {'     '}
            {text}
          </Text>
        </Moving>
      </View>
    </View>
  );
}

/** Whose sound it is, and how often the video was seen. */
export function soundLine({ name, username, sound_by, views }: FeedItem): string {
  const by = sound_by || (username ? `${name} (@${username})` : name);
  return `original sound · ${by} · ${short(views)} views`;
}

/** Who made a clip and what they say of it, at its foot. */
export function Info({
  post,
  near,
  active,
  on,
  onHeight,
}: {
  post: FeedItem;
  near: boolean;
  active: boolean;
  on: ClipActions;
  onHeight?(height: number): void;
}) {
  const [open, setOpen] = useState(false);
  const onSide = useWide().short;
  const { name, caption } = post;
  const toProfile = () => on.onProfile(post);
  return (
    <View
      onLayout={onHeight && (({ nativeEvent }) => onHeight(nativeEvent.layout.height))}
      style={[styles.info, onSide && styles.besidePairs]}
    >
      {near && <VerseSpotlight caption={caption} />}
      <Around onPress={toProfile} style={styles.row}>
        <VerifiedName
          name={name}
          label={`${name}, ${ago(post.created_at)}`}
          onPress={toProfile}
          verified={post.is_verified}
          size={15}
          numberOfLines={1}
          style={styles.name}
        />
        <Text style={[styles.small, styles.age]}>· {ago(post.created_at)}</Text>
      </Around>
      {caption ? (
        <Around onPress={() => setOpen(!open)}>
          <ScriptureText style={styles.caption} linkStyle={styles.link}>
            {open ? caption : folded(caption)}
          </ScriptureText>
        </Around>
      ) : null}
      {post.kind !== 'image' && (
        <Press aria-label="Open this sound" onPress={() => on.onSound(post)} style={styles.line}>
          <Marquee text={soundLine(post)} on={active} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  info: { position: 'absolute', left: 12, right: 78, bottom: FOOT, gap: 6, pointerEvents: 'box-none' },
  besidePairs: { right: 142 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6, alignSelf: 'flex-start', maxWidth: '100%' },
  name: { flexShrink: 1, color: '#FFFFFF', fontSize: 16.5, lineHeight: 22, fontWeight: '800', ...OVER_VIDEO },
  small: { color: '#FFFFFF', fontSize: 13.5, lineHeight: 18, fontWeight: '600', ...OVER_VIDEO },
  age: { flexShrink: 0 },
  caption: { color: '#FFFFFF', fontSize: 15, lineHeight: 20.5, ...OVER_VIDEO },
  link: { color: GOLD, fontWeight: '900' },
  line: { alignSelf: 'flex-start', maxWidth: '82%' },
  sound: { flexDirection: 'row', alignItems: 'center', gap: 7, minHeight: 22 },
  window: { flexShrink: 1, overflow: 'hidden' },
  band: { width: 900 },
});
