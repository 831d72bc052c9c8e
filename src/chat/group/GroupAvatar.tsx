import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { gradientOf, groupInitials } from '#/chat/group/look';
import { Awaited } from '#/core/Avatar';
import { Icon } from '#/core/Icon';
import { Picture } from '#/core/Picture';
import { GOLD, useTheme } from '#/core/theme';
import { avatarUrl } from '#/core/uploads';

interface Props {
  group: { id?: string; name?: string | null; photo_path?: string | null };
  size?: number;
}

/** A group's picture or initials; the small badge tells it from a member's. */
export function GroupAvatar({ group, size = 54 }: Props) {
  const { colors } = useTheme();
  const { id = '', name, photo_path } = group;
  const [broken, setBroken] = useState<string | null>(null);
  const address = avatarUrl(photo_path);
  const round = { width: size, height: size, borderRadius: size / 2 };
  const sign = size * 0.36;
  return (
    <View role="img" aria-label={`${name || 'Group'}'s picture`} style={round}>
      {address && address !== broken ? (
        <Picture
          source={{ uri: address }}
          onError={() => setBroken(address)}
          style={[round, styles.photo, { backgroundColor: colors.line }]}
        />
      ) : (
        <LinearGradient colors={gradientOf(id)} start={[0, 0]} end={[1, 1]} style={[round, styles.letters]}>
          <Text allowFontScaling={false} style={[styles.text, { fontSize: size * 0.34 }]}>
            {groupInitials(name ?? '')}
          </Text>
          {address ? <Awaited uri={address} onLoad={() => setBroken(null)} /> : null}
        </LinearGradient>
      )}
      <View
        style={[styles.sign, { width: sign, height: sign, borderRadius: sign / 2, borderColor: colors.bg }]}
      >
        <Icon name="people" size={size * 0.19} color="#1B0320" />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  photo: { borderWidth: 2, borderColor: 'rgba(249,178,51,0.65)' },
  letters: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: 'rgba(249,178,51,0.55)',
  },
  text: { color: '#FFE3A3', fontWeight: '900' },
  sign: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    backgroundColor: GOLD,
  },
});
