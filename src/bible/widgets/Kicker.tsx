import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

interface KickerProps {
  text: string;
  acc: string;
  lines?: number;
  style?: StyleProp<TextStyle>;
}

/** A small heading in capitals. */
export const Kicker = ({ text, acc, lines, style }: KickerProps) => (
  <Text role="heading" numberOfLines={lines} style={[styles.kicker, { color: acc }, style]}>
    {text.toUpperCase()}
  </Text>
);

const styles = StyleSheet.create({
  kicker: { fontSize: 12, lineHeight: 17, fontWeight: '800', letterSpacing: 1.3 },
});
