import { StyleSheet } from 'react-native';
import { GOLD } from '#/core/theme';

/** The bars and sheets of message actions are dark in both themes. */
export const night = StyleSheet.create({
  sheet: { backgroundColor: '#1F0726' },
  held: { backgroundColor: 'rgba(255,255,255,0.08)' },
  text: { color: '#FFFFFF', fontSize: 15.5, lineHeight: 21, fontWeight: '600' },
  quiet: { color: 'rgba(255,255,255,0.65)', fontSize: 13, lineHeight: 18 },
  gold: { color: GOLD, fontSize: 13, lineHeight: 18, fontWeight: '800' },
});

export const NIGHT: [string, string] = ['#2A0A33', '#4A1356'];
