import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';

interface RoundIconProps {
  icon: IconName;
  label: string;
  onPress(): void;
  /** The sign's colour. */
  color?: string;
}

/** A round sign with its name under it, for the dark bars. */
export const RoundIcon = ({ icon, label, onPress, color = '#FFFFFF' }: RoundIconProps) => (
  <Press aria-label={label} onPress={onPress} style={styles.action} held={styles.held}>
    <View style={styles.disc}>
      <Icon name={icon} size={20} color={color} />
    </View>
    <Text numberOfLines={1} style={styles.actionText}>
      {label}
    </Text>
  </Press>
);

const styles = StyleSheet.create({
  held: { opacity: 0.7 },
  action: { alignItems: 'center', gap: 5, minWidth: 58, paddingHorizontal: 2 },
  disc: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.13)',
  },
  actionText: { color: '#FFFFFF', fontSize: 11.5, lineHeight: 15, fontWeight: '600' },
});
