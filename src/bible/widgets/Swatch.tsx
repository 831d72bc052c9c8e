import { StyleSheet, View } from 'react-native';
import { Press } from '#/core/kit';

interface SwatchProps {
  ink: string;
  label: string;
  onPress(): void;
  /** The colour that the verse has now. */
  on?: boolean;
  /** Colours go under the text, not behind it. */
  underline?: boolean;
}

export const Swatch = ({ ink, label, onPress, on, underline }: SwatchProps) => (
  <Press aria-label={label} aria-pressed={on} onPress={onPress} style={styles.swatchPlace}>
    <View
      style={[
        styles.swatch,
        underline ? { borderColor: ink } : { backgroundColor: ink },
        on && styles.currentSwatch,
        on && underline && { borderColor: ink },
      ]}
    >
      {underline && <View style={[styles.swatchBar, { backgroundColor: ink }]} />}
    </View>
  </Press>
);

const styles = StyleSheet.create({
  swatchPlace: { width: 40, height: 44, alignItems: 'center', justifyContent: 'center' },
  swatch: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2.5,
    borderColor: 'rgba(255,255,255,0.35)',
  },
  currentSwatch: { borderWidth: 4, borderColor: '#FFFFFF', transform: [{ scale: 1.2 }] },
  swatchBar: { width: 12, height: 3, borderRadius: 2 },
});
