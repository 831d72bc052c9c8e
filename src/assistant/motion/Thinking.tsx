import { useEffect, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { Enter } from '#/assistant/motion/Enter';
import { Icon } from '#/core/Icon';
import { useLoop } from '#/core/motion';
import { themed } from '#/core/theme';

const STEPS = ['Reading your question…', 'Searching the Scriptures…', 'Writing your answer…'];

/** What passes the time until the first words come. */
export function Thinking() {
  const styles = useStyles();
  const [step, setStep] = useState(0);
  useEffect(() => {
    if (step >= STEPS.length - 1) return;
    const timer = setTimeout(setStep, 1800, step + 1);
    return () => clearTimeout(timer);
  }, [step]);
  const sweep = useLoop([{ to: 1, ms: 1300 }]);
  return (
    <View aria-live="polite" style={styles.steps}>
      {STEPS.slice(0, step + 1).map((text, at) => (
        <Enter key={text} from={8} style={styles.step}>
          {at < step ? (
            <Icon name="checkmark-circle" size={18} color="#2EBD6B" />
          ) : (
            <View style={styles.ring} />
          )}
          <Text style={[styles.text, at === step && styles.now]}>{text}</Text>
        </Enter>
      ))}
      <View style={styles.track}>
        <Animated.View
          style={[
            styles.bar,
            {
              transform: [
                { translateX: sweep.interpolate({ inputRange: [0, 1], outputRange: [-120, 320] }) },
              ],
            },
          ]}
        />
      </View>
    </View>
  );
}

const useStyles = themed(({ colors, dark }) => ({
  steps: { flex: 1, gap: 7 },
  step: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  ring: {
    width: 16,
    height: 16,
    marginHorizontal: 1,
    borderRadius: 8,
    borderWidth: 2,
    borderColor: colors.gold,
  },
  text: { color: dark ? 'rgba(255,255,255,0.85)' : '#3B1A40', fontSize: 14, fontWeight: '600' },
  now: { fontWeight: '800' },
  track: {
    height: 6,
    marginTop: 4,
    overflow: 'hidden',
    borderRadius: 3,
    backgroundColor: 'rgba(249,178,51,0.18)',
  },
  bar: { width: 110, height: 6, borderRadius: 3, backgroundColor: colors.gold },
}));
