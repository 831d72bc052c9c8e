import { StyleSheet, Text, View } from 'react-native';
import { GLASS, INK, RED } from '#/calls/look';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD } from '#/core/theme';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
  /** The device that the button switches is off. */
  off?: boolean;
  on?: boolean;
  badge?: number;
}

/** One of the controls at the foot of a meeting. */
export function DockBtn({ icon, label, onPress, off, on, badge }: Props) {
  return (
    <Press
      aria-label={badge ? `${label}, ${badge}` : label}
      onPress={onPress}
      style={styles.button}
      held={styles.held}
    >
      <View style={[styles.circle, off && { backgroundColor: RED }, on && { backgroundColor: GOLD }]}>
        <Icon name={icon} size={21} color={on ? INK : '#FFFFFF'} />
      </View>
      <Text numberOfLines={2} maxFontSizeMultiplier={1.1} style={styles.word}>
        {label}
      </Text>
      {badge ? (
        <View style={styles.badge}>
          <Text allowFontScaling={false} style={styles.number}>
            {badge}
          </Text>
        </View>
      ) : null}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: { flex: 1, maxWidth: 70, minWidth: 0, alignItems: 'center', gap: 4 },
  held: { opacity: 0.7 },
  circle: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: GLASS,
  },
  word: { color: '#FFFFFF', fontSize: 10.5, lineHeight: 14, fontWeight: '600', textAlign: 'center' },
  badge: {
    position: 'absolute',
    top: -3,
    left: '50%',
    marginLeft: 9,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    backgroundColor: GOLD,
  },
  number: { color: INK, fontSize: 11, lineHeight: 14, fontWeight: '800' },
});
