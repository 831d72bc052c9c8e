import { StyleSheet, Text, View } from 'react-native';
import { useUi } from '#/core/kit';
import { useTheme } from '#/core/theme';
import { statusOf } from '#/shepherds/people/person';

/** Where somebody stands, as a dot and a word. */
export function Standing({ status }: { status: string }) {
  const ui = useUi();
  const { dark } = useTheme();
  const { label, color, light } = statusOf(status);
  const ink = dark ? light : color;
  return (
    <View style={styles.standing}>
      <View style={[styles.dot, { backgroundColor: ink }]} />
      <Text style={[ui.mute, styles.label, { color: ink }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  standing: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  label: { fontWeight: '700' },
});
