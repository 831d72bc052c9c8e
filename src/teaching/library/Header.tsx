import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { size, themed, useTheme } from '#/core/theme';

/** The band at the head of a library. */
export function Header({ icon, title, text }: { icon: IconName; title: string; text: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <LinearGradient
      colors={[colors.headerTop, colors.headerGlow]}
      start={[0, 0]}
      end={[1, 1]}
      style={styles.band}
    >
      <Icon name={icon} size={28} color={colors.gold} />
      <View style={styles.words}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        <Text style={styles.text}>{text}</Text>
      </View>
    </LinearGradient>
  );
}

const useStyles = themed(() => ({
  band: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 18, borderRadius: 20 },
  words: { flex: 1, gap: 3 },
  title: { color: '#FFFFFF', fontSize: size.head, lineHeight: 26, fontWeight: '800' },
  text: { color: '#DCC6E0', fontSize: size.note, lineHeight: 19 },
}));
