import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Picture } from '#/core/Picture';

/** The blur is drawn this much smaller and then enlarged: it looks the same and costs a cheap phone nothing. */
const SMALLER = 8;
const LARGER = 1.4;

const PURPLE = ['#2A0631', '#000000', '#2A0631'] as const;

/** What stands behind a video, and in its place until its first picture comes. */
export function Backdrop({ thumb }: { thumb: string | null }) {
  if (!thumb) return <LinearGradient colors={PURPLE} style={StyleSheet.absoluteFill} />;
  return (
    <View style={styles.fill}>
      <View style={styles.small}>
        <Picture source={{ uri: thumb }} blur={28 / SMALLER} style={StyleSheet.absoluteFill} />
      </View>
      <View style={styles.veil} />
      <Picture source={{ uri: thumb }} fit="contain" style={StyleSheet.absoluteFill} />
    </View>
  );
}

const edge = `${(50 * (SMALLER - 1)) / SMALLER}%` as const;

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  small: {
    position: 'absolute',
    top: edge,
    right: edge,
    bottom: edge,
    left: edge,
    transform: [{ scale: SMALLER * LARGER }],
    // Browsers would otherwise draw it in its large size after all.
    willChange: 'transform',
  } as ViewStyle,
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.38)' },
});
