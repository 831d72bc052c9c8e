import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { Animated, ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { useAccount } from '#/core/account';
import { useLatest } from '#/core/async';
import { supabase } from '#/core/backend';
import { MAIN_PASTOR } from '#/core/church';
import { Icon, type IconName } from '#/core/Icon';
import { Button } from '#/core/kit';
import { Ground } from '#/core/Layer';
import { ease, NATIVE, useLoop, useTrack } from '#/core/motion';
import { Seal } from '#/core/Seal';
import { GOLD, size, themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';
import rays from '../../assets/rays.png';

/** What the seal says about this account. */
export function explanation(name: string, role: string | null, pastor = MAIN_PASTOR): string {
  if (role && /main pastor/i.test(role)) {
    const known = pastor.short !== '' && name.toLowerCase() === pastor.short.toLowerCase();
    return `This is the official account of ${(known && pastor.full) || name}, the Main Pastor of Halvo Orvane Fellowship. Halvo Orvane has confirmed it is really him.`;
  }
  if (role)
    return `${name} serves as ${role} at Halvo Orvane Fellowship. Halvo Orvane has confirmed this is their official account.`;
  return 'This seal means Halvo Orvane Fellowship has confirmed this account is really who it says it is: a pastor, a church leader, a ministry team or an official voice of the church.';
}

const POINTS: [IconName, string][] = [
  ['shield-checkmark', 'Identity confirmed by the church'],
  ['people', 'Trusted voice in the church family'],
  ['ribbon', 'Given, not bought'],
];

async function roleOf(name: string): Promise<string | null> {
  const answer = await supabase
    ?.from('member_cards')
    .select('role_title')
    .eq('name', name)
    .eq('is_verified', true)
    .limit(1);
  return answer?.data?.[0]?.role_title || null;
}

/** The seal on its slowly turning rays. */
function Shrine({ grown }: { grown: Animated.Value }) {
  const styles = useStyles();
  const [on, setOn] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setOn(true), 60);
    return () => clearTimeout(timer);
  }, []);
  const turn = useLoop([{ to: 1, ms: 6000 }], on);
  const sway = useLoop([{ to: 1, ms: 4200, ease: ease.sineInOut }], on);
  const quarters = [0, 0.25, 0.5, 0.75, 1];
  const swing = (...degrees: number[]) =>
    sway.interpolate({ inputRange: quarters, outputRange: degrees.map((each) => `${each}deg`) });
  return (
    <View style={styles.shrine}>
      <Animated.Image
        source={rays}
        style={[
          styles.rays,
          {
            transform: [
              { rotate: turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] }) },
            ],
          },
        ]}
      />
      <Animated.View
        style={{
          transform: [
            { perspective: 600 },
            { translateY: sway.interpolate({ inputRange: [0, 0.5, 1], outputRange: [0, -4, 0] }) },
            { rotateY: swing(0, 28, 0, -28, 0) },
            { rotateX: swing(0, -6, 0, 6, 0) },
            { scale: grown.interpolate({ inputRange: [0, 1], outputRange: [0.4, 1] }) },
          ],
        }}
      >
        <Seal size={100} />
      </Animated.View>
    </View>
  );
}

