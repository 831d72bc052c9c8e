import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { BirthdayCard } from '#/church/birthdays/BirthdayCard';
import { useEvents } from '#/church/events/useEvents';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { useNow } from '#/core/clock';
import { loadTypefaces, useFace } from '#/core/fonts';
import { useMember } from '#/core/kept';
import { useWide } from '#/core/layout';
import { usePictures } from '#/core/motion';
import type { GoTo } from '#/core/navigation';
import { Page } from '#/core/Page';
import { useTheme } from '#/core/theme';
import { gatheringInfo } from '#/home/banner/deck';
import { WelcomeVideo } from '#/home/banner/WelcomeVideo';
import { CommunityCard } from '#/home/cards/CommunityCard';
import { KidsCard } from '#/home/cards/KidsCard';
import { isToday } from '#/home/devotion/calendar';
import { DevotionCard } from '#/home/devotion/DevotionCard';
import { readToday, useToday } from '#/home/devotion/devotions';
import { GatheringRow } from '#/home/GatheringRow';
import { Greeting } from '#/home/Greeting';
import { QuickRow } from '#/home/QuickRow';
import { LiveBanner, liveOf, Rails } from '#/home/Videos';
import { useVideos } from '#/teaching/catalogue/useVideos';

// The page waits for the day's text and the typefaces, so both are fetched as early as possible.
quietly(readToday);
loadTypefaces();

/** Longest wait for texts and typefaces, which come from the phone itself. */
const PATIENCE = 2000;

/** Whether the page can be drawn as it will stay. */
function useWhole(ready: boolean): boolean {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return ready || late;
}

/** The home tab: what the day brings, and the ways into the app. */
export function HomeScreen({ goTo, header }: { goTo: GoTo; header: ReactNode }) {
  const { colors } = useTheme();
  const [account] = useAccount();
  const [member] = useMember();
  const { rail } = useWide();
  const now = useNow();
  const next = useEvents(now).data?.[0];
  const day = useToday();
  const whole = useWhole(useFace('ready') && day !== null);

  const { status, categories } = useVideos();
  // What stands below the day's devotion is drawn once that can be read.
  const below = usePictures(whole ? 1 : 0) > 0;
  const onAir = liveOf(categories);

  const gathering = useMemo(() => (next ? gatheringInfo(next, now) : null), [next, now]);
  const banner = <WelcomeVideo goTo={goTo} gathering={gathering} fill={rail} />;
  const live = onAir && <LiveBanner video={onAir} goTo={goTo} />;
  const birthdays = <BirthdayCard goTo={goTo} />;
  const hello = <Greeting name={account?.profile.name || member?.name || ''} />;
  const devotion = day && <DevotionCard dev={day} today={isToday(day)} fill={rail} goTo={goTo} />;
  const community = <CommunityCard goTo={goTo} />;
  const kids = <KidsCard goTo={goTo} />;
  if (rail && !whole) return <Page top={header}>{null}</Page>;
  return (
    <Page top={header}>
      {rail ? (
        <>
          <View style={styles.top}>
            <View style={styles.film}>{banner}</View>
            <View style={styles.side}>
              {live}
              {devotion}
              {hello}
              {birthdays}
            </View>
          </View>
          <View style={styles.pair}>
            <View style={styles.half}>{community}</View>
            <View style={styles.half}>{kids}</View>
          </View>
        </>
      ) : (
        <>
          {banner}
          {hello}
          {whole && (
            <>
              {birthdays}
              {live}
              {devotion}
            </>
          )}
          {below && (
            <>
              {community}
              {kids}
            </>
          )}
        </>
      )}
      {below && (
        <>
          <QuickRow goTo={goTo} center={rail} />
          {status === 'loading' && <ActivityIndicator color={colors.primary} />}
          <Rails categories={categories} goTo={goTo} />
          {next && <GatheringRow event={next} now={now} goTo={goTo} />}
        </>
      )}
    </Page>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', gap: 20 },
  film: { flex: 1.45 },
  side: { flex: 1, gap: 14 },
  pair: { flexDirection: 'row', gap: 16 },
  half: { flex: 1 },
});
