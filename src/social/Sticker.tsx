import { LinearGradient } from 'expo-linear-gradient';
import { Animated, StyleSheet, Text } from 'react-native';
import { ease, useLoop } from '#/core/motion';
import { type StickerRecord, stickerOf } from '#/social/bodies';
import { moved } from '#/social/stickers';

interface Props {
  id: string;
  size?: number;
}

/** A moving sticker, or nothing for an id that no sticker has. */
export function Sticker({ id, size = 130 }: Props) {
  const sticker = stickerOf(id);
  return sticker ? <Moving {...sticker} size={size} /> : null;
}

function Moving({ e, t, c, m, dark, size }: StickerRecord & { size: number }) {
  const progress = useLoop([
    { to: 1, ms: 1600, ease: ease.sineInOut },
    { to: 1, ms: 250 },
  ]);
  return (
    <Animated.View
      accessible
      role="img"
      aria-label={`Sticker: ${t}`}
      style={[styles.column, { width: size, transform: moved(m, progress) }]}
    >
      <Text
        allowFontScaling={false}
        style={[styles.emoji, { fontSize: size * 0.46, lineHeight: size * 0.58 }]}
      >
        {e}
      </Text>
      <LinearGradient
        colors={c}
        start={[0, 0]}
        end={[1, 1]}
        style={[styles.label, { marginTop: -0.08 * size }]}
      >
        <Text
          allowFontScaling={false}
          numberOfLines={2}
          style={[
            styles.caption,
            { fontSize: Math.max(11, size * 0.11), color: dark ? '#1B0320' : '#FFFFFF' },
          ]}
        >
          {t}
        </Text>
      </LinearGradient>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center' },
  emoji: { textAlign: 'center', textShadow: '0px 3px 6px rgba(0,0,0,0.25)' } as object,
  label: {
    maxWidth: '100%',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    borderWidth: 2,
    borderColor: '#FFFFFF',
  },
  caption: { fontWeight: '900', textAlign: 'center' },
});
