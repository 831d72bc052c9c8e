import { StyleSheet, type ViewStyle } from 'react-native';

/** What the screens of a call share. */
export const callStyles = StyleSheet.create({
  fill: { ...(StyleSheet.absoluteFill as ViewStyle) },
  name: {
    marginTop: 14,
    color: '#FFFFFF',
    fontSize: 26,
    lineHeight: 33,
    fontWeight: '800',
    textAlign: 'center',
  },
  line: { color: 'rgba(255,255,255,0.78)', fontSize: 16, lineHeight: 22, textAlign: 'center' },
});
