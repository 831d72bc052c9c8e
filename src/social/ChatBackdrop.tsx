import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';
import { useTheme } from '#/core/theme';

const DARK = ['#120717', '#1C0B22', '#120717'] as const;
const LIGHT = ['#EEF2F9', '#EEF2F9'] as const;

/** Lies behind a conversation. */
export function ChatBackdrop() {
  const { dark } = useTheme();
  return (
    <LinearGradient
      colors={dark ? DARK : LIGHT}
      start={[0, 0]}
      end={[1, 1]}
      style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}
    />
  );
}
