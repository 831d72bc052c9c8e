import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { allFound, type Card, dealMatch, isPair, settle, turnUp } from '#/kids/games/match';
import { Art } from '#/kids/kit/Art';
import { ClayText } from '#/kids/kit/Clay';
import { Cheers, Done } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K, tileColour } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { after, useGame } from '#/kids/kit/useGame';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn } from '#/kids/stars';

const EASY = 6;
const HARDER = 8;
const GAP = 10;

export function MatchGame({ onBack }: { onBack(): void }) {
  const [pairs, setPairs] = useState(EASY);
  const game = useGame(() => dealMatch(EASY));
  const { column } = useKidsWidth();
  const { deck, open, matched, turns } = game.now;
  const found = allFound(game.now);

  const deal = (level: number) => {
    setPairs(level);
    game.set(dealMatch(level));
  };

  const tap = (place: number) => {
    const before = game.get();
    const turned = turnUp(before, place);
    if (turned === before) return;
    sfx('pop');
    game.set(turned);
    if (turned.open.length < 2) return;
    const settled = settle(turned);
    const pair = isPair(turned);
    setTimeout(
      () => {
        if (pair) sfx('win');
        else buzz();
        if (allFound(settled)) earn(`match:${settled.matched.length}`);
        game.set(after(turned, settled));
      },
      pair ? 450 : 850,
    );
  };

  const size = Math.floor((column - 32 - 2 * GAP) / 3);
  return (
    <GameFrame
      title="Memory match"
      colors={['#FFE3EC', '#E4F1FF']}
      onBack={onBack}
      over={found && <Cheers />}
    >
      {found ? (
        <Done
          title="You found them all! 🎉"
          line={`In ${turns} turns. Can you do it in fewer?`}
          onAgain={() => deal(pairs === EASY ? HARDER : EASY)}
          onBack={onBack}
        />
      ) : (
        <>
          <View style={styles.head}>
            <Text style={styles.hint}>Find the pairs!</Text>
            <Text style={styles.turns}>Turns: {turns}</Text>
          </View>
          <View style={styles.board}>
            {deck.map((card, place) => (
              <MatchCard
                key={card.id}
                card={card}
                place={place}
                size={size}
                open={open.includes(place)}
                matched={matched.includes(card.art)}
                onPress={() => tap(place)}
              />
            ))}
          </View>
          <View style={styles.levels}>
            <ClayText
              small
              title="Easy"
              color={pairs === EASY ? K.green : '#bbb'}
              onPress={() => deal(EASY)}
            />
            <ClayText
              small
              title="Harder"
              color={pairs === HARDER ? K.orange : '#bbb'}
              onPress={() => deal(HARDER)}
            />
          </View>
        </>
      )}
    </GameFrame>
  );
}

interface MatchCardProps {
  card: Card;
  place: number;
  size: number;
  open: boolean;
  matched: boolean;
  onPress(): void;
}

function MatchCard({ card, place, size, open, matched, onPress }: MatchCardProps) {
  const up = open || matched;
  return (
    <Press
      quick
      aria-label={up ? card.name : 'Hidden card'}
      onPress={onPress}
      style={[
        styles.card,
        { width: size, height: 1.15 * size },
        matched ? styles.matched : open && styles.open,
      ]}
    >
      {up ? (
        <Art name={card.art} size={0.72 * size} />
      ) : (
        <LinearGradient
          colors={[tileColour(place), K.purple]}
          start={[0, 0]}
          end={[1, 1]}
          style={styles.back}
        >
          <Text allowFontScaling={false} style={{ fontSize: 0.36 * size, color: '#fff' }}>
            ✝️
          </Text>
        </LinearGradient>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between', alignSelf: 'stretch' },
  hint: { fontSize: 18, fontWeight: '900', color: K.ink },
  turns: { fontSize: 16, fontWeight: '800', color: K.soft },
  board: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: GAP },
  card: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 22,
    borderWidth: 4,
    borderColor: '#fff',
    backgroundColor: '#fff',
  },
  open: { borderColor: K.gold },
  matched: { borderColor: 'rgba(76, 195, 110, 0.75)' },
  back: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  levels: { flexDirection: 'row', gap: 12 },
});
