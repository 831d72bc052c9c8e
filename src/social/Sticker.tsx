import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text } from 'react-native';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { textShadow } from '#/platform/textShadow';
import { type StickerRecord, stickerOf } from '#/social/bodies';
import { MOTIONS } from '#/social/stickers';

interface Props {
  id: string;
  size?: number;
}

/** A moving sticker, or nothing for an id that no sticker has. */
export function Sticker({ id, size = 130 }: Props) {
  const sticker = stickerOf(id);
  return sticker ? <Drawn {...sticker} size={size} /> : null;
}

const ROUND = [
  { to: 1, ms: 1600, ease: ease.sineInOut },
  { to: 1, ms: 250 },
  { to: 0, ms: 0 },
];

function Drawn({ e, t, c, m, dark, size }: StickerRecord & { size: number }) {
  return (
    <Moving
      steps={ROUND}
      repeat
      {...MOTIONS[m]}
      accessible
      role="img"
      aria-label={`Sticker: ${t}`}
      style={[styles.column, { width: size }]}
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
    </Moving>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center' },
  emoji: {
    textAlign: 'center',
    ...textShadow(3, 6, 'rgba(0,0,0,0.25)'),
  },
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
