import { useState } from 'react';
import { Platform, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { begin, learn, nextVerse, putWord, shownText, wordsOf } from '#/kids/games/verse';
import { VERSES, weekVerse } from '#/kids/games/verses';
import { Art } from '#/kids/kit/Art';
import { ClayText } from '#/kids/kit/Clay';
import { Cheers } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K, tileColour } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { useFlash } from '#/kids/kit/useFlash';
import { useGame } from '#/kids/kit/useGame';
import { earn } from '#/kids/stars';

const GAPS = /(＿+)/;
/** Many computers have no font with the sign of a gap, which every phone has: there it is drawn as a line. */
const GAP = Platform.select<TextStyle>({
  web: { color: 'transparent', textDecorationLine: 'underline', textDecorationColor: K.ink },
  default: {},
});

export function VerseGame({ onBack }: { onBack(): void }) {
  const game = useGame(() => learn(weekVerse()));
  const { wrong, flash } = useFlash(450);
  const [isNew, setIsNew] = useState(false);
  const { index, mode, order, placed } = game.now;

  const tap = (word: number) => {
    const before = game.get();
    const put = putWord(before, word);
    if (!put) {
      sfx('oops');
      buzz();
      flash(word);
      return;
    }
    if (put === before) return;
    sfx('pop');
    game.set(put);
    if (put.mode !== 'done') return;
    setIsNew(earn(`verse:${put.index}`));
    sfx('win');
  };

  return (
    <GameFrame
      title="Memory verse"
      colors={['#DFF3FF', '#FFE3EC']}
      onBack={onBack}
      over={mode === 'done' && <Cheers />}
    >
      <Art name="heart" size={96} />
      <Text style={styles.label}>{index === weekVerse() ? 'VERSE OF THE WEEK' : 'BONUS VERSE'}</Text>
      <View style={styles.card}>
        <Text role="heading" maxFontSizeMultiplier={1.25} style={styles.verse}>
          {shownText(game.now)
            .split(GAPS)
            .map((part, i) =>
              i % 2 ? (
                <Text key={i} style={styles.gap}>
                  {part}
                </Text>
              ) : (
                part
              ),
            )}
        </Text>
        <Text style={styles.ref}>{VERSES[index]!.ref}</Text>
      </View>
      {mode === 'learn' && (
        <>
          <Text style={styles.line}>Read it out loud three times. Then put the words back in order!</Text>
          <ClayText
            title="I'm ready!"
            icon="🚀"
            color={K.green}
            onPress={() => game.set((now) => begin(now))}
          />
        </>
      )}
      {mode === 'play' && (
        <View style={styles.tiles}>
          {order.map((word, i) => (
            <ClayText
              key={word}
              title={wordsOf(index)[word]!}
              color={wrong === word ? K.red : tileColour(i)}
              disabled={placed.includes(word)}
              onPress={() => tap(word)}
              style={placed.includes(word) && styles.gone}
            />
          ))}
        </View>
      )}
      {mode === 'done' && (
        <>
          <Text role="heading" style={styles.done}>
            You did it! 🎉
          </Text>
          <Text style={styles.line}>
            {isNew ? 'A new star for you! Say the verse to someone at home.' : 'You know this one by heart!'}
          </Text>
          <ClayText
            title="Play again"
            icon="🔁"
            color={K.blue}
            onPress={() => game.set((now) => begin(now))}
          />
          <ClayText title="Another verse" icon="➡️" color={K.pink} onPress={() => game.set(nextVerse)} />
        </>
      )}
    </GameFrame>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: 14, fontWeight: '900', letterSpacing: 2, color: K.purple },
  card: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 12,
    padding: 22,
    borderRadius: 28,
    backgroundColor: '#fff',
  },
  verse: { fontSize: 25, lineHeight: 35, fontWeight: '900', color: K.ink, textAlign: 'center' },
  gap: GAP,
  ref: { fontSize: 16, fontWeight: '900', color: K.purple },
  line: { fontSize: 17, lineHeight: 24, fontWeight: '700', color: K.soft, textAlign: 'center' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 10 },
  gone: { opacity: 0 },
  done: { fontSize: 28, fontWeight: '900', color: K.ink },
});
