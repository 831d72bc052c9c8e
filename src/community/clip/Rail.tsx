import { type ReactNode, useRef, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import type { ClipActions } from '#/community/clip/actions';
import { OVER_VIDEO, ROSE } from '#/community/clip/look';
import { ReactionPicker } from '#/community/clip/ReactionPicker';
import type { FeedItem } from '#/community/feed/post';
import { Avatar } from '#/core/Avatar';
import { short } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { NATIVE } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { emojiOf, type ReactionKey } from '#/social/posts/reactions';
import { StoryRing } from '#/social/StoryRing';

interface RailBtnProps {
  icon: IconName;
  label?: string;
  onPress(): void;
  color?: string;
  a11y: string;
}

export function RailBtn({ icon, label, onPress, color = '#FFFFFF', a11y }: RailBtnProps) {
  return (
    <Press aria-label={a11y} onPress={onPress} style={styles.button} held={styles.held}>
      <Icon name={icon} size={35} color={color} style={styles.sign} />
      {label !== undefined && <Word>{label}</Word>}
    </Press>
  );
}

const Word = ({ children }: { children: ReactNode }) => (
  <Text allowFontScaling={false} style={styles.word}>
    {children}
  </Text>
);

const ROUND = [
  { to: 1, ms: 4500 },
  { to: 0, ms: 0 },
];
const TURN = ramp(0, 360);

/** The size of a heart that springs when `pop` is called, as after a reaction. */
export function usePop() {
  const scale = useRef(new Animated.Value(1)).current;
  const pop = () => {
    scale.setValue(0.6);
    Animated.spring(scale, { toValue: 1, friction: 3, useNativeDriver: NATIVE }).start();
  };
  return { scale, pop };
}

interface Props {
  post: FeedItem;
  me: string;
  active: boolean;
  muted: boolean;
  on: ClipActions;
  heart: ReturnType<typeof usePop>;
}

/** What can be done with a clip, one below the other at its right edge. */
export function Rail({ post, me, active, muted, on, heart }: Props) {
  const [picking, setPicking] = useState(false);
  const onSide = useWide().short;
  const { name, avatar_path, has_story, following, my_reaction } = post;
  const react = (kind: ReactionKey) => {
    on.onReact(post, kind);
    heart.pop();
  };
  return (
    <View style={[styles.rail, onSide && styles.pairs]}>
      <View>
        <Press
          aria-label={has_story ? `${name}'s story` : `${name}'s profile`}
          onPress={() => (has_story ? on.onStory(post) : on.onProfile(post))}
          style={styles.author}
        >
          {has_story ? (
            <StoryRing size={44}>
              <Avatar path={avatar_path} name={name} size={44} />
            </StoryRing>
          ) : (
            <Avatar path={avatar_path} name={name} size={48} style={styles.white} />
          )}
        </Press>
        {post.user_id !== me && !following && (
          <Press aria-label="Follow" onPress={() => on.onFollow(post)} hitSlop={8} style={styles.follow}>
            <Icon name="add" size={16} color="#FFFFFF" />
          </Press>
        )}
      </View>

      <Press
        aria-label="React. Hold for Amen, Praying and more"
        aria-pressed={my_reaction !== null}
        onPress={() => react((my_reaction as ReactionKey | null) ?? 'heart')}
        onLongPress={() => setPicking(true)}
        delayLongPress={280}
        style={styles.button}
      >
        <Animated.View style={{ transform: [{ scale: heart.scale }] }}>
          {my_reaction && my_reaction !== 'heart' ? (
            <Text allowFontScaling={false} style={styles.emoji}>
              {emojiOf(my_reaction)}
            </Text>
          ) : (
            <Icon name="heart" size={37} color={my_reaction ? ROSE : '#FFFFFF'} style={styles.sign} />
          )}
        </Animated.View>
        <Word>{short(post.likes)}</Word>
      </Press>

      <RailBtn
        icon="chatbubble-ellipses"
        label={short(post.comments)}
        a11y="Comments"
        onPress={() => on.onComments(post)}
      />
      <RailBtn
        icon="bookmark"
        label={short(post.saves)}
        color={post.saved ? GOLD : undefined}
        a11y="Favourite"
        onPress={() => on.onSave(post)}
      />
      <RailBtn icon="arrow-redo" label="Share" a11y="Share" onPress={() => on.onShare(post)} />

      {post.kind !== 'image' && (
        <Press
          aria-label="Open this sound. Hold to mute"
          onPress={() => on.onSound(post)}
          onLongPress={on.onToggleMute}
        >
          <Moving steps={ROUND} repeat on={active} turn={TURN} style={styles.disc}>
            <Avatar path={avatar_path} name={name} size={24} />
          </Moving>
          {muted && (
            <View style={styles.muted}>
              <Icon name="volume-mute" size={12} color="#FFFFFF" />
            </View>
          )}
        </Press>
      )}

      {picking && (
        <ReactionPicker
          mine={my_reaction}
          onClose={() => setPicking(false)}
          onPick={(kind) => {
            setPicking(false);
            react(kind);
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rail: { position: 'absolute', right: 6, bottom: 50, width: 60, alignItems: 'center', gap: 14 },
  /** A phone on its side has no height for all of them. */
  pairs: { width: 124, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  button: { minWidth: 48, alignItems: 'center', gap: 1 },
  held: { opacity: 0.7 },
  sign: OVER_VIDEO,
  word: {
    color: '#FFFFFF',
    fontSize: 12.5,
    lineHeight: 17,
    fontWeight: '700',
    ...OVER_VIDEO,
  },
  author: { marginBottom: 8, borderRadius: 30 },
  white: { borderWidth: 1.5, borderColor: '#FFFFFF' },
  follow: {
    position: 'absolute',
    bottom: -2,
    alignSelf: 'center',
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: ROSE,
  },
  emoji: { fontSize: 33, lineHeight: 40 },
  disc: {
    width: 46,
    height: 46,
    borderRadius: 23,
    borderWidth: 9,
    borderColor: '#17171B',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#2B2B31',
  },
  muted: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: ROSE,
  },
});
