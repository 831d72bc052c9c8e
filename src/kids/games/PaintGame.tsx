import { memo, useMemo, useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Heard } from '#/core/Heard';
import { Press } from '#/core/kit';
import { cellAt, isDone, PAINT_COLOURS, PAINT_PICTURES, type Painted, paint, SIDE } from '#/kids/games/paint';
import { Clay, ClayText } from '#/kids/kit/Clay';
import { Cheers } from '#/kids/kit/Done';
import { GameFrame } from '#/kids/kit/GameFrame';
import { K } from '#/kids/kit/palette';
import { buzz, sfx } from '#/kids/kit/sounds';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';
import { earn } from '#/kids/stars';

type Status = 'painting' | 'early' | 'done';

const LINES: Record<Status, string> = {
  painting: 'Slide your finger to paint the grey squares.',
  early: 'Keep going! Paint a little more. 🖌️',
  done: 'Beautiful! ⭐',
};

export function PaintGame({ onBack }: { onBack(): void }) {
  const [place, setPlace] = useState(0);
  const [color, setColor] = useState<string>(PAINT_COLOURS[0]);
  const [painted, setPainted] = useState<Painted>({});
  const [status, setStatus] = useState<Status>('painting');
  const [cheers, setCheers] = useState(0);
  const picture = PAINT_PICTURES[place]!;

  const start = (next: number) => {
    setPlace(next);
    setPainted({});
    setStatus('painting');
  };
  const finish = () => {
    if (!isDone(picture, painted)) {
      sfx('oops');
      setStatus('early');
      return;
    }
    earn(`paint:${picture.label}`);
    sfx('win');
    setStatus('done');
    setCheers((times) => times + 1);
  };

  return (
    <GameFrame
      title="Paint"
      colors={['#FFF3C9', '#FFE0EC']}
      onBack={onBack}
      over={status === 'done' && <Cheers key={cheers} />}
    >
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.chooser}
        contentContainerStyle={styles.chips}
      >
        {PAINT_PICTURES.map(({ label, emoji }, i) => (
          <Clay
            key={label}
            label={label}
            color={i === place ? K.pink : '#fff'}
            radius={20}
            onPress={() => start(i)}
          >
            <View style={styles.chip}>
              <Text allowFontScaling={false} style={styles.emoji}>
                {emoji}
              </Text>
              <Text maxFontSizeMultiplier={1.1} style={[styles.chipText, i === place && styles.chosenText]}>
                {label}
              </Text>
            </View>
          </Clay>
        ))}
      </ScrollView>
      <Canvas
        cells={picture.cells}
        painted={painted}
        onPaint={(cell) => setPainted((now) => paint(now, cell, color))}
      />
      <View style={styles.palette}>
        {PAINT_COLOURS.map((each) => (
          <Press
            quick
            key={each}
            aria-label={`Colour ${each}`}
            aria-pressed={each === color}
            hitSlop={2}
            onPress={() => {
              setColor(each);
              buzz();
            }}
            style={[styles.swatch, { backgroundColor: each }, each === color && styles.chosen]}
          />
        ))}
      </View>
      <Heard role="status" style={styles.line}>
        {LINES[status]}
      </Heard>
      <View style={styles.buttons}>
        <ClayText
          small
          title="Start over"
          icon="🧽"
          color="#fff"
          textColor={K.ink}
          onPress={() => start(place)}
        />
        <ClayText small title="I'm done!" icon="✅" color={K.green} onPress={finish} />
      </View>
    </GameFrame>
  );
}

interface CanvasProps {
  cells: ReadonlySet<number>;
  painted: Painted;
  onPaint(cell: number): void;
}

function Canvas({ cells, painted, onPaint }: CanvasProps) {
  const { column } = useKidsWidth();
  const size = Math.floor((column - 44) / SIDE);
  const latest = useRef({ size, onPaint });
  latest.current = { size, onPaint };
  const touch = useMemo(() => {
    const at = ({ nativeEvent: { locationX, locationY } }: GestureResponderEvent) => {
      const { size, onPaint } = latest.current;
      const cell = cellAt(locationX, locationY, size);
      if (cell !== null) onPaint(cell);
    };
    return PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onStartShouldSetPanResponderCapture: () => true,
      onMoveShouldSetPanResponderCapture: () => true,
      // A finger that paints never scrolls the page.
      onPanResponderTerminationRequest: () => false,
      onShouldBlockNativeResponder: () => true,
      onPanResponderGrant: at,
      onPanResponderStart: at,
      onPanResponderMove: at,
    }).panHandlers;
  }, []);

  return (
    <View style={styles.frame}>
      <View style={[styles.grid, { width: size * SIDE, height: size * SIDE }]}>
        {Array.from({ length: SIDE * SIDE }, (_, cell) => (
          <Cell key={cell} size={size} color={painted[cell] ?? (cells.has(cell) ? '#EBDCE6' : '#FAF4F8')} />
        ))}
        <View
          {...touch}
          style={[StyleSheet.absoluteFill, styles.touch]}
          role="img"
          aria-label="Picture to paint"
        />
      </View>
    </View>
  );
}

const Cell = memo(({ size, color }: { size: number; color: string }) => (
  <View
    style={{
      width: size,
      height: size,
      borderRadius: 0.28 * size,
      borderWidth: 1,
      borderColor: '#fff',
      backgroundColor: color,
    }}
  />
));

const styles = StyleSheet.create({
  chooser: { alignSelf: 'stretch', flexGrow: 0, marginHorizontal: -16 },
  chips: { gap: 10, paddingHorizontal: 16 },
  chip: { alignItems: 'center', gap: 2, minWidth: 66, paddingHorizontal: 12, paddingVertical: 8 },
  emoji: { fontSize: 24, color: '#000' },
  chipText: { fontSize: 13, fontWeight: '800', color: K.ink },
  chosenText: { color: '#fff' },
  frame: { padding: 6, borderRadius: 20, backgroundColor: '#fff' },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  // A browser would scroll the page under the finger.
  touch: { touchAction: 'none', cursor: 'pointer' } as object,
  palette: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12, maxWidth: 300 },
  swatch: { width: 44, height: 44, borderRadius: 22, borderWidth: 2, borderColor: 'rgba(74, 37, 69, 0.18)' },
  chosen: { borderWidth: 5, borderColor: K.ink, transform: [{ scale: 1.12 }] },
  line: { fontSize: 16, lineHeight: 22, fontWeight: '800', color: K.soft, textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: 12 },
});
