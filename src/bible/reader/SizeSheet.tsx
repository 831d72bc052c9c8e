import { ScrollView, Text, View } from 'react-native';
import { accentOf, SERIF, SIZE } from '#/bible/constants';
import { letteringOf } from '#/bible/reader/looks';
import { ReaderSheet } from '#/bible/reader/ReaderSheet';
import { useReader, useReaderState } from '#/bible/reader/reader';
import { Kicker } from '#/bible/widgets/Kicker';
import { SizeSlider } from '#/bible/widgets/SizeSlider';
import { Press, useUi } from '#/core/kit';
import { Switch } from '#/core/Switch';
import { themed, useTheme } from '#/core/theme';
import { tick } from '#/platform/haptics';

const SAMPLE = 'In the beginning was the Word, and the Word was with God, and the Word was God.';

/** Text size, lettering and cross-references. */
export function SizeSheet() {
  const styles = useStyles();
  const { setPanel } = useReader();
  const open = useReaderState((now) => now.panel === 'size');
  return (
    <ReaderSheet visible={open} onClose={() => setPanel(null)}>
      <ScrollView style={styles.scroll} contentContainerStyle={styles.parts}>
        <Size />
        <Lettering />
        <Links />
      </ScrollView>
    </ReaderSheet>
  );
}

function Size() {
  const styles = useStyles();
  const ui = useUi();
  const { colors, dark } = useTheme();
  const { setSettings } = useReader();
  const size = useReaderState((now) => now.size);
  const font = useReaderState((now) => now.font);
  const step = (by: number) => {
    tick();
    setSettings({ size: Math.min(SIZE.max, Math.max(SIZE.min, size + by)) });
  };
  return (
    <>
      <Kicker acc={accentOf(dark)} text="TEXT SIZE" />
      <View style={styles.sample}>
        <Text style={[{ color: colors.ink, fontSize: size, lineHeight: 1.6 * size }, letteringOf({ font })]}>
          {SAMPLE}
        </Text>
      </View>
      <SizeSlider value={size} onChange={(next) => setSettings({ size: next })} />
      <View style={styles.steps}>
        <Press aria-label="Smaller text" onPress={() => step(-1)} style={styles.step} held={ui.pressed}>
          <Text style={[styles.stepText, { fontSize: 15 }]}>A−</Text>
        </Press>
        <Text style={styles.size}>{size}</Text>
        <Press aria-label="Larger text" onPress={() => step(1)} style={styles.step} held={ui.pressed}>
          <Text style={styles.stepText}>A+</Text>
        </Press>
      </View>
    </>
  );
}

function Lettering() {
  const styles = useStyles();
  const { dark } = useTheme();
  const { setSettings } = useReader();
  const font = useReaderState((now) => now.font);
  const part = (value: typeof font, label: string) => (
    <Press
      role="radio"
      aria-checked={font === value}
      onPress={() => {
        tick();
        setSettings({ font: value });
      }}
      style={[styles.part, font === value && styles.chosen]}
    >
      <Text style={[styles.partText, value === 'serif' && { fontFamily: SERIF }]}>{label}</Text>
    </Press>
  );
  return (
    <>
      <Kicker acc={accentOf(dark)} text="LETTERING" />
      <View role="radiogroup" style={styles.switch}>
        {part('serif', 'Classic')}
        {part('sans', 'Modern')}
      </View>
    </>
  );
}

function Links() {
  const styles = useStyles();
  const ui = useUi();
  const { setSettings } = useReader();
  const refs = useReaderState((now) => now.refs);
  const turn = () => {
    tick();
    setSettings({ refs: !refs });
  };
  return (
    <>
      <Switch
        label="Cross-references"
        note="Linked verses in brackets at the end of each verse"
        on={refs}
        onChange={turn}
      />
      <Press onPress={() => setSettings({ size: SIZE.usual })} style={styles.reset}>
        <Text style={ui.link}>Reset to normal</Text>
      </Press>
    </>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  scroll: { flexShrink: 1 },
  parts: { gap: 14 },
  sample: {
    maxHeight: 300,
    overflow: 'hidden',
    paddingHorizontal: 16,
    paddingVertical: 14,
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  steps: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 18 },
  step: {
    width: 64,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  stepText: { color: colors.ink, fontSize: 19, lineHeight: 24, fontWeight: '800' },
  size: {
    minWidth: 34,
    color: colors.ink,
    fontSize: 20,
    lineHeight: 26,
    fontWeight: '800',
    textAlign: 'center',
  },
  switch: {
    flexDirection: 'row',
    gap: 4,
    padding: 4,
    borderRadius: 22,
    backgroundColor: colors.bg,
    ...soft.down(2),
  },
  part: { flex: 1, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20 },
  chosen: { backgroundColor: colors.card, ...soft.up(2) },
  partText: { color: colors.ink, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  reset: { alignSelf: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 14 },
}));
