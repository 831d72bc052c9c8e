import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Floater } from '#/calls/room/Floater';
import { focusOf, tileHeight } from '#/calls/room/people';
import type { Flying } from '#/calls/room/signs';
import { Tile } from '#/calls/room/Tile';
import { GOLD } from '#/core/theme';
import type { Participant } from '#/platform/room';

interface Props {
  people: Participant[];
  view: 'speaker' | 'gallery';
  pinned: string | null;
  hands: Record<string, boolean>;
  front: boolean;
  connecting: boolean;
  flying: Flying[];
  onPin(identity: string | null): void;
  onLand(id: number): void;
}

/** The size of a tile in the strip. */
const SMALL = { width: 108, height: 148 };

/** Those in the meeting: one large and the others in a strip, or all alike. */
export function Stage(props: Props) {
  const { people, view, pinned, hands, front, connecting, flying, onPin, onLand } = props;
  const [height, setHeight] = useState(0);
  const large = view === 'speaker' ? focusOf(people, pinned) : undefined;
  const rest = people.filter((one) => one !== large);
  /** A phone on its side: a strip below the large one would leave that next to no height. */
  const low = height > 0 && height < 2 * SMALL.height;
  const beside = low && large !== undefined;
  const wanted = tileHeight(people.length, height);
  const tile = (person: Participant) => ({ person, front, hand: hands[person.identity] ?? false });
  return (
    <View
      style={[styles.stage, beside && styles.row]}
      onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
    >
      {large ? (
        <>
          <Tile
            key={large.identity}
            {...tile(large)}
            big
            pinned={large.identity === pinned}
            onLongPress={() => onPin(large.identity === pinned ? null : large.identity)}
            style={styles.large}
          />
          {rest.length > 0 && (
            <ScrollView
              horizontal={!beside}
              showsHorizontalScrollIndicator={false}
              showsVerticalScrollIndicator={false}
              style={styles.strip}
              contentContainerStyle={styles.stripped}
            >
              {rest.map((person) => (
                <Tile
                  key={person.identity}
                  {...tile(person)}
                  onPress={() => onPin(person.identity)}
                  onLongPress={() => onPin(person.identity)}
                  style={styles.small}
                />
              ))}
            </ScrollView>
          )}
        </>
      ) : (
        <ScrollView contentContainerStyle={[styles.grid, people.length > 1 && styles.middle]}>
          {people.map((person) => (
            <View
              key={person.identity}
              style={[
                styles.cell,
                {
                  width: people.length > 1 ? '50%' : '100%',
                  height: low ? Math.min(wanted, height) : wanted,
                },
              ]}
            >
              <Tile {...tile(person)} onLongPress={() => onPin(person.identity)} style={styles.large} />
            </View>
          ))}
        </ScrollView>
      )}
      {people.length <= 1 && !connecting && (
        <View style={styles.waits}>
          <Text style={styles.waitsText}>Waiting for others to join…</Text>
        </View>
      )}
      {flying.map((item) => (
        <Floater key={item.id} item={item} onDone={() => onLand(item.id)} />
      ))}
      {connecting && (
        <View style={styles.spinner}>
          <ActivityIndicator size="large" color={GOLD} aria-label="Connecting" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, gap: 8, paddingHorizontal: 8 },
  row: { flexDirection: 'row' },
  large: { flex: 1 },
  strip: { flexGrow: 0 },
  stripped: { gap: 8 },
  small: SMALL,
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  middle: { flexGrow: 1, alignContent: 'center' },
  cell: { padding: 4 },
  waits: {
    position: 'absolute',
    top: 14,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 999,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  waitsText: { color: '#FFFFFF', fontSize: 13.5, lineHeight: 18, fontWeight: '600' },
  spinner: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
