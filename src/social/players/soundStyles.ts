import { StyleSheet } from 'react-native';

/** A recording looks the same before and after its player is there. */
export const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, maxWidth: '100%', paddingVertical: 4 },
  button: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.75 },
  // The triangle looks off its centre without it.
  playSign: { marginLeft: 3 },
  middle: { flexShrink: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  time: {
    minWidth: 32,
    flexShrink: 0,
    marginLeft: 'auto',
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '600',
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
});
