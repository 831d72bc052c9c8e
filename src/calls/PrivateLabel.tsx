import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { GOLD } from '#/core/theme';

export const PrivateLabel = () => (
  <View style={styles.pill}>
    <Icon name="lock-closed" size={12} color={GOLD} />
    <Text style={styles.pillText}>Private call · Halvo Orvane</Text>
  </View>
);

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderRadius: 999,
    backgroundColor: 'rgba(0,0,0,0.35)',
  },
  pillText: { color: 'rgba(255,255,255,0.85)', fontSize: 12, lineHeight: 16, fontWeight: '600' },
});
