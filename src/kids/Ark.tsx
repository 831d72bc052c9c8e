import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ARK_ANIMALS, ARK_SCENE } from '#/kids/arkAnimals';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K } from '#/kids/kit/palette';
import { Scene } from '#/kids/kit/Scene';
import { Sprite } from '#/kids/kit/Sprite';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { useStars } from '#/kids/stars';

export function Ark({ onBack }: { onBack(): void }) {
  const { column, height } = useKidsWidth();
  const { stars } = useStars();
  const w = column - 32;
  const slot = Math.floor((column - 68) / 4);
  // Flatter than this the figures would cover each other, as on a phone that lies on its side.
  const h = Math.min(0.7 * w, Math.max(0.32 * height, 0.45 * w));
  return (
    <GameFrame title="My Ark" colors={['#D9F4FF', '#FFF3D9']} onBack={onBack}>
      <View style={styles.frame}>
        <Scene page={ARK_SCENE} w={w - 8} h={h} radius={24} />
      </View>
      <Text style={styles.line}>Every star brings a new friend to your ark!</Text>
      <View style={styles.slots}>
        {ARK_ANIMALS.map((animal, i) => (
          <Slot key={animal} animal={animal} place={i} size={slot} open={stars > i} />
        ))}
      </View>
    </GameFrame>
  );
}

interface SlotProps {
  animal: string;
  place: number;
  size: number;
  open: boolean;
}

const BORDER = 3;

const Slot = memo(({ animal, place, size, open }: SlotProps) => {
  const inside = size - 2 * BORDER;
  return (
    <View style={[styles.slot, { width: size, height: size }, open && styles.open]}>
      {open ? (
        <Sprite spec={[animal, 50, 50, 84, 'bounce', place * 130]} w={inside} h={inside} />
      ) : (
        <>
          <Text allowFontScaling={false} style={styles.unknown}>
            ?
          </Text>
          <Text allowFontScaling={false} style={styles.price}>
            {place + 1} ⭐
          </Text>
        </>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  frame: { borderRadius: 28, borderWidth: 4, borderColor: '#fff' },
  line: { fontSize: 17, lineHeight: 23, fontWeight: '900', color: K.ink, textAlign: 'center' },
  slots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12 },
  slot: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    borderWidth: BORDER,
    borderColor: '#E2D2DC',
    backgroundColor: '#EFE3EA',
  },
  open: { borderColor: K.gold, backgroundColor: '#fff' },
  unknown: { fontSize: 24, fontWeight: '900', color: '#A78FA2' },
  price: { fontSize: 12, fontWeight: '800', color: K.soft },
});
