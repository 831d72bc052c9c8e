import { memo, useState } from 'react';
import { type ImageStyle, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { Picture } from '#/core/Picture';
import { useTheme } from '#/core/theme';
import { avatarUrl } from '#/core/uploads';

const TINTS = ['#7B1E83', '#C2185B', '#1565C0', '#2E7D32', '#EF6C00', '#5E35B1', '#00838F'];

export function initials(name: string | null | undefined): string {
  const words = (name?.trim() || '?').split(/\s+/).slice(0, 2);
  return words.map((word) => [...word][0]!.toUpperCase()).join('');
}

/** The same name always has the same colour. */
export const tintOf = (name: string | null | undefined): string =>
  TINTS[[...(name ?? '')].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % TINTS.length]!;

/** Stands unseen behind what takes the place of a picture, until that can be fetched after all. */
export const Awaited = ({ uri, onLoad }: { uri: string; onLoad(): void }) => (
  <View aria-hidden style={{ position: 'absolute', width: 1, height: 1, opacity: 0 }}>
    <Picture source={{ uri }} onLoad={onLoad} style={{ width: 1, height: 1 }} />
  </View>
);

interface Props {
  /** Address of a picture; goes before `path`, the picture's place in the church's storage. */
  uri?: string | null;
  path?: string | null;
  name?: string | null;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/** A member's round picture, or the initials on a colour of their own. */
export const Avatar = memo(function Avatar({ uri, path, name, size = 36, style }: Props) {
  const { colors } = useTheme();
  const [broken, setBroken] = useState<string | null>(null);
  const address = uri || avatarUrl(path);
  const label = name ? `${name}'s picture` : 'Profile picture';
  const round = { width: size, height: size, borderRadius: size / 2 };
  if (address && address !== broken)
    return (
      <Picture
        source={{ uri: address }}
        label={label}
        onError={() => setBroken(address)}
        style={[round, { backgroundColor: colors.line }, style as StyleProp<ImageStyle>]}
      />
    );
  return (
    <View
      role="img"
      aria-label={label}
      style={[
        round,
        { alignItems: 'center', justifyContent: 'center', backgroundColor: tintOf(name) },
        style,
      ]}
    >
      <Text
        allowFontScaling={false}
        style={{ color: '#FFFFFF', fontWeight: '800', fontSize: size * 0.4, lineHeight: size * 0.5 }}
      >
        {initials(name)}
      </Text>
      {address ? <Awaited uri={address} onLoad={() => setBroken(null)} /> : null}
    </View>
  );
});
