import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import type { MemberCard } from '#/core/people';
import { GOLD, radius, size, themed, useTheme } from '#/core/theme';
import { avatarUrl } from '#/core/uploads';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { StoryRing } from '#/social/StoryRing';

export type OwnPicture = 'cover' | 'avatar';

interface Props {
  card: Partial<MemberCard>;
  name: string;
  hasStory: boolean;
  counts: { posts: number; followers: number; following: number };
  /** The member's own page: which picture is on its way, and what changes one. */
  own: { busy: OwnPicture | null; change(kind: OwnPicture): void } | null;
  onPicture(uri: string): void;
  onStory(): void;
}

/** Cover, picture and counts. */
export function Head({ card, name, hasStory, counts, own, onPicture, onStory }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const cover = avatarUrl(card.cover_path);
  const picture = avatarUrl(card.avatar_path);
  // Small phones need the room for the counts.
  const large = useWindowDimensions().width < 400 ? 92 : 108;
  const seePicture = () => picture && onPicture(picture);
  return (
    <View>
      {cover ? (
        <Press aria-label="Cover photo" onPress={() => onPicture(cover)} style={styles.cover}>
          <Picture source={{ uri: cover }} style={StyleSheet.absoluteFill} />
        </Press>
      ) : (
        <View style={styles.cover}>
          <Glow />
        </View>
      )}
      {own && (
        <Change
          label="Change cover photo"
          busy={own.busy === 'cover'}
          onPress={() => own.change('cover')}
          style={styles.onCover}
        />
      )}
      <View style={styles.row}>
        <View>
          {hasStory ? (
            <Press
              aria-label="See their story. Hold to see the picture"
              onPress={onStory}
              onLongPress={seePicture}
            >
              <StoryRing size={large} gap={colors.bg}>
                <Avatar path={card.avatar_path} name={name} size={large} />
              </StoryRing>
            </Press>
          ) : (
            <Press
              aria-label={picture ? 'Profile picture. Tap to see it bigger' : name}
              disabled={!picture}
              onPress={seePicture}
              onLongPress={seePicture}
              style={styles.ring}
            >
              <Avatar path={card.avatar_path} name={name} size={92} />
            </Press>
          )}
          {own && (
            <Change
              label="Change your profile picture"
              busy={own.busy === 'avatar'}
              onPress={() => own.change('avatar')}
              style={styles.onAvatar}
            />
          )}
        </View>
        <Tile count={counts.posts} label="Posts" />
        <Tile count={counts.followers} label="Followers" />
        <Tile count={counts.following} label="Following" />
      </View>
    </View>
  );
}

const BREATH = [
  { to: 1, ms: 2200, ease: ease.sineInOut },
  { to: 0, ms: 2200, ease: ease.sineInOut },
];

function Glow() {
  const active = useIsActive();
  return (
    <>
      <LinearGradient
        colors={['#22042A', '#5B1260', '#8A2A91']}
        start={[0, 0]}
        end={[1, 1]}
        style={StyleSheet.absoluteFill}
      />
      <Moving steps={BREATH} repeat on={active} opacity={ramp(0.25, 0.7)} style={StyleSheet.absoluteFill}>
        <LinearGradient
          colors={['rgba(249,178,51,0.55)', 'rgba(249,178,51,0)']}
          start={[1, 0]}
          end={[0.3, 1]}
          style={StyleSheet.absoluteFill}
        />
      </Moving>
    </>
  );
}

interface ChangeProps {
  label: string;
  busy: boolean;
  onPress(): void;
  style: object;
}

function Change({ label, busy, onPress, style }: ChangeProps): ReactNode {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={label}
      aria-busy={busy}
      disabled={busy}
      hitSlop={6}
      onPress={onPress}
      style={[styles.change, style]}
    >
      {busy ? (
        <ActivityIndicator size={16} color={colors.onGold} />
      ) : (
        <Icon name="camera" size={17} color={colors.onGold} />
      )}
    </Press>
  );
}

function Tile({ count, label }: { count: number; label: string }) {
  const styles = useStyles();
  return (
    <View accessible aria-label={`${count} ${label}`} style={styles.tile}>
      <Text style={styles.count}>{short(count)}</Text>
      <FitText maxFontSizeMultiplier={1.15} style={styles.label}>
        {label}
      </FitText>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  cover: { height: 170, overflow: 'hidden', borderRadius: radius.card },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 10, marginTop: -54, paddingLeft: 14 },
  ring: { padding: 4, borderRadius: 54, borderWidth: 3, borderColor: GOLD, backgroundColor: colors.bg },
  change: {
    position: 'absolute',
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
    borderWidth: 2,
    borderColor: colors.bg,
    backgroundColor: colors.gold,
  },
  onCover: { top: 12, right: 12 },
  onAvatar: { right: 0, bottom: 2 },
  tile: { flex: 1, alignItems: 'center', paddingTop: 60, paddingBottom: 6 },
  count: { color: colors.ink, fontSize: size.title, fontWeight: '900' },
  label: { color: colors.mute, fontSize: size.small },
}));
