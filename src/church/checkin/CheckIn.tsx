import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Animated, Text, View } from 'react-native';
import { checkIn } from '#/church/checkin/data';
import { SignInFirst } from '#/church/SignInFirst';
import { useAccount } from '#/core/account';
import { useLatest } from '#/core/async';
import { useDay } from '#/core/clock';
import { plainError } from '#/core/errors';
import { firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Card, useUi } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { type GoTo, useArrival, useWayBack } from '#/core/navigation';
import type { MoreTarget } from '#/core/places';
import { size, themed, useTheme } from '#/core/theme';

type State = { is: 'busy' | 'new' | 'again' } | { is: 'failed'; why: string };
/** How it went, for this member on this day. */
type Told = { whose: string; state: State } | null;

/**
 * Who is sent to this page is checked in to today's service; so does each scan while it stands, with a new target. Whoever
 * comes back to it, or finds it open on a later day, is asked.
 */
export function CheckIn({ goTo, target }: { goTo: GoTo; target?: MoreTarget | null }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [account, known] = useAccount();
  const latest = useLatest();
  const me = account?.user.id;
  const whose = `${me} ${useDay()}`;
  const before: Told | undefined = useWayBack((): Told => (told?.state.is === 'busy' ? null : told));
  const [told, setTold] = useState<Told>(before ?? null);
  const state = told?.whose === whose ? told.state : null;
  const enter = () => {
    const tell = (next: State) => setTold({ whose, state: next });
    tell({ is: 'busy' });
    latest(
      checkIn(me!),
      (first) => tell({ is: first ? 'new' : 'again' }),
      (error) => tell({ is: 'failed', why: plainError(error) }),
    );
  };
  useArrival(target, enter, me !== undefined);

  if (known && !account) return <SignInFirst goTo={goTo} what="check in to the service" section="checkin" />;
  if (!known || state?.is === 'busy')
    return <ActivityIndicator color={colors.gold} accessibilityLabel="Checking in" style={styles.wait} />;
  if (!state || state.is === 'failed')
    return (
      <Card>
        <Text style={ui.body}>
          {state ? `Couldn’t check you in: ${state.why}` : 'Are you here for today’s service?'}
        </Text>
        <Button title={state ? 'Try again' : 'Check in'} outline onPress={enter} style={styles.again} />
      </Card>
    );
  const name = firstName(account?.profile.name, 'friend');
  return (
    <View role="status" aria-live="polite" style={styles.page}>
      <Badge />
      <Text role="heading" style={styles.title}>
        {state.is === 'new' ? `Welcome, ${name}!` : `You’re already in, ${name}!`}
      </Text>
      <Text style={[ui.body, styles.text]}>
        You’re checked in for today’s service. We’re so glad you’re here. 🙌
      </Text>
      <Button
        title="Open today’s devotion"
        outline
        onPress={() => goTo('devotion')}
        style={styles.devotion}
      />
    </View>
  );
}

function Badge() {
  const styles = useStyles();
  const scale = useRef(new Animated.Value(0.4)).current;
  useEffect(() => Animated.spring(scale, { toValue: 1, friction: 5, useNativeDriver: NATIVE }).start(), []);
  return (
    <Animated.View style={[styles.badge, { transform: [{ scale }] }]}>
      <LinearGradient
        colors={['#FFD778', '#F28C0F']}
        start={[0, 0]}
        end={[1, 1]}
        style={[styles.badge, styles.ground]}
      />
      <Icon name="checkmark" size={64} color="#1B0320" />
    </Animated.View>
  );
}

const useStyles = themed(({ colors }) => ({
  wait: { marginTop: 30 },
  page: { alignItems: 'center', gap: 14, paddingVertical: 28 },
  badge: { width: 110, height: 110, borderRadius: 55, alignItems: 'center', justifyContent: 'center' },
  ground: { position: 'absolute' },
  title: { color: colors.ink, fontSize: size.big, lineHeight: 31, fontWeight: '800', textAlign: 'center' },
  text: { maxWidth: 320, textAlign: 'center' },
  devotion: { alignSelf: 'center' },
  again: { alignSelf: 'flex-start', marginTop: 8 },
}));
