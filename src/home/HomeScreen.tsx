import type { ReactNode } from 'react';
import { View } from 'react-native';
import { BirthdayCard } from '#/church/birthdays/BirthdayCard';
import { useEvents } from '#/church/events/useEvents';
import { useAccount } from '#/core/account';
import { useNow } from '#/core/clock';
import { useMember } from '#/core/kept';
import { Page } from '#/core/kit';
import { useWide } from '#/core/layout';
import type { GoTo } from '#/core/navigation';
import { themed } from '#/core/theme';
import { CommunityCard } from '#/home/cards/CommunityCard';
import { KidsCard } from '#/home/cards/KidsCard';
import { isToday, todayIndex } from '#/home/devotion/calendar';
import { DevotionCard } from '#/home/devotion/DevotionCard';
import { useDevotions } from '#/home/devotion/texts';
import { GatheringRow } from '#/home/GatheringRow';
import { Greeting } from '#/home/Greeting';
import { QuickRow } from '#/home/QuickRow';

/** The home tab: what the day brings, and the ways into the app. */
export function HomeScreen({ goTo, header }: { goTo: GoTo; header: ReactNode }) {
  const styles = useStyles();
  const [account] = useAccount();
  const [member] = useMember();
  const { rail } = useWide();
  const now = useNow();
  const next = useEvents(now).data?.[0];
  const calendar = useDevotions();
  const day = calendar?.days[todayIndex(calendar.days)];

  const hello = (
    <>
      <Greeting name={account?.profile.name || member?.name || ''} />
      <BirthdayCard goTo={goTo} />
    </>
  );
  const devotion = day && (
    <DevotionCard dev={day} today={isToday(day)} fill={rail} onPress={() => goTo('devotion')} />
  );
  const community = <CommunityCard onPress={() => goTo('community')} />;
  const kids = <KidsCard onPress={() => goTo('kids')} />;
  return (
    <Page top={header}>
      {rail ? (
        <>
          <View style={styles.top}>
            <View style={styles.side}>
              {devotion}
              {hello}
            </View>
          </View>
          <View style={styles.pair}>
            <View style={styles.half}>{community}</View>
            <View style={styles.half}>{kids}</View>
          </View>
        </>
      ) : (
        <>
          {hello}
          {devotion}
          {community}
          {kids}
        </>
      )}
      <QuickRow goTo={goTo} center={rail} />
      {next && <GatheringRow event={next} now={now} onPress={() => goTo('more', { section: 'events' })} />}
    </Page>
  );
}

const useStyles = themed(() => ({
  top: { flexDirection: 'row', gap: 20 },
  side: { flex: 1, gap: 14 },
  pair: { flexDirection: 'row', gap: 16 },
  half: { flex: 1 },
}));
