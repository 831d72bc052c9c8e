import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, ScrollView, StyleSheet, Text, View } from 'react-native';
import { RozuOrb } from '#/assistant/motion/RozuOrb';
import { useFaces } from '#/core/fonts';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets, useWide } from '#/core/layout';
import { FadeLayer } from '#/core/sheets';
import { size, themed } from '#/core/theme';
import { useFocusInside } from '#/platform/focus';

const DARK = ['#22042A', '#3A0A3E', '#12021A'] as const;
const STAGE = 300;
/** Height of everything above and below the stage but the notes. */
const REST = 318;

interface Props {
  kind: 'VOICE CALL' | 'LIVE CALL';
  status: string;
  hint: string;
  note: string;
  /** Veyla works or speaks. */
  busy: boolean;
  speaking: boolean;
  muted: boolean;
  /** The call hears nobody: muted, or broken off. */
  resting: boolean;
  /** What a tap on Veyla does, for screen readers. */
  orbLabel: string;
  level: Animated.Value;
  onOrb(): void;
  onMute(): void;
  onEnd(): void;
  children?: ReactNode;
}

/** The page of a voice call with Veyla, whichever way the voices travel. */
export function CallStage(props: Props) {
  const { kind, status, hint, note, busy, speaking, muted, resting, orbLabel, level } = props;
  const { onOrb, onMute, onEnd } = props;
  const styles = useStyles();
  const { bold } = useFaces();
  const insets = useInsets();
  // Said aloud, its name would be the first that she hears.
  const inside = useFocusInside<View>(undefined);
  const { width, height, short } = useWide();
  // Its height never changes in a call, so that Veyla stays where she is.
  const foot = Math.max(84, height * 0.15);
  const room = Math.min(width - 40, height - insets.top - insets.bottom - foot - REST);
  const scale = Math.max(0.4, Math.min(1, room / STAGE));
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setSeconds((now) => now + 1), 1000);
    return () => clearInterval(timer);
  }, []);
  const follow = (outputRange: number[]) => level.interpolate({ inputRange: [0, 1], outputRange });
  return (
    <FadeLayer onClose={onEnd} ms={260}>
      <View
        ref={inside}
        role="dialog"
        aria-modal
        aria-label="Voice call with Veyla"
        style={[styles.page, { paddingTop: insets.top + 14, paddingBottom: insets.bottom + 22 }]}
      >
        <LinearGradient colors={DARK} style={StyleSheet.absoluteFill} />
        <View style={styles.top}>
          <View style={styles.pill}>
            <View style={styles.dot} />
            <Text style={styles.pillText}>{kind}</Text>
          </View>
          <Text style={styles.time}>{mmss(seconds)}</Text>
        </View>
        {/* Where the screen is low, she would stand on them. */}
        {!short && (
          <>
            <Text role="heading" style={[styles.name, bold]}>
              Veyla
            </Text>
            <Text style={styles.under}>Your Bible & faith companion</Text>
          </>
        )}
        <View style={styles.middle}>
          <Press
            aria-label={orbLabel}
            onPress={onOrb}
            style={[styles.stage, { width: STAGE * scale, height: STAGE * scale }]}
          >
            <View style={[styles.whole, resting && styles.resting, { transform: [{ scale }] }]}>
              <Animated.View
                style={[
                  styles.halo,
                  { opacity: follow([0.15, 0.7]), transform: [{ scale: follow([1, 1.35]) }] },
                ]}
              />
              <View style={[styles.ring, { opacity: speaking ? 0.55 : 0.2 }]} />
              <RozuOrb size={210} busy={busy} />
            </View>
          </Press>
          <Text aria-live="polite" style={styles.status}>
            {status}
          </Text>
          <Text style={styles.hint}>{hint}</Text>
          {props.children}
        </View>
        <View aria-live="polite" style={[styles.foot, { height: foot }]}>
          {note !== '' && (
            <ScrollView style={styles.note} contentContainerStyle={styles.noteRoom}>
              <Text style={styles.noteText}>{note}</Text>
            </ScrollView>
          )}
        </View>
        <View style={styles.buttons}>
          <Press
            aria-label={muted ? 'Unmute' : 'Mute'}
            onPress={onMute}
            style={[styles.round, muted && styles.white]}
          >
            <Icon name={muted ? 'mic-off' : 'mic'} size={25} color={muted ? '#22042A' : '#FFFFFF'} />
          </Press>
          <Press aria-label="End the call" onPress={onEnd} style={[styles.round, styles.end]}>
            <Icon name="call" size={30} color="#FFFFFF" style={styles.down} />
          </Press>
        </View>
      </View>
    </FadeLayer>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { flex: 1, paddingHorizontal: 20 },
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingVertical: 6,
    paddingHorizontal: 12,
    borderRadius: 99,
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#2EBD6B' },
  pillText: { color: '#FFFFFF', fontSize: size.tiny, fontWeight: '800', letterSpacing: 1.2 },
  time: { color: '#FFFFFF', fontSize: size.body, fontVariant: ['tabular-nums'] },
  name: { marginTop: 14, color: '#FFFFFF', fontSize: 36, lineHeight: 44, textAlign: 'center' },
  under: { marginTop: 4, color: '#DCC6E0', fontSize: size.note, textAlign: 'center' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  stage: { alignItems: 'center', justifyContent: 'center' },
  whole: { width: STAGE, height: STAGE, alignItems: 'center', justifyContent: 'center' },
  resting: { opacity: 0.45 },
  halo: {
    position: 'absolute',
    width: 260,
    height: 260,
    borderRadius: 130,
    backgroundColor: 'rgba(249,178,51,0.2)',
    boxShadow: '0 0 44px 6px rgba(249,178,51,0.5)',
  },
  ring: {
    position: 'absolute',
    width: 300,
    height: 300,
    borderRadius: 150,
    borderWidth: 1,
    borderColor: colors.gold,
  },
  status: { marginTop: 6, color: '#FFFFFF', fontSize: size.head, fontWeight: '700', textAlign: 'center' },
  hint: {
    minHeight: 40,
    marginTop: 6,
    color: '#DCC6E0',
    fontSize: size.note,
    lineHeight: 20,
    textAlign: 'center',
  },
  foot: { justifyContent: 'flex-end', marginBottom: 16 },
  note: {
    flexGrow: 0,
    alignSelf: 'center',
    maxWidth: 460,
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  noteRoom: { paddingVertical: 10, paddingHorizontal: 16 },
  noteText: { color: '#FFE0A3', fontSize: size.note, lineHeight: 20, textAlign: 'center' },
  buttons: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 34 },
  round: {
    width: 60,
    height: 60,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 30,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  white: { backgroundColor: '#FFFFFF' },
  end: { width: 74, height: 74, borderRadius: 37, backgroundColor: '#E5484D' },
  down: { transform: [{ rotate: '135deg' }] },
}));
