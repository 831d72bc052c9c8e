import { StyleSheet, Text, View } from 'react-native';
import { Art } from '#/kids/kit/Art';
import { Burst } from '#/kids/kit/Burst';
import { ClayText } from '#/kids/kit/Clay';
import { K } from '#/kids/kit/palette';
import { useKidsWidth } from '#/kids/kit/useKidsWidth';

interface Props {
  title: string;
  line: string;
  onAgain(): void;
  onBack(): void;
}

/** Stands in place of a game that has ended. */
export function Done({ title, line, onAgain, onBack }: Props) {
  return (
    <View style={styles.panel}>
      <Art name="star" size={150} />
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.line}>{line}</Text>
      <ClayText title="Play again" icon="🔁" color={K.blue} onPress={onAgain} />
      <ClayText title="Back to Zare Divoru" icon="🏠" color={K.pink} onPress={onBack} />
    </View>
  );
}

/** The confetti of a finished game, over the whole window. */
export function Cheers() {
  const { width, height } = useKidsWidth();
  return <Burst w={width} h={height} />;
}

const styles = StyleSheet.create({
  panel: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 14 },
  title: { fontSize: 30, fontWeight: '900', color: K.ink, textAlign: 'center' },
  line: { fontSize: 17, fontWeight: '700', color: K.soft, textAlign: 'center', marginBottom: 8 },
});
