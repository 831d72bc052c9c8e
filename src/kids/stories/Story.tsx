import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Art } from '#/kids/kit/Art';
import { Burst } from '#/kids/kit/Burst';
import { Clay, ClayText } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { TopBar } from '#/kids/kit/TopBar';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { VOICE } from '#/kids/kit/voice';
import { cueIndex, STORY_CUES } from '#/kids/stories/cues';
import { Reading } from '#/kids/stories/Reading';
import { StoryQuiz } from '#/kids/stories/StoryQuiz';
import type { KidsStory } from '#/kids/stories/types';
import { useAudio } from '#/platform/audio';
import { takeTurn } from '#/platform/hush';

const NO_CUES: readonly number[] = [];

interface Props {
  story: KidsStory;
  onBack(): void;
}

/** One story: read aloud page by page, then its questions, then its star. */
export function Story({ story, onBack }: Props) {
  const { id, title, pages } = story;
  const cues = STORY_CUES[id] ?? NO_CUES;
  const voice = useAudio(VOICE[id] ?? null, { everyMs: 200 });
  const cheer = useAudio(VOICE.cheer ?? null);
  const [mode, setMode] = useState<'read' | 'quiz' | 'done'>('read');
  const [page, setPage] = useState(0);
  const [isNew, setIsNew] = useState(false);
  /** The child has just turned a page: until then the voice doesn't turn it back. */
  const followFrom = useRef(0);
  const { playing, position, ended } = voice.state;

  useEffect(() => {
    if (!voice.player) return;
    const start = setTimeout(voice.player.play, 700);
    return () => clearTimeout(start);
  }, [voice.player]);

  useEffect(() => {
    if (mode !== 'read' || !playing || !cues.length || Date.now() < followFrom.current) return;
    setPage(cueIndex(cues, position, pages.length));
  }, [position]);

  const startQuiz = () => {
    voice.player?.pause();
    setMode('quiz');
  };
  useEffect(() => {
    if (ended && mode === 'read') setTimeout(startQuiz, 900);
  }, [ended]);

  const turn = (to: number) => {
    if (!pages[to]) return;
    if (cues.length) {
      followFrom.current = Date.now() + 1500;
      voice.player?.seek(cues[to]! + 0.05);
    }
    setPage(to);
  };
  const again = () => {
    setMode('read');
    turn(0);
    voice.player?.play();
  };
  const finished = (fresh: boolean) => {
    setIsNew(fresh);
    setMode('done');
    const isTurn = takeTurn();
    setTimeout(() => {
      // The child may have asked for the story again.
      if (!isTurn()) return;
      cheer.player?.seek(0);
      cheer.player?.play();
    }, 900);
  };

  const speaker = (
    <Clay
      label={playing ? 'Stop reading aloud' : 'Read to me'}
      color={playing ? K.green : '#fff'}
      radius={24}
      onPress={() => (playing ? voice.player?.pause() : voice.player?.play())}
    >
      <View style={styles.speaker}>
        <Text allowFontScaling={false} style={styles.speakerIcon}>
          {playing ? '🔊' : '🔈'}
        </Text>
      </View>
    </Clay>
  );
  return (
    <View style={styles.fill}>
      <TopBar title={title} onBack={onBack} right={mode === 'read' && speaker} />
      {mode === 'read' && <Reading pages={pages} page={page} turn={turn} startQuiz={startQuiz} />}
      {mode === 'quiz' && <StoryQuiz story={story} onFinished={finished} />}
      {mode === 'done' && <StoryEnd isNew={isNew} again={again} onBack={onBack} />}
    </View>
  );
}

interface EndProps {
  isNew: boolean;
  again(): void;
  onBack(): void;
}

function StoryEnd({ isNew, again, onBack }: EndProps) {
  const { width, height } = useKidsWidth();
  return (
    <View style={styles.fill}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.end}>
        <Art name="kid_girl" size={Math.min(190, height / 4)} />
        <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.well}>
          Well done!
        </Text>
        <Text maxFontSizeMultiplier={1.2} style={styles.line}>
          {isNew
            ? 'You earned a new star ⭐ and a friend for your ark!'
            : 'You already have this star. Great reading!'}
        </Text>
        <ClayText title="Read it again" icon="🔁" color={K.blue} onPress={again} />
        <ClayText title="More stories" icon="📚" color={K.pink} onPress={onBack} />
      </ScrollView>
      <Burst w={width} h={height} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, backgroundColor: '#FFE3EC' },
  speaker: { width: 48, height: 46, alignItems: 'center', justifyContent: 'center' },
  speakerIcon: { fontSize: 22, color: '#000' },
  // It scrolls on a phone that lies on its side.
  end: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 14, padding: 20 },
  well: { fontSize: 34, fontWeight: '900', color: K.ink },
  line: {
    maxWidth: 420,
    marginBottom: 8,
    fontSize: 18,
    lineHeight: 26,
    fontWeight: '700',
    color: K.soft,
    textAlign: 'center',
  },
});
