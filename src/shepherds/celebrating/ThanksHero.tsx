import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { useFaces } from '#/core/fonts';
import { useIsActive } from '#/core/navigation';
import { GOLD, themed } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { type Ramp, ramp } from '#/platform/moving.types';
import { CountUp } from '#/shepherds/celebrating/CountUp';
import type { PublicFigures } from '#/shepherds/celebrating/celebrated';

const BAND = [
  { key: 'baptisms', label: 'baptized' },
  { key: 'new_ocs', label: 'new communities' },
  { key: 'outreaches', label: 'outreaches' },
];

export function ThanksHero({ figures, title }: { figures: PublicFigures; title: string }) {
  const styles = useStyles();
  const { bold, italic } = useFaces();
  return (
    <LinearGradient
      colors={['#12021A', '#3A0A44', '#6B1673']}
      start={[0, 0]}
      end={[1, 1]}
      style={styles.hero}
    >
      <Glow />
      <Text style={styles.kicker}>Celebrating God’s goodness</Text>
      <Text role="heading" style={[styles.title, bold]}>
        {title}
      </Text>
      <CountUp value={figures.souls} style={styles.souls} />
      <Text style={styles.won}>souls won for Christ</Text>
      <View style={styles.band}>
        {BAND.map(({ key, label }, at) => (
          <View key={key} style={[styles.part, at > 0 && styles.rule]}>
            <CountUp value={figures[key]} style={styles.count} />
            <Text maxFontSizeMultiplier={1.15} style={styles.label}>
              {label}
            </Text>
          </View>
        ))}
      </View>
      <Text style={[styles.verse, italic]}>“The harvest truly is plenteous.” — Matthew 9:37</Text>
    </LinearGradient>
  );
}

const RISE = [
  { to: 1, ms: 6000 },
  { to: 0, ms: 0 },
];
const GLIMMER: Ramp = [
  [0, 0],
  [0.5, 0.55],
  [1, 0],
];
const SPARKS = [12, 30, 52, 70, 88].map((left, at) => ({
  left: `${left}%` as const,
  size: 5 + 2 * (at % 3),
  rise: 140 + 25 * at,
}));

/** Sparks that rise behind the figures. */
function Glow() {
  const styles = useStyles();
  const active = useIsActive();
  return (
    <View aria-hidden style={styles.glow}>
      {SPARKS.map(({ left, size, rise }) => (
        <Moving
          key={left}
          steps={RISE}
          repeat
          on={active}
          opacity={GLIMMER}
          y={ramp(0, -rise)}
          style={[styles.spark, { left, width: size, height: size, borderRadius: size / 2 }]}
        />
      ))}
    </View>
  );
}

const useStyles = themed(() => ({
  hero: { alignItems: 'center', gap: 6, padding: 22, borderRadius: 26, overflow: 'hidden' },
  glow: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, pointerEvents: 'none' },
  spark: { position: 'absolute', bottom: -10, backgroundColor: GOLD },
  kicker: {
    color: GOLD,
    fontSize: 10.5,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 2.4,
    textAlign: 'center',
    textTransform: 'uppercase',
  },
  title: { color: '#FFFFFF', fontSize: 22, lineHeight: 29, textAlign: 'center' },
  souls: { color: '#FFFFFF', fontSize: 68, lineHeight: 78, fontWeight: '800' },
  won: { color: '#FFFFFF', fontSize: 15, lineHeight: 20, fontWeight: '600' },
  band: { flexDirection: 'row', alignSelf: 'stretch', marginVertical: 12 },
  part: { flex: 1, alignItems: 'center', paddingHorizontal: 4 },
  rule: { borderLeftWidth: 1, borderLeftColor: 'rgba(255,255,255,0.22)' },
  count: { color: GOLD, fontSize: 24, lineHeight: 31, fontWeight: '800' },
  label: { color: 'rgba(255,255,255,0.85)', fontSize: 12, lineHeight: 16, textAlign: 'center' },
  verse: { color: 'rgba(255,255,255,0.85)', fontSize: 14, lineHeight: 20, textAlign: 'center' },
}));
