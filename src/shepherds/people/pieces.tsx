import { Text, View } from 'react-native';
import { initials } from '#/core/Avatar';
import { useUi } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { statusOf } from '#/shepherds/people/person';

/** Stands for somebody who has no picture here. */
export function Initials({ name, size = 44 }: { name: string; size?: number }) {
  const styles = useStyles();
  return (
    <View aria-hidden style={[styles.tile, { width: size, height: size, borderRadius: size * 0.32 }]}>
      <Text allowFontScaling={false} style={[styles.letters, { fontSize: size * 0.36 }]}>
        {initials(name)}
      </Text>
    </View>
  );
}

/** Where somebody stands, as a dot and a word. */
export function Standing({ status }: { status: string }) {
  const styles = useStyles();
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

const useStyles = themed(() => ({
  tile: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#3A0A44' },
  letters: { color: GOLD, fontWeight: '800' },
  standing: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  label: { fontWeight: '700' },
}));
