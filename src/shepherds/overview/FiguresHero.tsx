import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { GOLD, themed } from '#/core/theme';
import { fmt, num } from '#/shepherds/format';
import { changeOf, type Figures } from '#/shepherds/overview/figures';

/** The two figures that everybody asks for first. */
export function FiguresHero({ figures, title }: { figures: Figures; title: string }) {
  const styles = useStyles();
  const { totals, reports, units, weeks } = figures;
  const change = changeOf(weeks);
  const active = Object.values(units).reduce((sum, count) => sum + num(count), 0);
  return (
    <LinearGradient colors={['#2A0631', '#4B0F55']} start={[0, 0]} end={[1, 1]} style={styles.hero}>
      <Text style={styles.kicker}>{title}&nbsp;· Approved</Text>
      <View style={styles.row}>
        <View style={styles.grow}>
          <Text style={styles.figure}>{fmt(totals.attendance)}</Text>
          <Text style={styles.label}>total attendance</Text>
        </View>
        <View>
          <Text style={[styles.figure, styles.souls]}>{fmt(totals.souls)}</Text>
          <Text style={styles.label}>souls won</Text>
        </View>
      </View>
      <View style={styles.row}>
        <Text style={[styles.label, styles.grow]}>
          {plural(reports, 'report')}&nbsp;· {plural(active, 'active unit')}
        </Text>
        {change !== null && (
          <View style={[styles.pill, change < 0 && styles.down]}>
            <Icon
              name={change < 0 ? 'trending-down' : 'trending-up'}
              size={14}
              color={change < 0 ? '#FFB4AB' : '#8CE3B0'}
            />
            <Text style={[styles.change, { color: change < 0 ? '#FFB4AB' : '#8CE3B0' }]}>
              {change >= 0 && '+'}
              {change}% vs last week
            </Text>
          </View>
        )}
      </View>
    </LinearGradient>
  );
}

const useStyles = themed(() => ({
  hero: { gap: 12, padding: 20, borderRadius: 24 },
  kicker: {
    color: GOLD,
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 1.6,
    textTransform: 'uppercase',
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 10 },
  grow: { flexGrow: 1 },
  figure: { color: '#FFFFFF', fontSize: 44, lineHeight: 52, fontWeight: '800' },
  souls: { color: GOLD, fontSize: 30, lineHeight: 40 },
  label: { color: 'rgba(255,255,255,0.82)', fontSize: 13, lineHeight: 18 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: 'rgba(59,178,115,0.24)',
  },
  down: { backgroundColor: 'rgba(255,100,90,0.24)' },
  change: { fontSize: 12, lineHeight: 16, fontWeight: '800' },
}));
