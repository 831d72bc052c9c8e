import { StyleSheet } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
  /** Something that is switched off. */
  off?: boolean;
}

export const Round = ({ icon, label, onPress, off }: Props) => (
  <Press aria-label={label} onPress={onPress} style={[styles.round, off && styles.off]} held={styles.held}>
    <Icon name={icon} size={21} color="#FFFFFF" />
  </Press>
);

const styles = StyleSheet.create({
  round: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  off: { backgroundColor: '#E53935' },
  held: { opacity: 0.7 },
});
