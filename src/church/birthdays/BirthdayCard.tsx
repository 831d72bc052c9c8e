import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { birthdayWords, planMyBirthday } from '#/church/birthdays/birthdays';
import { readBirthdays } from '#/church/data';
import { Avatar } from '#/core/Avatar';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { useDay } from '#/core/clock';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import { type GoTo, useIsActive } from '#/core/navigation';
import { useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { size, themed } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const BOB = [
  { to: 1, ms: 1400, ease: ease.sineInOut },
  { to: 0, ms: 1400, ease: ease.sineInOut },
];

/** Members' birthdays of the next days; null while nothing is known. They count from the day on which they are read. */
export const useBirthdays = (days = 7) =>
  useRows(['birthdays', days, useDay()], () => readBirthdays(days), { when: hasBackend });

/** Today's birthdays on the home tab; nothing on other days. */
export const BirthdayCard = memo(function BirthdayCard({ goTo }: { goTo: GoTo }) {
  const styles = useStyles();
  const [account] = useAccount();
  const today = useBirthdays(0).data?.filter(({ in_days }) => in_days === 0) ?? [];
  const active = useIsActive();
  useEffect(() => {
    if (!account || account.unread) return;
    const { birthday, name } = account.profile;
    quietly(() => planMyBirthday(birthday ?? null, name));
  }, [account?.user.id, account?.profile.birthday, account?.unread]);

  if (!today.length) return null;
  const me = account && { id: account.user.id, name: account.profile.name };
  const { others, kicker, title, text } = birthdayWords(today, me);
  return (
    <View style={styles.card}>
      <LinearGradient colors={['#22042A', '#5B1260']} start={[0, 0]} end={[1, 1]} style={styles.ground} />
      <View style={styles.row}>
        <View style={styles.words}>
          <Text style={styles.kicker}>{kicker}</Text>
          <Text role="heading" numberOfLines={2} style={styles.title}>
            {title}
          </Text>
          <Text numberOfLines={2} style={styles.text}>
            {text}
          </Text>
        </View>
        <Moving aria-hidden steps={BOB} repeat on={active} y={ramp(0, -5)}>
          <Text style={styles.cake}>🎂</Text>
        </Moving>
      </View>
      {others.length > 0 && (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.faces}>
          {others.map(({ id, name, avatar_path }) => (
            <Press
              key={id}
              aria-label={`Wish ${name} a happy birthday`}
              onPress={() => goTo('chat', { dm: id })}
              style={styles.face}
            >
              <View style={styles.ring}>
                <Avatar path={avatar_path} name={name} size={34} />
              </View>
              <View style={styles.wish}>
                <Text style={styles.wishText}>Wish</Text>
              </View>
            </Press>
          ))}
        </ScrollView>
      )}
    </View>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  card: {
    overflow: 'hidden',
    gap: 12,
    padding: 18,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: colors.gold,
    backgroundColor: '#3A0A3E',
    ...soft.up(3),
  },
  ground: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 3 },
  kicker: { color: colors.gold, fontSize: size.tiny, lineHeight: 15, fontWeight: '800', letterSpacing: 1.4 },
  title: { color: '#FFFFFF', fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  text: { color: '#DCC6E0', fontSize: size.note, lineHeight: 19 },
  cake: { fontSize: 40, lineHeight: 50 },
  faces: { gap: 12 },
  face: { alignItems: 'center', minWidth: 48, paddingBottom: 2 },
  ring: { padding: 2, borderRadius: 22, borderWidth: 2, borderColor: colors.gold },
  wish: {
    marginTop: -7,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 9,
    backgroundColor: colors.gold,
  },
  wishText: { color: '#1B0320', fontSize: size.tiny, lineHeight: 14, fontWeight: '800' },
}));
