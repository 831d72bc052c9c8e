import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { dealRound, pickNumber, ROUNDS } from '#/kids/games/count';
import { Art } from '#/kids/kit/Art';
import { Clay } from '#/kids/kit/Clay';
import { Cheers, Done } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K, tileColour } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { after, useGame } from '#/kids/kit/useGame';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn, todayKey } from '#/kids/stars';

export function CountGame({ onBack }: { onBack(): void }) {
  const game = useGame(() => dealRound());
  const { column } = useKidsWidth();
  const { animal, n, options, round, picked, score } = game.now;
  const over = round >= ROUNDS;

  useEffect(() => {
    if (over && game.get().score >= 4) earn(`count:${todayKey()}`);
  }, [over]);

  const tap = (number: number) => {
    const before = game.get();
    const answered = pickNumber(before, number);
    if (answered === before) return;
    if (number === answered.n) sfx('win');
    else {
      sfx('oops');
      buzz();
    }
    game.set(answered);
    setTimeout(() => game.set(after(answered, dealRound(answered.round + 1, answered.score))), 1000);
  };

  const colorOf = (number: number, place: number) => {
    if (picked === null) return tileColour(place + 1);
    if (number === n) return K.green;
    return number === picked ? K.red : '#C9BFCF';
  };

  const size = Math.min(76, (column - 60) / 4);
  return (
    <GameFrame
      title="Count the animals"
      colors={['#FFE3EC', '#D4EEFF']}
      onBack={onBack}
      over={over && <Cheers />}
    >
      {over ? (
        <Done
          title={`${score} out of ${ROUNDS}!`}
          line="Noah counted every animal into the ark. Well done!"
          onAgain={() => game.set(dealRound())}
          onBack={onBack}
        />
      ) : (
        <>
          <Text role="heading" maxFontSizeMultiplier={1.2} style={styles.question}>
            How many are going into the ark?
          </Text>
          <View style={styles.box}>
            {Array.from({ length: n }, (_, i) => (
              <Art key={`${round} ${i}`} name={animal} size={size} />
            ))}
          </View>
          <View style={styles.options}>
            {options.map((number, place) => (
              <Clay
                key={`${round} ${number}`}
                label={`${number}`}
                color={colorOf(number, place)}
                onPress={() => tap(number)}
              >
                <View style={styles.option}>
                  <Text allowFontScaling={false} style={styles.number}>
                    {number}
                  </Text>
                </View>
              </Clay>
            ))}
          </View>
          <Text style={styles.round}>
            Round {round + 1} of {ROUNDS}
          </Text>
          <Art name="ark" size={170} />
        </>
      )}
    </GameFrame>
  );
}

const styles = StyleSheet.create({
  question: { fontSize: 22, lineHeight: 28, fontWeight: '900', color: K.ink, textAlign: 'center' },
  box: {
    alignSelf: 'stretch',
    minHeight: 180,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: 10,
    borderRadius: 28,
    backgroundColor: '#fff',
  },
  options: { flexDirection: 'row', gap: 14 },
  option: { width: 88, height: 76, alignItems: 'center', justifyContent: 'center' },
  number: { fontSize: 36, fontWeight: '900', color: '#fff' },
  round: { fontSize: 16, fontWeight: '800', color: K.soft },
});
