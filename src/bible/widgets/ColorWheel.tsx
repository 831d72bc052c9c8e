import { memo, useCallback, useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { accentOf, ON_GOLD, SERIF } from '#/bible/constants';
import { addRecentColor, hsl, useRecentColors } from '#/bible/marks';
import { Kicker } from '#/bible/widgets/Kicker';
import { Sheet } from '#/bible/widgets/Sheet';
import { DOTS, type Dot, SHADES } from '#/bible/widgets/wheel';
import { IconButton, Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

interface Props {
  visible: boolean;
  /** The colour goes under the text, not behind it. */
  underline: boolean;
  onClose(): void;
  onPick(colour: string): void;
}

const FIRST = DOTS.find(({ hue, saturation }) => hue === 45 && saturation === 100)!;

/** A sheet with every colour there is. It keeps its choice while it is closed. */
export function ColorWheel({ visible, underline, onClose, onPick }: Props) {
  const styles = useStyles();
  const { dark } = useTheme();
  const [dot, setDot] = useState(FIRST);
  const [shade, setShade] = useState(SHADES[3]!);
  const recent = useRecentColors();
  const colour = hsl(dot.hue, dot.saturation, shade);
  const chooseDot = useCallback((next: Dot) => {
    tick();
    setDot(next);
  }, []);
  const apply = (picked: string) => {
    addRecentColor(picked);
    onPick(picked);
  };
  return (
    <Sheet visible={visible} onClose={onClose} label="Colour wheel">
      <View style={styles.head}>
        <Kicker text="Colour wheel" acc={accentOf(dark)} />
        <IconButton icon="close" label="Close" onPress={onClose} />
      </View>
      <ScrollView
        showsVerticalScrollIndicator={false}
        style={styles.scroll}
        contentContainerStyle={styles.page}
      >
        <View role="radiogroup" aria-label="Colours" style={styles.wheel}>
          {DOTS.map((each, i) => (
            <WheelDot key={i} number={i + 1} dot={each} on={each === dot} onPick={chooseDot} />
          ))}
        </View>
        <Text style={styles.label}>Lighter or deeper</Text>
        <View role="radiogroup" aria-label="Shades" style={styles.shades}>
          {SHADES.map((each, i) => (
            <Press
              key={each}
              role="radio"
              aria-checked={each === shade}
              aria-label={`Shade ${i + 1}`}
              onPress={() => {
                tick();
                setShade(each);
              }}
              style={[
                styles.shade,
                { backgroundColor: hsl(dot.hue, dot.saturation, each) },
                each === shade && styles.chosenShade,
              ]}
            />
          ))}
        </View>
        {recent.length > 0 && (
          <>
            <Text style={styles.label}>Recent</Text>
            <View style={styles.recents}>
              {recent.map((each) => (
                <Press
                  key={each}
                  aria-label={`Recent colour ${each}`}
                  onPress={() => apply(each)}
                  style={[styles.recent, { backgroundColor: each }]}
                />
              ))}
            </View>
          </>
        )}
        <View style={styles.preview}>
          <Text style={styles.sentence}>
            {'For God so loved the world, that he gave '}
            <Text
              style={
                underline
                  ? { textDecorationLine: 'underline', textDecorationColor: colour }
                  : { backgroundColor: `${colour}66` }
              }
            >
              his only begotten Son
            </Text>
            …
          </Text>
        </View>
      </ScrollView>
      <Press onPress={() => apply(colour)} style={styles.apply} held={styles.held}>
        <View style={[styles.sample, { backgroundColor: colour }]} />
        <Text style={styles.applyText}>{`${underline ? 'Underline' : 'Highlight'} with this colour`}</Text>
      </Press>
    </Sheet>
  );
}

interface DotProps {
  dot: Dot;
  number: number;
  on: boolean;
  onPick(dot: Dot): void;
}

const SIDE = 272;
const DISC = 22;

const WheelDot = memo(({ dot, number, on, onPick }: DotProps) => {
  const styles = useStyles();
  return (
    <Pressable
      role="radio"
      aria-checked={on}
      aria-label={`Colour ${number}`}
      onPress={() => onPick(dot)}
      style={[
        styles.dot,
        {
          left: SIDE / 2 + dot.x - DISC / 2,
          top: SIDE / 2 + dot.y - DISC / 2,
          backgroundColor: hsl(dot.hue, dot.saturation, number === 1 ? 70 : 55),
        },
        on && styles.chosenDot,
      ]}
    />
  );
});

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  scroll: { flexShrink: 1, marginHorizontal: -20 },
  page: { gap: 10, paddingHorizontal: 20, paddingBottom: 4 },
  wheel: { width: SIDE, height: SIDE, alignSelf: 'center' },
  dot: { position: 'absolute', width: DISC, height: DISC, borderRadius: DISC / 2 },
  chosenDot: {
    zIndex: 1,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    boxShadow: '0px 2px 8px rgba(12,2,14,0.5)',
    transform: [{ scale: 1.35 }],
  },
  label: { color: colors.mute, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  shades: { flexDirection: 'row', gap: 6 },
  shade: { flex: 1, height: 44, borderRadius: 12, borderWidth: 3, borderColor: 'transparent' },
  chosenShade: { borderColor: colors.ink },
  recents: { flexDirection: 'row', gap: 8 },
  recent: { width: 40, height: 40, borderRadius: 20, borderWidth: 2, borderColor: colors.line },
  preview: { padding: 14, borderRadius: 16, backgroundColor: colors.card },
  sentence: { color: colors.ink, fontFamily: SERIF, fontSize: 17, lineHeight: 27 },
  apply: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 50,
    borderRadius: 25,
    backgroundColor: colors.gold,
  },
  held: { opacity: 0.7 },
  applyText: { color: ON_GOLD, fontSize: 15.5, lineHeight: 21, fontWeight: '800' },
  sample: { width: 20, height: 20, borderRadius: 10, borderWidth: 2, borderColor: '#FFFFFF' },
}));
