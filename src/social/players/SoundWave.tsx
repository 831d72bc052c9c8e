import { StyleSheet, View } from 'react-native';

interface Props {
  /** One height for each bar, in points. */
  heights: number[];
  /** How much has been played, from 0 to 1; the first bar counts as played as soon as there is a player. */
  played?: number;
  mark: string;
  rest: string;
}

/** The sound of a recording as a row of bars. */
export function SoundWave({ heights, played = -1, mark, rest }: Props) {
  return (
    <View aria-hidden style={styles.line}>
      {heights.map((height, at) => (
        <View
          key={at}
          style={[styles.bar, { height, backgroundColor: at / heights.length <= played ? mark : rest }]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { height: 22, flexDirection: 'row', alignItems: 'center', gap: 2 },
  bar: { width: 3, flexShrink: 1, borderRadius: 1.5 },
});
