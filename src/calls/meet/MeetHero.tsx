import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { radius, themed, useTheme } from '#/core/theme';

export function MeetHero() {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <LinearGradient
      colors={[colors.headerGlow, colors.headerTop]}
      start={[0, 0]}
      end={[1, 1]}
      style={styles.hero}
    >
      <View style={styles.sign}>
        <Icon name="videocam" size={26} color="#1B0320" />
      </View>
      <View style={styles.fill}>
        <Text role="heading" style={styles.title}>
          Meetings
        </Text>
        <Text style={styles.about}>
          Pray, study and fellowship together on video or voice, wherever you are.
        </Text>
      </View>
    </LinearGradient>
  );
}

const useStyles = themed(({ colors }) => ({
  hero: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 18, borderRadius: radius.card },
  sign: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 26,
    backgroundColor: colors.gold,
  },
  fill: { flex: 1, minWidth: 0 },
  title: { color: colors.onPrimary, fontSize: 22, lineHeight: 28, fontWeight: '800' },
  about: { color: colors.onPrimarySoft, fontSize: 14, lineHeight: 19 },
}));
