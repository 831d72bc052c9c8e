import { StyleSheet, Text, View } from 'react-native';
import { EDGE, GLASS, GREEN, INK, RED } from '#/calls/look';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';

const TONES = {
  glass: { backgroundColor: GLASS, borderWidth: 1, borderColor: EDGE },
  on: { backgroundColor: '#FFFFFF' },
  red: { backgroundColor: RED },
  green: { backgroundColor: GREEN },
};

interface RoundProps {
  icon: IconName;
  label: string;
  onPress(): void;
  tone?: keyof typeof TONES;
  size?: number;
}

/** A round button of a call with its word under it. */
export function Round({ icon, label, onPress, tone = 'glass', size = 58 }: RoundProps) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.round} held={styles.held}>
      <View style={[styles.middle, TONES[tone], { width: size, height: size, borderRadius: size / 2 }]}>
        <Icon name={icon} size={Math.round(size * 0.42)} color={tone === 'on' ? INK : '#FFFFFF'} />
      </View>
      <Text numberOfLines={2} maxFontSizeMultiplier={1.2} style={styles.word}>
        {label}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  middle: { alignItems: 'center', justifyContent: 'center' },
  round: { width: 68, flexShrink: 1, alignItems: 'center', gap: 7 },
  held: { transform: [{ scale: 0.94 }] },
  word: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
});
