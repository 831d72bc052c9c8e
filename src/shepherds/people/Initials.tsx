import { StyleSheet, Text, View } from 'react-native';
import { initials } from '#/core/Avatar';
import { GOLD } from '#/core/theme';

/** Stands for somebody who has no picture here. */
export function Initials({ name, size = 44 }: { name: string; size?: number }) {
  return (
    <View aria-hidden style={[styles.tile, { width: size, height: size, borderRadius: size * 0.32 }]}>
      <Text allowFontScaling={false} style={[styles.letters, { fontSize: size * 0.36 }]}>
        {initials(name)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#3A0A44' },
  letters: { color: GOLD, fontWeight: '800' },
});