/** Explains the seal, in general or for one member. */
export function VerifiedSheet({ name, onClose }: { name: string; onClose(): void }) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  const [account] = useAccount();
  const [role, setRole] = useState<string | null>(null);
  const latest = useLatest();
  const shown = useTrack(1, 220, ease.cubicOut, 0);
  const rise = useRef(new Animated.Value(0)).current;
  const inside = useFocusInside<View>('Verified account');
  useEffect(() => {
    if (name) latest(roleOf(name), setRole);
    const spring = Animated.spring(rise, { toValue: 1, friction: 6, useNativeDriver: NATIVE });
    spring.start();
    return () => spring.stop();
  }, []);

  const mine = account?.profile.is_verified === true;
  const star = role !== null && /pastor|apostle|bishop/i.test(role);
  return (
    <Animated.View style={[styles.scrim, { opacity: shown }]}>
      <Ground onPress={onClose} />
      <Animated.View
        style={[
          styles.place,
          {
            transform: [{ translateY: rise.interpolate({ inputRange: [0, 1], outputRange: [60, 0] }) }],
          },
        ]}
      >
        <View ref={inside} role="dialog" aria-modal aria-label="Verified account" style={styles.card}>
          <LinearGradient colors={['#3A0A3E', '#1B0320', '#12021A']} style={styles.back} />
          <ScrollView
            style={{ maxHeight: height - 48 }}
            contentContainerStyle={styles.content}
            showsVerticalScrollIndicator={false}
          >
            <Shrine grown={rise} />
            <Text style={styles.kicker}>VERIFIED BY HALVO ORVANE</Text>
            <Text role="heading" style={styles.title}>
              {name ? `${name} is verified` : 'Verified account'}
            </Text>
            {role && (
              <View style={styles.role}>
                <Icon name={star ? 'star' : 'ribbon'} size={14} color="#1B0320" />
                <Text style={styles.roleText}>{role}</Text>
              </View>
            )}
            <Text style={styles.text}>{explanation(name, role)}</Text>
            <View style={styles.points}>
              {POINTS.map(([icon, point]) => (
                <View key={icon} style={styles.point}>
                  <Icon name={icon} size={19} color={GOLD} />
                  <Text style={styles.pointText}>{point}</Text>
                </View>
              ))}
            </View>
            <View style={styles.own}>
              <Icon
                name={mine ? 'checkmark-circle' : 'lock-closed'}
                size={17}
                color={mine ? '#6FD39B' : '#B29BB8'}
              />
              <Text style={styles.ownText}>
                {mine
                  ? 'Your account is verified. Thank you for serving the church family.'
                  : "Your account isn't eligible for verification yet. Verification is given by church leadership to pastors, leaders and official ministry teams."}
              </Text>
            </View>
            <Button title="Got it" onPress={onClose} style={styles.done} />
          </ScrollView>
        </View>
      </Animated.View>
    </Animated.View>
  );
}

const cover = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

const useStyles = themed(({ colors }) => ({
  scrim: { ...cover, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(12,2,14,0.6)' },
  place: { width: '100%', maxWidth: 448, padding: 24, pointerEvents: 'box-none' },
  card: {
    overflow: 'hidden',
    borderRadius: 28,
    borderWidth: 1,
    borderColor: 'rgba(249,178,51,0.35)',
    boxShadow: '0px 24px 64px rgba(12,2,14,0.6)',
  },
  back: cover,
  content: { alignItems: 'center', gap: 12, paddingHorizontal: 22, paddingVertical: 22 },
  shrine: { width: 170, height: 150, alignItems: 'center', justifyContent: 'center' },
  rays: { position: 'absolute', width: 190, height: 190, opacity: 0.7 },
  kicker: {
    color: colors.gold,
    fontSize: size.tiny,
    fontWeight: '800',
    letterSpacing: 2.4,
    textAlign: 'center',
  },
  title: { color: '#FFFFFF', fontSize: 23, lineHeight: 29, fontWeight: '800', textAlign: 'center' },
  role: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 13,
    paddingVertical: 6,
    borderRadius: 999,
    backgroundColor: colors.gold,
  },
  roleText: { flexShrink: 1, color: colors.onGold, fontSize: 13, fontWeight: '800' },
  text: { color: 'rgba(255,255,255,0.85)', fontSize: 14.5, lineHeight: 21, textAlign: 'center' },
  points: { alignSelf: 'stretch', gap: 10, marginTop: 4 },
  point: { flexDirection: 'row', alignItems: 'center', gap: 11 },
  pointText: { flex: 1, color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '600' },
  own: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    gap: 10,
    padding: 13,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.07)',
  },
  ownText: { flex: 1, color: 'rgba(255,255,255,0.72)', fontSize: size.small, lineHeight: 18 },
  done: { alignSelf: 'stretch', marginTop: 4, boxShadow: 'none' },
}));
