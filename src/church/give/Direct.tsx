import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Mark } from '#/church/give/Methods';
import { spaced } from '#/church/give/options';
import { SectionTitle } from '#/church/give/SectionTitle';
import { quietly } from '#/core/async';
import { openLink } from '#/core/contact';
import { GIVING, givesDirectly } from '#/core/giving';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { radius, size, themed } from '#/core/theme';
import { copyText } from '#/platform/clipboard';

/** The church's own numbers, for gifts outside the app; what isn't set isn't shown. */
export function Direct() {
  const styles = useStyles();
  const ui = useUi();
  const [copied, copy] = useCopied();
  const { bank, mobileMoney } = GIVING;
  return (
    <>
      {mobileMoney.length > 0 && (
        <>
          <SectionTitle text="Or send directly" />
          <Text style={ui.mute}>Copy the number, then send from your mobile money menu.</Text>
        </>
      )}
      {mobileMoney.map(({ key, label, name, number, dial, colors, ink }) => (
        <Sheet key={key} colors={colors as [string, string]}>
          <View style={styles.top}>
            <Text style={[styles.label, { color: ink }]}>{label}</Text>
            <Mark text={key === 'mtn' ? 'MTN' : key} ground={ink} ink={colors[0]!} />
          </View>
          <Text selectable style={[styles.number, { color: ink }]}>
            {spaced(number)}
          </Text>
          {name ? (
            <Text style={[styles.small, { color: ink }]}>
              Registered name: <Text style={styles.heavy}>{name}</Text>
            </Text>
          ) : null}
          <View style={styles.buttons}>
            <Act
              icon={copied === number ? 'checkmark' : 'copy-outline'}
              text={copied === number ? 'Copied' : 'Copy number'}
              label={`Copy ${label} number`}
              onPress={() => copy(number)}
            />
            <Act
              icon="keypad-outline"
              text={`Dial ${dial}`}
              onPress={() => openLink(`tel:${encodeURIComponent(dial)}`)}
            />
          </View>
        </Sheet>
      ))}
      {bank.accountNumber ? (
        <>
          <SectionTitle text="Bank transfer" />
          <Sheet colors={['#7A4237', '#63352B', '#47231C']}>
            <View style={styles.top}>
              <Fact label="Bank" value={bank.bank} />
              <View role="img" aria-label={bank.bank} style={styles.logo}>
                <Icon name="business" size={24} color="#63352B" />
              </View>
            </View>
            <View style={styles.rule} />
            <Fact label="Account name" value={bank.accountName} />
            <Fact label="Account number" value={bank.accountNumber} large />
            {bank.swift ? <Fact label="SWIFT code" value={bank.swift} wide /> : null}
            <View style={styles.buttons}>
              <Act
                icon={copied === bank.accountNumber ? 'checkmark' : 'copy-outline'}
                text={copied === bank.accountNumber ? 'Copied' : 'Copy account'}
                label="Copy account number"
                onPress={() => copy(bank.accountNumber)}
              />
              {bank.swift ? (
                <Act
                  icon={copied === bank.swift ? 'checkmark' : 'globe-outline'}
                  text={copied === bank.swift ? 'Copied' : 'Copy SWIFT'}
                  label="Copy SWIFT code"
                  onPress={() => copy(bank.swift)}
                />
              ) : null}
            </View>
          </Sheet>
        </>
      ) : null}
      {givesDirectly && (
        <Text style={ui.mute}>
          Tap Copy, then paste the number in your mobile money or banking app. Dial opens your phone’s mobile
          money menu.
        </Text>
      )}
    </>
  );
}

/** What was copied a moment ago. */
function useCopied(): [copied: string, copy: (value: string) => void] {
  const [copied, setCopied] = useState('');
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return [
    copied,
    (value) => {
      quietly(() => copyText(value));
      setCopied(value);
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setCopied(''), 2000);
    },
  ];
}

function Sheet({ colors, children }: { colors: [string, string, ...string[]]; children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.sheet}>
      <LinearGradient colors={colors} start={[0, 0]} end={[1, 1]} style={StyleSheet.absoluteFill} />
      {children}
    </View>
  );
}

function Fact({
  label,
  value,
  large,
  wide,
}: {
  label: string;
  value: string;
  large?: boolean;
  wide?: boolean;
}) {
  const styles = useStyles();
  return value ? (
    <View>
      <Text style={styles.factLabel}>{label}</Text>
      <Text selectable style={[styles.fact, large && styles.factLarge, wide && styles.spread]}>
        {value}
      </Text>
    </View>
  ) : null;
}

function Act({
  icon,
  text,
  label,
  onPress,
}: {
  icon: IconName;
  text: string;
  label?: string;
  onPress(): void;
}) {
  const styles = useStyles();
  return (
    <Press aria-label={label} onPress={onPress} style={styles.act} held={styles.held}>
      <Icon name={icon} size={16} color="#FFFFFF" />
      <Text numberOfLines={1} style={styles.actText}>
        {text}
      </Text>
    </Press>
  );
}

const useStyles = themed(({ soft }) => ({
  sheet: { gap: 6, padding: 18, overflow: 'hidden', borderRadius: radius.card, ...soft.up(4) },
  top: { flexDirection: 'row', justifyContent: 'space-between' },
  logo: {
    width: 78,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: '#FFFFFF',
  },
  label: { fontSize: size.note, fontWeight: '800' },
  number: { fontSize: 28, fontWeight: '800', letterSpacing: 0.5 },
  small: { fontSize: size.note },
  heavy: { fontWeight: '900' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 8 },
  act: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    minHeight: 44,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: 'rgba(20,6,24,0.72)',
  },
  held: { opacity: 0.8 },
  actText: { color: '#FFFFFF', fontSize: size.note, fontWeight: '700' },
  rule: { width: 46, height: 3, borderRadius: 2, backgroundColor: '#E3262E' },
  factLabel: { color: 'rgba(255,255,255,0.75)', fontSize: size.small },
  fact: { color: '#FFFFFF', fontSize: size.strong, fontWeight: '700' },
  factLarge: { fontSize: size.big, fontWeight: '800' },
  spread: { letterSpacing: 2 },
}));
