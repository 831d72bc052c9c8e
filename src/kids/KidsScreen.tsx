import { type ComponentType, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { useInsets } from '#/core/layout';
import { closeTopLayer } from '#/core/navigation';
import { useTheme } from '#/core/theme';
import { Ark } from '#/kids/Ark';
import { Bedtime } from '#/kids/Bedtime';
import { Watch } from '#/kids/cartoons/Watch';
import { CountGame } from '#/kids/games/CountGame';
import { MatchGame } from '#/kids/games/MatchGame';
import { PaintGame } from '#/kids/games/PaintGame';
import { QuizGame } from '#/kids/games/QuizGame';
import { ScrambleGame } from '#/kids/games/ScrambleGame';
import { VerseGame } from '#/kids/games/VerseGame';
import { Hub } from '#/kids/Hub';
import { VOICE } from '#/kids/kit/voice';
import type { Scrolled } from '#/kids/Shelf';
import { useStarsKept } from '#/kids/stars';
import { Story } from '#/kids/stories/Story';
import { KIDS_STORIES } from '#/kids/stories/stories';
import { type Activity, type View as Place, stripOf } from '#/kids/views';
import { setAudioMode, useAudio } from '#/platform/audio';
import { useKeepAwake } from '#/platform/awake';
import { onBack } from '#/platform/back';
import { useTurn } from '#/platform/hush';
import { setBarStyle } from '#/platform/statusBar';

const ACTIVITIES: Record<Activity, ComponentType<{ onBack(): void }>> = {
  watch: Watch,
  verse: VerseGame,
  paint: PaintGame,
  bed: Bedtime,
  match: MatchGame,
  quiz: QuizGame,
  scramble: ScrambleGame,
  count: CountGame,
  ark: Ark,
};

/** The children's corner. Nothing in it leads out but the bar that a grown-up holds. */
export function KidsScreen({ onExit }: { onExit(): void }) {
  // Not a place in the app's history: going back must never lead out of here.
  const [view, setView] = useState<Place>('hub');
  const scrolled = useRef<Scrolled>({}).current;
  const hello = useAudio(VOICE.welcome ?? null);
  const { top, bottom } = useInsets();
  const { dark } = useTheme();
  const night = view === 'bed';

  useStarsKept();
  useKeepAwake(true, 'kids');
  useEffect(() => void setAudioMode({ recording: false }), []);
  // A recording that plays elsewhere in the app would go on over the stories, and no child could stop it.
  useTurn();
  const home = () => setView('hub');
  useEffect(
    () =>
      onBack(() => {
        // The back button first closes what lies over the corner, such as a ringing call or a cartoon in full screen.
        if (!closeTopLayer()) home();
        return true;
      }),
    [],
  );
  useEffect(() => setBarStyle(night ? 'light' : 'dark'), [night]);
  useEffect(() => () => setBarStyle(dark ? 'light' : 'dark'), [dark]);

  const open = (next: Place) => {
    hello.player?.pause();
    setView(next);
  };
  const sayHello = () => {
    hello.player?.seek(0);
    hello.player?.play();
  };
  const leave = () => {
    kv.remove(KEYS.kidsMode);
    hello.player?.pause();
    onExit();
  };

  const story = KIDS_STORIES.find(({ id }) => id === view);
  const Shown = ACTIVITIES[view as Activity];
  return (
    <View style={[styles.fill, { paddingBottom: bottom, backgroundColor: night ? '#151244' : '#FFD0DE' }]}>
      <View style={{ height: top + 8, backgroundColor: stripOf(view) }} />
      {story ? (
        <Story key={story.id} story={story} onBack={home} />
      ) : Shown ? (
        <Shown onBack={home} />
      ) : (
        <Hub open={open} onExit={leave} sayHello={sayHello} scrolled={scrolled} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
