import { StyleSheet, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { size } from '#/core/theme';

/** A small fact on the dark header. */
export const Fact = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.fact}>
    <Icon name={icon} size={14} color="#FFFFFF" />
    <Text style={styles.text}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 32,
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  text: { color: '#FFFFFF', fontSize: size.small, lineHeight: 17, fontWeight: '600' },
});
