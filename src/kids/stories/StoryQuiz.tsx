import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Art } from '#/kids/kit/Art';
import { Clay } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn } from '#/kids/stars';
import type { KidsStory } from '#/kids/stories/types';

const COLOURS = [K.blue, K.green, K.purple];

interface Props {
  story: KidsStory;
  /** Told whether the star is new. */
  onFinished(isNew: boolean): void;
}

/** The questions after a story. Only the right choice leads on, so every child gets the star. */
export function StoryQuiz({ story: { id, quiz }, onFinished }: Props) {
  const { column } = useKidsWidth();
  const [asked, setAsked] = useState(0);
  const [wrong, setWrong] = useState<readonly number[]>([]);
  const leaving = useRef(false);
  const { q, options, answer } = quiz[asked]!;

  const tap = (choice: number) => {
    if (leaving.current) return;
    if (choice !== answer) {
      sfx('oops');
      buzz();
      setWrong((before) => [...before, choice]);
      return;
    }
    leaving.current = true;
    sfx('ding');
    // Runs also when the child has left meanwhile: the last right choice has earned the star.
    setTimeout(() => {
      leaving.current = false;
      setWrong([]);
      if (asked < quiz.length - 1) {
        setAsked(asked + 1);
        return;
      }
      const isNew = earn(`story:${id}`);
      sfx('win');
      onFinished(isNew);
    }, 650);
  };

  return (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.scrolled}>
      <View style={[styles.column, { width: column }]}>
        <Art name="star" size={120} />
        <Text style={styles.count}>
          QUESTION {asked + 1} OF {quiz.length}
        </Text>
        <View style={styles.card}>
          <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.question}>
            {q}
          </Text>
        </View>
        {options.map(([emoji, label], place) => (
          <Clay
            key={`${asked} ${label}`}
            label={label}
            color={wrong.includes(place) ? '#E4D6DF' : COLOURS[place]}
            disabled={wrong.includes(place)}
            onPress={() => tap(place)}
            style={styles.choice}
          >
            <View style={styles.row}>
              <Text allowFontScaling={false} style={styles.emoji}>
                {emoji}
              </Text>
              <Text maxFontSizeMultiplier={1.2} style={styles.label}>
                {label}
              </Text>
            </View>
          </Clay>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scrolled: { flexGrow: 1, alignItems: 'center' },
  column: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingBottom: 24,
  },
  count: { fontSize: 14, fontWeight: '900', letterSpacing: 2, color: K.purple },
  card: { alignSelf: 'stretch', padding: 20, borderRadius: 26, backgroundColor: '#fff' },
  question: { fontSize: 23, lineHeight: 30, fontWeight: '900', color: K.ink, textAlign: 'center' },
  choice: { alignSelf: 'stretch' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 20, paddingVertical: 10 },
  emoji: { fontSize: 34, color: '#000' },
  label: { flex: 1, fontSize: 20, fontWeight: '900', color: '#fff' },
});
