import { StyleSheet, Text, View } from 'react-native';
import { again, allSpelt, dealScramble, isSpelt, nextWord, putDown, type Tile } from '#/kids/games/scramble';
import { Art } from '#/kids/kit/Art';
import { Clay } from '#/kids/kit/Clay';
import { Cheers, Done } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K, tileColour } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { useFlash } from '#/kids/kit/useFlash';
import { after, useGame } from '#/kids/kit/useGame';
import { earn, todayKey } from '#/kids/stars';

export function ScrambleGame({ onBack }: { onBack(): void }) {
  const game = useGame(() => dealScramble());
  const { wrong, flash } = useFlash(400);
  const { words, index, tiles, used } = game.now;
  const entry = words[index];

  const tap = (tile: Tile) => {
    const put = putDown(game.get(), tile);
    if (!put) {
      sfx('oops');
      buzz();
      flash(tile.place);
      return;
    }
    if (put === game.get()) return;
    sfx('pop');
    game.set(put);
    if (!isSpelt(put)) return;
    sfx('win');
    setTimeout(() => {
      const next = nextWord(put);
      if (allSpelt(next)) earn(`scramble:${todayKey()}`);
      game.set(after(put, next));
    }, 900);
  };

  return (
    <GameFrame
      title="Word scramble"
      colors={['#FFE3EC', '#E3F7D4']}
      onBack={onBack}
      over={!entry && <Cheers />}
    >
      {entry ? (
        <>
          <Text style={styles.count}>
            Word {index + 1} of {words.length}
          </Text>
          <View style={styles.card}>
            <Art name={entry.art} size={150} />
            <Text maxFontSizeMultiplier={1.2} style={styles.clue}>
              Clue: {entry.clue}
            </Text>
            <View style={styles.slots}>
              {[...entry.word].map((letter, place) => (
                <View key={place} style={[styles.slot, place < used.length && styles.filled]}>
                  <Text allowFontScaling={false} style={styles.letter}>
                    {place < used.length ? letter : ''}
                  </Text>
                </View>
              ))}
            </View>
          </View>
          <Text style={styles.hint}>Tap the letters in the right order</Text>
          <View style={styles.tiles}>
            {tiles.map((tile, i) => (
              <Clay
                key={`${index} ${tile.place}`}
                label={tile.letter}
                color={wrong === tile.place ? K.red : tileColour(i)}
                disabled={used.includes(tile.place)}
                onPress={() => tap(tile)}
                radius={20}
                style={used.includes(tile.place) && styles.used}
              >
                <View style={styles.tile}>
                  <Text allowFontScaling={false} style={styles.tileLetter}>
                    {tile.letter}
                  </Text>
                </View>
              </Clay>
            ))}
          </View>
        </>
      ) : (
        <Done
          title="Word wizard! 🧙"
          line="You unscrambled all the Bible words."
          onAgain={() => game.set(again)}
          onBack={onBack}
        />
      )}
    </GameFrame>
  );
}

const styles = StyleSheet.create({
  count: { fontSize: 16, fontWeight: '800', color: K.soft },
  card: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 14,
    padding: 18,
    borderRadius: 28,
    backgroundColor: '#fff',
  },
  clue: { fontSize: 19, lineHeight: 26, fontWeight: '800', color: K.ink, textAlign: 'center' },
  slots: { flexDirection: 'row', gap: 8 },
  slot: {
    width: 48,
    height: 54,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 3,
    borderColor: '#DCCFD8',
    backgroundColor: '#FBF6FA',
  },
  filled: { borderColor: K.green, backgroundColor: '#E3F8E8' },
  letter: { fontSize: 26, fontWeight: '900', color: K.ink },
  hint: { fontSize: 16, fontWeight: '800', color: K.soft, textAlign: 'center' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 10 },
  used: { opacity: 0.25 },
  tile: { width: 58, height: 58, alignItems: 'center', justifyContent: 'center' },
  tileLetter: { fontSize: 30, fontWeight: '900', color: '#fff' },
});
