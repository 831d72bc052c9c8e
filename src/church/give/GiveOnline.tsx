import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, type TextInput, View } from 'react-native';
import { Amount } from '#/church/give/Amount';
import { givingIsOpen } from '#/church/give/data';
import { Methods } from '#/church/give/Methods';
import {
  type Gift,
  giverOf,
  NEW_GIFT,
  OTHERS,
  withCurrency,
  withGiver,
  withMethod,
  withReason,
} from '#/church/give/options';
import { PaySheet } from '#/church/give/PaySheet';
import { Reasons } from '#/church/give/Reasons';
import { SectionTitle } from '#/church/give/SectionTitle';
import { usePayment } from '#/church/give/usePayment';
import { useAccount } from '#/core/account';
import { grouped } from '#/core/amount';
import { Failure } from '#/core/Failure';
import { givesDirectly } from '#/core/giving';
import { Heard } from '#/core/Heard';
import { useHold } from '#/core/Held';
import { Icon, type IconName } from '#/core/Icon';
import { Card, Field, leadsTo, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useIsActive } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { GOLD, radius, size, themed, useTheme } from '#/core/theme';

/** Gives money in the app, by mobile money or card; nobody needs an account for it. */
export function GiveOnline() {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [account] = useAccount();
  const [gift, setGift] = useState<Gift>(NEW_GIFT);
  const ready = useRows(['giving'], givingIsOpen, { when: useIsActive() && hasBackend, keep: true });
  // Whoever hears nothing of the backend can't give either. What it has said before still holds then.
  const unheard = useRef(false);
  unheard.current ||= ready.error !== null;
  const closed = ready.data === null ? unheard.current : !ready.data;
  const payment = usePayment((amount) =>
    // The payment may be confirmed late, when the next gift is being typed.
    setGift((now) => (now.amount === amount ? { ...now, amount: '' } : now)),
  );
  // The payment page asks for what stood here at the tap.
  useHold(payment.busy);
  const filled = useRef(giverOf(null));
  const last = useRef<TextInput>(null);
  const email = useRef<TextInput>(null);
  const number = useRef<TextInput>(null);
  useEffect(() => {
    const before = filled.current;
    const giver = giverOf(account);
    filled.current = giver;
    setGift((now) => withGiver(now, giver, before));
  }, [account]);
  const type = (key: 'reason' | 'first' | 'last' | 'email' | 'phone') => (text: string) =>
    setGift((now) => ({ ...now, [key]: text }));
  const { method, currency, amount } = gift;

  return (
    <>
      {payment.outcome?.is === 'paid' && (
        <Answer key={payment.outcome.of}>
          <Card style={styles.thanks}>
            <Text style={styles.hands}>🙏</Text>
            <Heard style={[ui.strong, styles.center]}>Thank you! Your gift was received.</Heard>
            <Text style={[ui.mute, styles.center]}>A receipt was sent to your email. God bless you.</Text>
          </Card>
        </Answer>
      )}
      {payment.outcome?.is === 'pending' && (
        <Answer key={payment.outcome.of}>
          <Heard style={styles.pending}>
            We have not seen your payment yet. If you finished paying, it can take a minute. Thank you!
          </Heard>
        </Answer>
      )}
      <SectionTitle text="I am giving" />
      <Reasons value={gift.chip} onPick={(chip) => setGift((now) => withReason(now, chip))} />
      {gift.chip === OTHERS && (
        <Field
          label="What are you giving for?"
          value={gift.reason}
          maxLength={LENGTHS.gifts.reason}
          onChangeText={type('reason')}
        />
      )}
      <Amount
        currency={currency}
        amount={amount}
        onCurrency={(code) => setGift((now) => withCurrency(now, code))}
        onAmount={(digits) => setGift((now) => ({ ...now, amount: digits }))}
      />
      <SectionTitle text="Pay with" />
      <Methods value={method} onPick={(key) => setGift((now) => withMethod(now, key))} />
      {method === 'card' && (
        <Hint
          icon="lock-closed"
          text="After you tap Give, Pesapal’s secure card page opens right here. Your card details go only to Pesapal."
        />
      )}
      <Card style={styles.details}>
        <SectionTitle text="Your details" />
        <View style={styles.names}>
          <View style={styles.half}>
            <Field
              label="First name"
              value={gift.first}
              maxLength={80}
              onChangeText={type('first')}
              autoCapitalize="words"
              autoComplete="given-name"
              {...leadsTo(last)}
            />
          </View>
          <View style={styles.half}>
            <Field
              ref={last}
              label="Last name"
              value={gift.last}
              maxLength={80}
              onChangeText={type('last')}
              autoCapitalize="words"
              autoComplete="family-name"
              {...leadsTo(email)}
            />
          </View>
        </View>
        <Field
          ref={email}
          label="Email for your receipt"
          value={gift.email}
          onChangeText={type('email')}
          keyboardType="email-address"
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="email"
          maxLength={254}
          {...leadsTo(number)}
        />
        <Field
          ref={number}
          label={method === 'mobile' ? 'Mobile money number' : 'Phone number'}
          value={gift.phone}
          maxLength={40}
          onChangeText={type('phone')}
          keyboardType="phone-pad"
          autoComplete="tel"
        />
      </Card>
      <Failure text={payment.error} style={styles.error} />
      {closed && (
        <Hint
          icon="time"
          text={`Online giving is coming soon.${givesDirectly ? ' Use the details below for now.' : ''}`}
        />
      )}
      <Press
        disabled={payment.busy || closed}
        aria-busy={payment.busy}
        onPress={() => payment.give(gift)}
        style={[styles.give, closed && styles.closed]}
        held={ui.pressed}
      >
        <LinearGradient colors={['#FFE29A', GOLD, '#E89A1A']} style={StyleSheet.absoluteFill} />
        {payment.busy ? (
          <ActivityIndicator color={colors.onGold} accessibilityLabel="Opening the payment page" />
        ) : (
          <>
            <Icon name={closed ? 'time' : 'heart'} size={21} color={colors.onGold} />
            <Text style={styles.giveText}>
              {closed ? 'Coming soon' : amount ? `Give ${currency} ${grouped(amount)}` : 'Give'}
            </Text>
          </>
        )}
      </Press>
      <Hint
        icon="shield-checkmark"
        center
        text={`Secure payment by Pesapal\u00a0· ${gift.reason.trim() || gift.chip}`}
      />
      {payment.sheet && <PaySheet link={payment.sheet.link} method={method} onClose={payment.close} />}
    </>
  );
}

function Hint({ icon, center, text }: { icon: IconName; center?: boolean; text: string }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <View style={[styles.hint, center && styles.centered]}>
      <Icon name={icon} size={15} color={colors.mute} />
      <Text style={[ui.mute, styles.hintText]}>{text}</Text>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  thanks: { alignItems: 'center', gap: 4 },
  hands: { fontSize: 40, lineHeight: 50 },
  center: { textAlign: 'center' },
  pending: { color: colors.primary, fontSize: size.body, lineHeight: 21, fontWeight: '600' },
  details: { gap: 12 },
  names: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
  error: { fontWeight: '700' },
  give: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 58,
    overflow: 'hidden',
    borderRadius: radius.pill,
    ...soft.up(4),
  },
  closed: { opacity: 0.55 },
  giveText: { color: colors.onGold, fontSize: size.title, fontWeight: '800' },
  hint: { flexDirection: 'row', alignItems: 'flex-start', gap: 7 },
  centered: { justifyContent: 'center' },
  hintText: { flexShrink: 1 },
}));
