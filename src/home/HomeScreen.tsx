import type { ReactNode } from 'react';
import { Animated, Text, View } from 'react-native';
import { useAccount } from '#/core/account';
import { useNow } from '#/core/clock';
import { plural } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { useMember } from '#/core/kept';
import { Button, Card, Page, useUi } from '#/core/kit';
import { ease, useTrack } from '#/core/motion';
import type { GoTo } from '#/core/navigation';
import { hasBackend } from '#/core/settings';
import { size, themed, useTheme } from '#/core/theme';
import { isToday, todayIndex } from '#/home/devotion/calendar';
import { DevotionCard } from '#/home/devotion/DevotionCard';
import { useDevotions } from '#/home/devotion/texts';
import { greetingFor } from '#/home/greeting';
import { VerseCard } from '#/home/VerseCard';
import { allUnread, unread } from '#/notices/unread';

/** The home tab: a greeting, a verse for the day, and the ways into what is there. */
export function HomeScreen({ goTo, header }: { goTo: GoTo; header: ReactNode }) {
  const styles = useStyles();
  const [account, ready] = useAccount();
  const [member] = useMember();
  const news = unread.use(allUnread);
  const calendar = useDevotions();
  const day = calendar?.days[todayIndex(calendar.days)];
  return (
    <Page top={header}>
      <Greeting name={account?.profile.name ?? member?.name ?? ''} />
      <VerseCard goTo={goTo} />
      {day && <DevotionCard dev={day} today={isToday(day)} onPress={() => goTo('devotion')} />}
      <View style={styles.ways}>
        <Way
          icon="book"
          title="Read the Bible"
          text="Nine versions, word study and your own marks."
          action="Open the Bible"
          onPress={() => goTo('bible')}
        />
        <Way
          icon="chatbubbles"
          title="Talk with the church family"
          text={news > 0 ? `${plural(news, 'new message')}.` : 'Messages, pictures and voice notes.'}
          action="Open the chat"
          onPress={() => goTo('chat')}
        />
        {hasBackend && ready && !account && (
          <Way
            icon="person-circle"
            title="Join the church family"
            text="With an account you can write to others, and your marks are safe."
            action="Sign in"
            onPress={() => goTo('more', { section: 'member' })}
          />
        )}
      </View>
    </Page>
  );
}

function Greeting({ name }: { name: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { icon, line } = greetingFor(name, useNow());
  const shown = useTrack(1, 700, ease.cubicOut, 0);
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [8, 0] });
  return (
    <Animated.View style={[styles.greeting, { opacity: shown, transform: [{ translateY: rise }] }]}>
      <Icon name={icon} size={17} color={colors.gold} />
      <Text role="heading" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} style={styles.hello}>
        {line}
      </Text>
    </Animated.View>
  );
}

interface WayProps {
  icon: IconName;
  title: string;
  text: string;
  action: string;
  onPress(): void;
}

function Way({ icon, title, text, action, onPress }: WayProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <Card style={styles.way}>
      <View style={styles.head}>
        <Icon name={icon} size={24} color={colors.primary} />
        <Text role="heading" style={[ui.strong, styles.title]}>
          {title}
        </Text>
      </View>
      <Text style={[ui.mute, styles.text]}>{text}</Text>
      <Button title={action} onPress={onPress} />
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  greeting: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  hello: { flexShrink: 1, color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '700' },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: 14 },
  way: { flexGrow: 1, flexBasis: 270, gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1 },
  text: { flexGrow: 1 },
}));
