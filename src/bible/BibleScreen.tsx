import { useLayoutEffect, useRef, useState } from 'react';
import { Animated, View } from 'react-native';
import { ModeSwitch } from '#/bible/reader/ModeSwitch';
import { OriginalView } from '#/bible/reader/OriginalView';
import { Overlays } from '#/bible/reader/Overlays';
import { createReader, type Reader, ReaderContext, useReaderState } from '#/bible/reader/reader';
import { placeOf } from '#/bible/reader/steps';
import { TextView } from '#/bible/reader/TextView';
import { TopBar } from '#/bible/reader/TopBar';
import { UndoSnack } from '#/bible/reader/UndoSnack';
import { VerseBar } from '#/bible/reader/VerseBar';
import { WordBar } from '#/bible/reader/WordBar';
import {
  useChapterExtras,
  useChapterText,
  usePlaceMemory,
  useReadingTimer,
  useReadToday,
} from '#/bible/reader/work';
import { ease, NATIVE } from '#/core/motion';
import type { ScreenProps } from '#/core/navigation';
import { themed } from '#/core/theme';
import { Toast } from '#/core/toast';

type BibleProps = Pick<ScreenProps<'bible'>, 'goTo' | 'target'>;

/** The Bible tab. */
export function BibleScreen({ goTo, target }: BibleProps) {
  const styles = useStyles();
  const [linked] = useState(() => placeOf(target) !== null);
  const [reader] = useState(() => {
    const made = createReader(goTo);
    made.follow(target);
    return made;
  });
  // "Back" to a passage leads there again, too.
  useLayoutEffect(() => reader.follow(target), [target]);
  const ready = usePlaceMemory(reader, linked);
  return (
    <View style={styles.screen}>
      {ready && (
        <ReaderContext value={reader}>
          <TopBar />
          <ModeSwitch />
          <Chapter reader={reader} />
          <Bars />
          <Overlays />
          <Notices />
        </ReaderContext>
      )}
    </View>
  );
}

function Chapter({ reader }: { reader: Reader }) {
  const styles = useStyles();
  const mode = useReaderState((now) => now.mode);
  const verses = useChapterText(reader);
  const rise = useRise();
  useChapterExtras(reader);
  useReadingTimer(reader, verses.length, useReadToday(reader));
  return (
    <Animated.View style={[styles.chapter, rise]}>
      {mode === 'text' ? <TextView verses={verses} /> : <OriginalView verses={verses} />}
    </Animated.View>
  );
}

/** Every other place and view fades in from a little below. */
function useRise() {
  const shown = useRef(new Animated.Value(0)).current;
  const place = useReaderState(({ book, chapter, mode, version }) => `${book}:${chapter}:${mode}:${version}`);
  useLayoutEffect(() => {
    shown.setValue(0);
    const run = Animated.timing(shown, {
      toValue: 1,
      duration: 320,
      easing: ease.quadOut,
      useNativeDriver: NATIVE,
    });
    run.start();
    return () => run.stop();
  }, [place]);
  return {
    opacity: shown,
    transform: [{ translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [10, 0] }) }],
  };
}

function Bars() {
  const words = useReaderState((now) => now.words);
  const selected = useReaderState((now) => now.selection.length > 0);
  if (words) return <WordBar words={words} />;
  return selected && <VerseBar />;
}

function Notices() {
  const toast = useReaderState((now) => now.toast);
  return (
    <>
      <Toast text={toast} bottom={84} />
      <UndoSnack />
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bg },
  chapter: { flex: 1 },
}));
