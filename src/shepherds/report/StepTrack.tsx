import { useEffect, useRef } from 'react';
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';

interface Props {
  pages: { title: string }[];
  step: number;
  onStep(step: number): void;
}

/** The pages of a form, with those behind ticked off. */
export function StepTrack({ pages, step, onStep }: Props) {
  const styles = useStyles();
  const strip = useRef<ScrollView>(null);
  // As wide as the longest word, in the member's letters.
  const width = 78 * useWindowDimensions().fontScale;
  useEffect(() => strip.current?.scrollTo({ x: Math.max(0, width * step - 110) }), [step]);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
    >
      <View role="tablist" style={styles.row}>
        {pages.map(({ title }, at) => (
          <Press
            key={title}
            role="tab"
            aria-selected={at === step}
            aria-label={`Step ${at + 1}: ${title}`}
            onPress={() => onStep(at)}
            style={[styles.step, { width }]}
          >
            <View style={styles.track}>
              <View style={[styles.line, at === 0 && styles.none, at <= step && styles.gold]} />
              <View style={[styles.dot, at <= step && styles.gold, at === step && styles.now]}>
                {at < step ? (
                  <Icon name="checkmark" size={16} color="#1B0320" />
                ) : (
                  <Text style={[styles.number, at === step && styles.dark]}>{at + 1}</Text>
                )}
              </View>
              <View style={[styles.line, at === pages.length - 1 && styles.none, at < step && styles.gold]} />
            </View>
            <Text numberOfLines={2} style={[styles.title, at === step && styles.current]}>
              {title}
            </Text>
          </Press>
        ))}
      </View>
    </ScrollView>
  );
}

const useStyles = themed(({ colors }) => ({
  strip: { flexGrow: 0, marginHorizontal: -18 },
  row: { flexDirection: 'row', paddingHorizontal: 10, paddingVertical: 4 },
  step: { alignItems: 'center', gap: 6 },
  track: { flexDirection: 'row', alignItems: 'center', width: '100%' },
  line: { flex: 1, height: 2, backgroundColor: colors.line },
  none: { opacity: 0 },
  gold: { borderColor: GOLD, backgroundColor: GOLD },
  dot: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  now: { borderWidth: 3, borderColor: '#FFE3A8', boxShadow: '0px 0px 10px rgba(249,178,51,0.6)' },
  number: { color: colors.mute, fontSize: 13, lineHeight: 17, fontWeight: '700' },
  dark: { color: '#1B0320' },
  title: { paddingHorizontal: 3, color: colors.mute, fontSize: 11, lineHeight: 14, textAlign: 'center' },
  current: { color: colors.ink, fontWeight: '800' },
}));
