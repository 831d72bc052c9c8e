import { LinearGradient } from 'expo-linear-gradient';
import { Animated, Image, ScrollView, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Account } from '#/account/Account';
import { useAccount } from '#/core/account';
import { Icon, type IconName } from '#/core/Icon';
import { Card, Press } from '#/core/kit';
import { LEVELS } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { online } from '#/core/settings';
import { FadeLayer } from '#/core/sheets';
import { dismissWelcome, welcomeDismissed } from '#/core/welcomeDismissal';
import { useNotifySetupBlocking } from '#/notices/setup';
import { useFocusInside } from '#/platform/focus';
import emblem from '../../assets/emblem.png';

/** Greets visitors who are not signed in, once in each run. */
export function Welcome() {
  const [account, ready] = useAccount();
  const dismissed = welcomeDismissed.use();
  const waits = useNotifySetupBlocking();
  if (!online || !ready || account || dismissed || waits) return null;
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
  const insets = useInsets();
  const inside = useFocusInside<View>();
  const rise = shown.interpolate({ inputRange: [0, 1], outputRange: [18, 0] });
  return (
    <View ref={inside} role="dialog" aria-modal aria-label={TITLE} style={styles.fill}>
      <LinearGradient colors={['#12021A', '#3A0A3E']} style={styles.ground} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.page,
          { paddingTop: insets.top + 28, paddingBottom: insets.bottom + 20 },
        ]}
      >
        <Animated.View style={[styles.head, { transform: [{ translateY: rise }] }]}>
          <Image source={emblem} accessible={false} style={styles.emblem} />
          <Text style={styles.kicker}>WELCOME TO</Text>
          <Text role="heading" style={styles.title}>
            {TITLE}
          </Text>
          <Text style={styles.text}>
            Sign in or create your account to join the church family: live chat, Didaru Zodevod, meetings,
            prayer and more.
          </Text>
        </Animated.View>
        <Card style={styles.card}>
          <Account startMode="new" />
        </Card>
        <View style={styles.reasons}>
          {REASONS.map(([icon, text]) => (
            <View key={icon} style={styles.reason}>
              <Icon name={icon} size={21} color={GOLD} />
              <Text style={styles.reasonText}>{text}</Text>
            </View>
          ))}
        </View>
        <Press role="link" onPress={dismissWelcome} style={styles.later}>
          <Text style={styles.laterText}>Not now, look around first</Text>
        </Press>
      </ScrollView>
    </View>
  );
}

const TITLE = 'Halvo Orvane Fellowship';
const GOLD = '#F9B233';

const styles = StyleSheet.create({
  fill: { flex: 1 },
  ground: StyleSheet.absoluteFill as ViewStyle,
  page: {
    gap: 20,
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
    paddingHorizontal: 12,
  },
  head: { alignItems: 'center' },
  emblem: { width: 92, height: 92, borderRadius: 46, marginBottom: 16 },
  kicker: { color: GOLD, fontSize: 12, lineHeight: 16, fontWeight: '800', letterSpacing: 3 },
  title: {
    marginTop: 4,
    marginBottom: 8,
    color: '#FFFFFF',
    fontSize: 27,
    lineHeight: 33,
    fontWeight: '800',
    textAlign: 'center',
  },
  text: { color: 'rgba(255,255,255,0.8)', fontSize: 15, lineHeight: 22, textAlign: 'center' },
  card: { padding: 14, boxShadow: 'none' },
  reasons: { gap: 12, alignSelf: 'center' },
  reason: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  reasonText: { flexShrink: 1, color: '#FFFFFF', fontSize: 15, lineHeight: 20 },
  later: { alignSelf: 'center', justifyContent: 'center', minHeight: 48, paddingHorizontal: 20 },
  laterText: {
    color: 'rgba(255,255,255,0.85)',
    fontSize: 15,
    fontWeight: '700',
    textDecorationLine: 'underline',
  },
});
