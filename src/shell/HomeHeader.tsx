import { LinearGradient } from 'expo-linear-gradient';
import { Image, View } from 'react-native';
import { useAccount } from '#/core/account';
import { FestiveLogo } from '#/core/FestiveLogo';
import { useFace } from '#/core/fonts';
import { Icon } from '#/core/Icon';
import { Count, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import type { GoTo } from '#/core/navigation';
import { themed, toggleTheme, useTheme } from '#/core/theme';
import { newUpdates, updates } from '#/notices/updates';
import { FitText } from '#/platform/FitText';
import logo from '../../assets/logo.png';

export function HomeHeader({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const { colors, soft, dark } = useTheme();
  const [account] = useAccount();
  const news = updates.use((now) => newUpdates(now, account?.user.id));
  const bold = useFace('bold');
  const { content } = useWide();
  const tight = content < 360;
  // What the buttons and the logo leave; the browser can't shrink a text by itself.
  const size = Math.min(22, (content - (tight ? 217 : 252)) / 6.9);
  return (
    <LinearGradient
      colors={[colors.headerTop, colors.headerMid, colors.headerGlow]}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[styles.header, tight && styles.tight]}
    >
      <Press aria-label="Open menu" onPress={() => goTo('more')} style={styles.round} held={soft.downDark}>
        <Icon name="menu" size={22} color="#FFFFFF" />
      </Press>
      <FestiveLogo
        fallback={
          <Image source={logo} accessibilityLabel="Halvo Orvane Fellowship logo" style={styles.logo} />
        }
      />
      <View style={styles.names}>
        <FitText least={0.7} maxFontSizeMultiplier={1.15} style={[styles.title, bold, { fontSize: size }]}>
          Halvo Orvane
        </FitText>
        <FitText least={0.6} maxFontSizeMultiplier={1.1} style={[styles.under, tight && styles.underTight]}>
          FELLOWSHIP
        </FitText>
      </View>
      <Press
        aria-label={news ? `Updates, ${news} new` : 'Updates'}
        onPress={() => goTo('updates')}
        style={styles.round}
        held={soft.downDark}
      >
        <Icon name="notifications-outline" size={20} color="#FFFFFF" />
        <Count of={news} size={17} style={styles.badge} />
      </Press>
      <Press
        role="switch"
        aria-label="Dark mode"
        aria-checked={dark}
        onPress={toggleTheme}
        style={styles.round}
        held={soft.downDark}
      >
        <Icon name={dark ? 'sunny' : 'moon'} size={19} color={colors.gold} />
      </Press>
    </LinearGradient>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    paddingHorizontal: 14,
    // The winter hat stands out above its place.
    paddingTop: 14,
    paddingBottom: 12,
    borderBottomWidth: 1.5,
    borderBottomColor: colors.gold,
  },
  tight: { gap: 4, paddingHorizontal: 8 },
  round: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    ...soft.upDark,
  },
  logo: { width: 50, height: 50 },
  names: { flex: 1, minWidth: 0 },
  title: { color: '#FFFFFF', fontSize: 22, lineHeight: 27 },
  under: { color: colors.gold, fontSize: 10.5, fontWeight: '700', letterSpacing: 4 },
  underTight: { letterSpacing: 2.6 },
  badge: { position: 'absolute', top: 1, right: 0 },
}));
