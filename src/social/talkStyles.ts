import { GOLD, themed, useTheme } from '#/core/theme';

/** An own message is white on this gradient, from the top left; others' stand on the theme's background. */
export const OWN: [string, string] = ['#7B1E83', '#4E0F57'];

/** The colours of what stands inside a bubble: the member's own, or another's. */
export function useTone(mine?: boolean) {
  const { colors } = useTheme();
  return mine
    ? { ink: '#FFFFFF', mute: 'rgba(255,240,210,0.85)', mark: GOLD, rest: 'rgba(255,255,255,0.35)' }
    : { ink: colors.ink, mute: colors.mute, mark: colors.accent, rest: `${colors.mute}59` };
}

/** What composer, bubble, players and cards share. */
export const useTalkStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  /** First and second line of a card; the colour comes from `useTone`. */
  title: { fontSize: 15, lineHeight: 20, fontWeight: '800' },
  line: { fontSize: 12.5, lineHeight: 17 },
  /** The line for feedback above a composer. */
  notice: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    backgroundColor: colors.soft,
    color: colors.ink,
    fontSize: 13.5,
    lineHeight: 19,
    textAlign: 'center',
  },
}));
