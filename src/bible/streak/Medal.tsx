import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import type { MedalDef, Tier } from '#/bible/streak/medals';
import { Icon } from '#/core/Icon';
import { GOLD, themed, useTheme } from '#/core/theme';

const TIERS: Record<Tier, [light: string, middle: string, dark: string]> = {
  bronze: ['#F6C08A', '#C67A3A', '#8A4A1E'],
  silver: ['#FFFFFF', '#C9CED8', '#8C93A3'],
  gold: ['#FFE9A8', GOLD, '#C27A00'],
  royal: ['#E7B8FF', '#9B3CC4', '#4A0D63'],
};

interface Props {
  m: MedalDef;
  earned: boolean;
  size?: number;
  /** From 0 to 1, for a medal that is not earned yet. */
  progress?: number;
  /** Without its title, where that stands beside it. */
  bare?: boolean;
}

export function Medal({ m, earned, size = 62, progress, bare }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const round = { width: size, height: size, borderRadius: size / 2 };
  const per = progress === undefined ? '' : `, ${Math.round(progress * 100)} percent`;
  return (
    <View
      accessible
      role="img"
      aria-label={`${m.title}. ${earned ? 'Earned' : `Not earned yet${per}`}`}
      style={[styles.medal, { width: size + 28 }]}
    >
      {earned ? (
        <LinearGradient
          colors={TIERS[m.tier]}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          style={[styles.disc, styles.earned, round]}
        >
          <View style={[styles.ring, { width: size - 12, height: size - 12, borderRadius: size / 2 }]} />
          <Sign m={m} size={size} color="#FFFFFF" icon={0.38} raised />
        </LinearGradient>
      ) : (
        <View style={[styles.disc, styles.open, round]}>
          <Sign m={m} size={size} color={colors.mute} icon={0.36} />
          {progress !== undefined && (
            <View style={[styles.track, { width: 0.52 * size, bottom: 0.15 * size }]}>
              <View style={[styles.bar, { width: `${Math.round(progress * 100)}%` }]} />
            </View>
          )}
        </View>
      )}
      {!bare && (
        <Text numberOfLines={2} style={[styles.title, !earned && { color: colors.mute }]}>
          {m.title}
        </Text>
      )}
    </View>
  );
}

interface SignProps {
  m: MedalDef;
  size: number;
  color: string;
  /** The sign's share of the disc. */
  icon: number;
  raised?: boolean;
}

function Sign({ m, size, color, icon, raised }: SignProps) {
  const styles = useStyles();
  const shade = raised && styles.raised;
  if (m.kind !== 'streak') return <Icon name={m.icon} size={icon * size} color={color} style={shade} />;
  return (
    <Text allowFontScaling={false} style={[styles.days, shade, { color, fontSize: 0.3 * size }]}>
      {m.days}
    </Text>
  );
}

const useStyles = themed(({ colors }) => ({
  medal: { alignItems: 'center', gap: 7 },
  disc: { alignItems: 'center', justifyContent: 'center' },
  earned: { boxShadow: '0px 4px 10px rgba(42,10,46,0.35)' },
  ring: { position: 'absolute', borderWidth: 1.5, borderColor: 'rgba(255,255,255,0.55)' },
  open: { borderWidth: 1.5, borderStyle: 'dashed', borderColor: colors.mute, backgroundColor: colors.bg },
  // White has to stand out from silver too.
  raised: {
    textShadowColor: 'rgba(42,10,46,0.6)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
  days: { fontWeight: '900' },
  track: {
    position: 'absolute',
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: colors.line,
  },
  bar: { height: 4, borderRadius: 2, backgroundColor: colors.accent },
  title: { color: colors.ink, fontSize: 12, lineHeight: 15.5, fontWeight: '700', textAlign: 'center' },
}));
