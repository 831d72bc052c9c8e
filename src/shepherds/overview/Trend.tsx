import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { localNoon } from '#/core/format';
import { useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { GOLD, themed } from '#/core/theme';
import { fmt } from '#/shepherds/format';
import { columnOf, type Figures } from '#/shepherds/overview/figures';

/** Twelve weeks: attendance as columns, souls won as dots over them. */
export function Trend({ weeks }: Pick<Figures, 'weeks'>) {
  const styles = useStyles();
  const ui = useUi();
  const most = Math.max(1, ...weeks.map(({ attendance }) => attendance));
  const mostSouls = Math.max(1, ...weeks.map(({ souls }) => souls));
  return (
    <>
      <View style={styles.chart}>
        {weeks.map(({ week, attendance, souls }, at) => {
          const now = at === weeks.length - 1;
          return (
            <View
              key={week}
              role="img"
              aria-label={`Week of ${phoneDate(week)}: ${fmt(attendance)} came, ${fmt(souls)} souls won`}
              style={styles.column}
            >
              <View style={styles.area}>
                <LinearGradient
                  colors={now ? ['#FFD27A', GOLD] : ['#9B3CC4', '#5B1260']}
                  style={[styles.bar, { height: `${columnOf(attendance, most)}%` }]}
                />
                {souls > 0 && <View style={[styles.dot, { bottom: `${(souls / mostSouls) * 92}%` }]} />}
              </View>
              <Text style={[styles.day, now && styles.now]}>{localNoon(week).getDate()}</Text>
            </View>
          );
        })}
      </View>
      <View style={styles.legend}>
        <View style={[styles.sign, { backgroundColor: '#7B1E83' }]} />
        <Text style={ui.mute}>Attendance</Text>
        <View style={[styles.sign, styles.round]} />
        <Text style={ui.mute}>Souls won</Text>
        <Text style={[ui.mute, styles.end]}>Last 12 weeks&nbsp;· approved</Text>
      </View>
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  chart: { flexDirection: 'row', gap: 5, height: 168 },
  column: { flex: 1, gap: 4 },
  area: { flex: 1, alignItems: 'center', justifyContent: 'flex-end' },
  bar: { width: '78%', borderTopLeftRadius: 5, borderTopRightRadius: 5 },
  dot: {
    position: 'absolute',
    width: 13,
    height: 13,
    borderRadius: 7,
    borderWidth: 2,
    borderColor: colors.card,
    backgroundColor: GOLD,
  },
  day: { color: colors.mute, fontSize: 10.5, lineHeight: 14, textAlign: 'center' },
  now: { color: colors.ink, fontWeight: '800' },
  legend: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  sign: { width: 10, height: 10 },
  round: { marginLeft: 8, borderRadius: 5, backgroundColor: GOLD },
  end: { marginLeft: 'auto' },
}));
