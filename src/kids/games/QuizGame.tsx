import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { answer, dealQuiz, earnsStar, nextQuestion, praise } from '#/kids/games/quiz';
import { Art } from '#/kids/kit/Art';
import { ClayText } from '#/kids/kit/Clay';
import { Cheers, Done } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K, tileColour } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { after, useGame } from '#/kids/kit/useGame';
import { earn, todayKey } from '#/kids/stars';

export function QuizGame({ onBack }: { onBack(): void }) {
  const game = useGame(() => dealQuiz());
  const { deck, index, score, picked } = game.now;
  const asked = deck[index];
  const over = !asked;

  useEffect(() => {
    if (over && earnsStar(game.get())) earn(`quiz:${todayKey()}`);
  }, [over]);

  const tap = (option: string) => {
    const before = game.get();
    const answered = answer(before, option);
    if (answered === before) return;
    if (answered.score > before.score) sfx('win');
    else {
      sfx('oops');
      buzz();
    }
    game.set(answered);
    setTimeout(() => game.set(after(answered, nextQuestion(answered))), 1100);
  };

  const colorOf = (option: string, place: number) => {
    if (picked === null) return tileColour(place);
    if (option === asked?.answer) return K.green;
    return option === picked ? K.red : '#C9BFCF';
  };

  return (
    <GameFrame title="Bible quiz" colors={['#FFE3EC', '#FFE9C7']} onBack={onBack} over={over && <Cheers />}>
      {over ? (
        <Done
          title={`${score} out of ${deck.length}!`}
          line={praise(game.now)}
          onAgain={() => game.set(dealQuiz())}
          onBack={onBack}
        />
      ) : (
        <>
          <View style={styles.bars} role="img" aria-label={`Question ${index + 1} of ${deck.length}`}>
            {deck.map((_, i) => (
              <View
                key={i}
                style={[styles.bar, i < index ? styles.behind : i === index ? styles.current : null]}
              />
            ))}
          </View>
          <View style={styles.card}>
            <Art name={asked.art} size={150} />
            <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.question}>
              {asked.question}
            </Text>
          </View>
          {asked.options.map((option, place) => (
            <ClayText
              key={`${index} ${option}`}
              title={picked !== null && option === asked.answer ? `✓ ${option}` : option}
              color={colorOf(option, place)}
              onPress={() => tap(option)}
              style={styles.option}
            />
          ))}
          <Text style={styles.score}>Score: {score}</Text>
        </>
      )}
    </GameFrame>
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', justifyContent: 'center', gap: 6 },
  bar: { width: 28, height: 9, borderRadius: 5, backgroundColor: '#fff' },
  behind: { backgroundColor: K.green },
  current: { backgroundColor: K.gold },
  card: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 10,
    padding: 18,
    borderRadius: 28,
    backgroundColor: '#fff',
  },
  question: { fontSize: 22, lineHeight: 29, fontWeight: '900', color: K.ink, textAlign: 'center' },
  option: { alignSelf: 'stretch' },
  score: { fontSize: 16, fontWeight: '800', color: K.soft },
});
