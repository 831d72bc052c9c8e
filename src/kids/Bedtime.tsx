import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { ClayText } from '#/kids/kit/Clay';
import { Scene } from '#/kids/kit/Scene';
import { TopBar } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { VOICE } from '#/kids/kit/voice';
import { BEDTIME_LINES, BEDTIME_SCENE } from '#/kids/prayer';
import { cueIndex, STORY_CUES } from '#/kids/stories/cues';
import { useAudio } from '#/platform/audio';

export function Bedtime({ onBack }: { onBack(): void }) {
  const { width, column, height } = useKidsWidth();
  const { player, state } = useAudio(VOICE.bedtime ?? null);
  const { playing, position, duration, ended } = state;
  const spoken = cueIndex(STORY_CUES.bedtime ?? [], position, BEDTIME_LINES.length);
  const begun = playing || position > 0.2;
  // The lines stand beside the scene on a phone that lies on its side.
  const beside = width > height;
  const w = beside ? Math.min(column - 32, 0.45 * width) : column - 32;
  const h = Math.min(0.9 * w, beside ? height - 110 : 0.42 * height);

  // A small phone shows one line at a time.
  const lines = useRef<ScrollView>(null);
  const tops = useRef<number[]>([]);
  useEffect(() => {
    if (begun) lines.current?.scrollTo({ y: tops.current[spoken] ?? 0 });
  }, [begun, spoken]);

  const press = () => {
    if (playing) {
      player?.pause();
      return;
    }
    if (ended || position >= (duration || 99) - 0.3) player?.seek(0);
    player?.play();
  };

  return (
    <View style={styles.fill}>
      <TopBar dark title="Bedtime prayer" onBack={onBack} />
      <View style={beside ? styles.row : [styles.column, { width: column }]}>
        <View style={styles.frame}>
          <Scene page={BEDTIME_SCENE} w={w - 8} h={h} />
        </View>
        <View style={[styles.words, beside ? { height: h } : styles.below]}>
          <ScrollView
            ref={lines}
            showsVerticalScrollIndicator={false}
            style={styles.lines}
            contentContainerStyle={styles.scrolled}
          >
            {BEDTIME_LINES.map((line, i) => (
              <Text
                key={line}
                onLayout={({ nativeEvent }) => {
                  tops.current[i] = nativeEvent.layout.y;
                }}
                maxFontSizeMultiplier={1.25}
                style={[styles.line, begun && i !== spoken && styles.quiet]}
              >
                {line}
              </Text>
            ))}
          </ScrollView>
          <ClayText
            title={playing ? 'Pause' : 'Pray with me'}
            icon={playing ? '⏸️' : '🙏🏾'}
            color="#7B6BFF"
            onPress={press}
            style={styles.button}
          />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, backgroundColor: '#151244' },
  column: {
    flex: 1,
    alignSelf: 'center',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 20,
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  words: { flex: 1, maxWidth: 488, gap: 16 },
  below: { alignSelf: 'stretch' },
  frame: { borderRadius: 32, borderWidth: 4, borderColor: 'rgba(255, 255, 255, 0.22)' },
  lines: { flex: 1, alignSelf: 'stretch' },
  scrolled: { flexGrow: 1, justifyContent: 'center', gap: 14 },
  line: { fontSize: 20, lineHeight: 29, fontWeight: '700', color: '#fff', textAlign: 'center' },
  quiet: { opacity: 0.4 },
  button: { alignSelf: 'stretch' },
});
