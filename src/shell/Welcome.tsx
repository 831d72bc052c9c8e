import { Animated, Image, StyleSheet, Text, View } from 'react-native';
import { Account } from '#/account/Account';
import { useAccount } from '#/core/account';
import { Icon, type IconName } from '#/core/Icon';
import { LEVELS } from '#/core/Layer';
import { hasBackend } from '#/core/settings';
import { FadeLayer } from '#/core/sheets';
import { size, useTheme } from '#/core/theme';
import { dismissWelcome, welcomeDismissed } from '#/core/welcomeDismissal';
import { useNotifySetupBlocking } from '#/notices/setup';
import { DayCard, LaterLink, NightHead, NightPage } from '#/shell/NightPage';
import emblem from '../../assets/emblem.png';

/** Greets visitors who are not signed in, once in each run. */
export function Welcome() {
  const [account, ready] = useAccount();
  const dismissed = welcomeDismissed.use();
  const waits = useNotifySetupBlocking();
  if (!hasBackend || !ready || account || dismissed || waits) return null;
  return (
    <FadeLayer level={LEVELS.welcome} onClose={dismissWelcome}>
      {(shown) => <Sheet shown={shown} />}
    </FadeLayer>
  );
}

const REASONS: [icon: IconName, text: string][] = [
  ['chatbubbles-outline', 'Chat with the church family'],
  ['videocam-outline', 'Join meetings and lives'],
  ['notifications-outline', 'Never miss a service or devotion'],
];

function Sheet({ shown }: { shown: Animated.Value }) {
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [18, 0] });
  return (
    <NightPage label={TITLE} style={styles.page}>
      <Animated.View style={[styles.head, { transform: [{ translateY: rise }] }]}>
        <Image source={emblem} accessible={false} style={styles.emblem} />
        <NightHead
          kicker="WELCOME TO"
          title={TITLE}
          text="Sign in or create your account to join the church family: live chat, Didaru Zodevod, meetings, prayer and more."
        />
      </Animated.View>
      <DayCard>
        <Account startMode="new" onLeave={dismissWelcome} />
      </DayCard>
      <View style={styles.reasons}>
        {REASONS.map(([icon, text]) => (
          <Reason key={icon} icon={icon} text={text} />
        ))}
      </View>
      <LaterLink role="link" title="Not now, look around first" onPress={dismissWelcome} />
    </NightPage>
  );
}

function Reason({ icon, text }: { icon: IconName; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.reason}>
      <Icon name={icon} size={21} color={colors.gold} />
      <Text style={[styles.reasonText, { color: colors.ink }]}>{text}</Text>
    </View>
  );
}

const TITLE = 'Halvo Orvane Fellowship';

const styles = StyleSheet.create({
  page: { gap: 20 },
  head: { alignItems: 'center', gap: 6 },
  emblem: { width: 92, height: 92, borderRadius: 46, marginBottom: 10 },
  reasons: { gap: 12, alignSelf: 'center' },
  reason: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  reasonText: { flexShrink: 1, fontSize: size.body, lineHeight: 20 },
});
