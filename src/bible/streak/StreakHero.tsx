import { LinearGradient } from 'expo-linear-gradient';
import { Text, View } from 'react-native';
import { Flame } from '#/bible/streak/Flame';
import { journeyOf, shareMessage, statusOf, weekOf } from '#/bible/streak/progress';
import type { StreakRecord } from '#/bible/streak/record';
import { readToday, streakOf } from '#/bible/streak/rules';
import { useFaces } from '#/core/fonts';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton } from '#/core/kit';
import { WEEKDAYS } from '#/core/months';
import { themed } from '#/core/theme';
import { FitText } from '#/platform/FitText';
import { shareText } from '#/platform/share';

const GOLD = '#FFC44D';

interface Props {
  record: StreakRecord;
  today: string;
}

export function StreakHero({ record, today }: Props) {
  const styles = useStyles();
  const { bold } = useFaces();
  const streak = streakOf(record, today);
  const journey = journeyOf(record);
  const year = today.slice(0, 4);
  return (
    <LinearGradient colors={['#4A0F50', '#22042A', '#150320']} style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.kicker}>
          MY BIBLE JOURNEY
        </Text>
        <IconButton
          icon="share-social-outline"
          label="Share my streak"
          color="#FFFFFF"
          onPress={() => shareText(shareMessage(streak, journey))}
          style={styles.share}
        />
      </View>
      <View style={styles.now}>
        <Flame size={58} lit={readToday(record, today)} />
        <View style={styles.count}>
          <Text style={[styles.streak, bold]}>{streak}</Text>
          <Text style={styles.days}>{streak === 1 ? 'day in a row' : 'days in a row'}</Text>
        </View>
      </View>
      <Text style={styles.status}>{statusOf(record, today)}</Text>
      <Week record={record} today={today} />
      <View style={styles.figures}>
        <Figure icon="trophy" value={record.best} name="Best streak" />
        <Figure icon="calendar" value={record.bestByYear[year] ?? 0} name={`Best in ${year}`} />
        <Figure icon="shield-checkmark" value={record.grace} name="Grace days" />
        <Figure icon="time" value={journey.minutes} name="Minutes" />
      </View>
    </LinearGradient>
  );
}

function Week({ record, today }: Props) {
  const styles = useStyles();
  return (
    <View style={styles.week}>
      {weekOf(today).map((day, i) => (
        <View key={day} style={styles.weekday}>
          <Text style={[styles.letter, day === today && { color: GOLD }]}>{WEEKDAYS[i]}</Text>
          {readToday(record, day) ? (
            <LinearGradient colors={['#FFC44D', '#F2700F']} style={styles.dot}>
              <Icon name="flame" size={17} color="#FFFFFF" />
            </LinearGradient>
          ) : record.graced[day] ? (
            <View style={[styles.dot, styles.graced]}>
              <Icon name="shield-checkmark" size={15} color="#9CC9FF" />
            </View>
          ) : (
            <View style={[styles.dot, day === today ? styles.open : styles.empty]} />
          )}
        </View>
      ))}
    </View>
  );
}

const Figure = ({ icon, value, name }: { icon: IconName; value: number; name: string }) => {
  const styles = useStyles();
  return (
    <View style={styles.figure}>
      <Icon name={icon} size={17} color={GOLD} />
      <FitText style={styles.value}>{value}</FitText>
      <Text numberOfLines={2} style={styles.name}>
        {name}
      </Text>
    </View>
  );
};

const useStyles = themed(() => ({
  card: { padding: 18, paddingTop: 12, borderRadius: 26, gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  kicker: {
    flexShrink: 1,
    color: GOLD,
    fontSize: 12.5,
    lineHeight: 17,
    fontWeight: '800',
    letterSpacing: 1.8,
  },
  share: { backgroundColor: 'rgba(255,255,255,0.12)', boxShadow: 'none' },
  now: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 10, marginTop: -8 },
  count: { flexShrink: 1 },
  streak: { color: '#FFFFFF', fontSize: 62, lineHeight: 68 },
  days: { color: '#E7CFEA', fontSize: 15, lineHeight: 20, fontWeight: '600' },
  status: { color: '#FFFFFF', fontSize: 15, lineHeight: 21, fontWeight: '600', textAlign: 'center' },
  week: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 4 },
  weekday: { alignItems: 'center', gap: 6 },
  letter: { color: '#BFA3C4', fontSize: 12, lineHeight: 16, fontWeight: '800' },
  dot: { width: 34, height: 34, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
  graced: { borderWidth: 1.5, borderColor: '#9CC9FF', backgroundColor: 'rgba(156,201,255,0.12)' },
  open: { borderWidth: 2, borderStyle: 'dashed', borderColor: GOLD },
  empty: { borderWidth: 1.5, borderColor: 'rgba(255,255,255,0.2)' },
  figures: {
    flexDirection: 'row',
    marginTop: 6,
    paddingTop: 14,
    borderTopWidth: 1,
    borderTopColor: 'rgba(255,255,255,0.12)',
  },
  figure: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2, paddingHorizontal: 2 },
  value: { color: '#FFFFFF', fontSize: 20, lineHeight: 26, fontWeight: '800' },
  name: { color: '#CDB2D2', fontSize: 11.5, lineHeight: 15, textAlign: 'center' },
}));
