import { useDeferredValue, useLayoutEffect, useRef } from 'react';
import { Animated, ScrollView, StyleSheet, Text, View } from 'react-native';
import { NATIVE } from '#/core/motion';
import { ClayText } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { Scene } from '#/kids/kit/Scene';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import type { StoryPage } from '#/kids/stories/types';

/** Figures are sized by the width of their scene and placed by both: flatter than this they would meet. */
const RATIO = 0.92;
const FLATTEST = 0.86;
const BAR = 62;

/** The scene over its words, or beside them where the window is wider than high. */
function layoutOf(width: number, height: number, column: number) {
  if (width > height) {
    const h = Math.min(RATIO * (column - 32), height - BAR - 32, RATIO * 0.46 * width);
    return { beside: true, w: Math.round(h / RATIO), h: Math.round(h) };
  }
  const h = Math.min(RATIO * (column - 32), 0.44 * height);
  return { beside: false, w: Math.round(Math.min(column - 32, h / FLATTEST)), h: Math.round(h) };
}

interface Props {
  pages: readonly StoryPage[];
  page: number;
  turn(to: number): void;
  startQuiz(): void;
}

/** The page that is open: its scene over its words. */
export function Reading({ pages, page, turn, startQuiz }: Props) {
  const { width, height, column } = useKidsWidth();
  const { beside, w, h } = layoutOf(width, height, column);
  const small = height < 720;
  const narrow = small || column < 380;
  // A full scene takes a slow phone a moment: the tap is answered before it.
  const drawn = useDeferredValue(page);
  const shown = pages[drawn]!;
  const fade = useFade(drawn);
  return (
    <View style={beside ? styles.row : [styles.column, { width: column }]}>
      <Animated.View key={drawn} style={[styles.frame, { opacity: fade }]}>
        <Scene page={shown} w={w} h={h} />
      </Animated.View>
      <View style={beside ? [styles.beside, { height: h }] : styles.below}>
        <View style={styles.dots} role="img" aria-label={`Page ${page + 1} of ${pages.length}`}>
          {pages.map((_, i) => (
            <View key={i} style={[styles.dot, i === page && styles.current]} />
          ))}
        </View>
        <Animated.View style={[styles.words, { opacity: fade }]}>
          <ScrollView
            key={drawn}
            showsVerticalScrollIndicator={false}
            contentContainerStyle={[styles.scrolled, small && styles.tight]}
          >
            <Text maxFontSizeMultiplier={1.25} style={[styles.text, small && styles.smaller]}>
              {shown.text}
            </Text>
          </ScrollView>
        </Animated.View>
        <Text style={styles.hint}>Tap the pictures! 👆</Text>
        <View style={styles.buttons}>
          <ClayText
            title="Back"
            icon="👈"
            small={narrow}
            color={K.blue}
            disabled={page === 0}
            onPress={() => turn(page - 1)}
            style={styles.button}
          />
          {page < pages.length - 1 ? (
            <ClayText
              title="Next"
              icon="👉"
              small={narrow}
              color={K.pink}
              onPress={() => turn(page + 1)}
              style={styles.button}
            />
          ) : (
            <ClayText
              title="Quiz time!"
              icon="🎯"
              small={narrow}
              color={K.orange}
              onPress={startQuiz}
              style={styles.button}
            />
          )}
        </View>
      </View>
    </View>
  );
}

/** From clear to whole each time another page opens; the first one is there at once. */
function useFade(page: number) {
  const fade = useRef(new Animated.Value(1)).current;
  const last = useRef(page);
  useLayoutEffect(() => {
    if (last.current === page) return;
    last.current = page;
    fade.setValue(0);
    const run = Animated.timing(fade, { toValue: 1, duration: 350, useNativeDriver: NATIVE });
    run.start();
    return () => run.stop();
  }, [page]);
  return fade;
}

const styles = StyleSheet.create({
  column: {
    flex: 1,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingBottom: 12,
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
  below: { flexGrow: 1, flexShrink: 1, alignSelf: 'stretch', maxHeight: 330, alignItems: 'center', gap: 10 },
  beside: { flex: 1, maxWidth: 488, alignItems: 'center', justifyContent: 'center', gap: 10 },
  frame: {
    borderRadius: 28,
    boxShadow: '0 6px 16px rgba(74, 37, 69, 0.22)',
  },
  dots: { flexDirection: 'row', gap: 7 },
  dot: { width: 9, height: 9, borderRadius: 5, backgroundColor: '#F3BFD0' },
  current: { width: 26, backgroundColor: K.pink },
  // The words are as high on every page, so that the buttons stay under the finger.
  words: { flex: 1, alignSelf: 'stretch', maxHeight: 210, borderRadius: 24, backgroundColor: '#fff' },
  scrolled: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 18, paddingVertical: 14 },
  tight: { paddingHorizontal: 12, paddingVertical: 8 },
  text: { fontSize: 19, lineHeight: 27, fontWeight: '700', color: K.ink, textAlign: 'center' },
  smaller: { fontSize: 17, lineHeight: 23 },
  hint: { fontSize: 14, fontWeight: '800', color: K.soft },
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: 12 },
  button: { flex: 1 },
});
