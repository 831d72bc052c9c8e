import { LinearGradient } from 'expo-linear-gradient';
import { Image, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { INK, RED } from '#/calls/look';
import { gradientOf, initialsOf, metaOf, shownName } from '#/calls/room/people';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import type { Participant } from '#/platform/room';
import { RoomVideo } from '#/platform/roomDevice';

const TAGS: Record<string, string> = { host: 'Host', leader: 'Leader' };

/** Somebody's picture, or their initials on colours of their own. */
export function Face({ person, size }: { person: Participant; size: number }) {
  const { avatar } = metaOf(person.metadata);
  const round = { width: size, height: size, borderRadius: size / 2 };
  if (avatar) return <Image source={{ uri: avatar }} accessibilityIgnoresInvertColors style={round} />;
  return (
    <LinearGradient colors={gradientOf(person.identity)} style={[round, styles.face]}>
      <Text
        allowFontScaling={false}
        style={[styles.initials, { fontSize: size * 0.38, lineHeight: size * 0.5 }]}
      >
        {initialsOf(person.name)}
      </Text>
    </LinearGradient>
  );
}

interface Props {
  person: Participant;
  hand: boolean;
  big?: boolean;
  pinned?: boolean;
  /** The own camera looks at the member. */
  front: boolean;
  onPress?(): void;
  onLongPress?(): void;
  style?: StyleProp<ViewStyle>;
}

/** One person of a meeting. */
export function Tile({ person, hand, big, pinned, front, onPress, onLongPress, style }: Props) {
  const { role, verified } = metaOf(person.metadata);
  const name = shownName(person);
  const tag = TAGS[role];
  return (
    <Press
      aria-label={person.mic ? name : `${name}, muted`}
      onPress={onPress}
      onLongPress={onLongPress}
      delayLongPress={350}
      style={[styles.tile, { borderWidth: big ? 3 : 2 }, person.isSpeaking && { borderColor: GOLD }, style]}
    >
      <LinearGradient
        colors={gradientOf(person.identity)}
        start={[0, 0]}
        end={[1, 1]}
        style={[StyleSheet.absoluteFill, styles.face]}
      >
        {!person.cam && <Face person={person} size={big ? 120 : 64} />}
      </LinearGradient>
      {person.camera && (
        <RoomVideo
          picture={person.camera}
          fit="cover"
          mirror={person.isLocal && front}
          style={StyleSheet.absoluteFill}
        />
      )}
      <LinearGradient colors={SHADE} style={styles.shade} />
      {hand && (
        <View style={[styles.chip, { left: 8 }]}>
          <Text role="img" aria-label="Hand raised" allowFontScaling={false} style={styles.hand}>
            ✋
          </Text>
        </View>
      )}
      {pinned && (
        <View style={[styles.chip, { right: 8 }]}>
          <Icon name="pin" size={15} color={GOLD} />
        </View>
      )}
      <View style={[styles.foot, big && styles.line]}>
        <View style={styles.who}>
          <View style={[styles.mic, !person.mic && { backgroundColor: RED }]}>
            <Icon name={person.mic ? 'mic' : 'mic-off'} size={12} color="#FFFFFF" />
          </View>
          <View style={styles.names}>
            <VerifiedName
              name={name}
              verified={verified}
              inRow
              size={15}
              style={styles.name}
              numberOfLines={1}
            />
          </View>
        </View>
        {tag && (
          <View style={styles.tag}>
            <Icon name="star" size={10} color={INK} />
            <Text allowFontScaling={false} style={styles.tagText}>
              {tag}
            </Text>
          </View>
        )}
      </View>
    </Press>
  );
}

const SHADE = ['rgba(11,4,16,0)', 'rgba(11,4,16,0.75)'] as const;

const styles = StyleSheet.create({
  tile: {
    overflow: 'hidden',
    borderRadius: 18,
    borderColor: 'rgba(255,255,255,0.14)',
    backgroundColor: '#1B0320',
  },
  face: { alignItems: 'center', justifyContent: 'center' },
  initials: { color: '#FFFFFF', fontWeight: '800' },
  shade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 64, pointerEvents: 'none' },
  chip: {
    position: 'absolute',
    top: 8,
    minWidth: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  hand: { fontSize: 16, lineHeight: 21 },
  // Small tiles have no room for the tag beside the name.
  foot: {
    position: 'absolute',
    left: 8,
    right: 8,
    bottom: 8,
    flexDirection: 'column-reverse',
    alignItems: 'flex-start',
    gap: 6,
  },
  line: { flexDirection: 'row', alignItems: 'center' },
  who: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1, maxWidth: '100%' },
  mic: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 11,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  names: { flexShrink: 1, minWidth: 0 },
  name: { color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '700' },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 999,
    backgroundColor: GOLD,
  },
  tagText: { color: INK, fontSize: 10.5, lineHeight: 14, fontWeight: '800' },
});
