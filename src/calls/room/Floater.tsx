import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Flying } from '#/calls/room/signs';
import { ease } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const LASTS = 2600;
const RISE = [{ to: 1, ms: LASTS, ease: ease.quadOut }];

/** A reaction that flies up over the meeting. */
export function Floater({ item, onDone }: { item: Flying; onDone(): void }) {
  const done = useRef(onDone);
  done.current = onDone;
  useEffect(() => {
    const timer = setTimeout(() => done.current(), LASTS);
    return () => clearTimeout(timer);
  }, []);
  const isWord = item.text.length > 2;
  return (
    <Moving
      steps={RISE}
      y={ramp(0, -260)}
      opacity={[
        [0, 0],
        [0.1, 1],
        [0.75, 1],
        [1, 0],
      ]}
      scale={[
        [0, 0.4],
        [0.15, 1.2],
        [1, 1],
      ]}
      style={[styles.place, { left: item.x }]}
    >
      {isWord ? (
        <View style={styles.pill}>
          <Text style={styles.word}>{item.text}</Text>
        </View>
      ) : (
        <Text style={styles.emoji}>{item.text}</Text>
      )}
      <Text numberOfLines={1} style={styles.name}>
        {item.name}
      </Text>
    </Moving>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', bottom: 20, maxWidth: 140, alignItems: 'center', pointerEvents: 'none' },
  emoji: { fontSize: 38, lineHeight: 48 },
  pill: {
    paddingHorizontal: 14,
    paddingVertical: 7,
    borderRadius: 999,
    backgroundColor: 'rgba(11,4,16,0.8)',
  },
  word: { color: GOLD, fontSize: 20, lineHeight: 26, fontWeight: '800' },
  name: { color: '#FFFFFF', fontSize: 11, lineHeight: 15, fontWeight: '600' },
});
