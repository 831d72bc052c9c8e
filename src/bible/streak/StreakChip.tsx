import { Text } from 'react-native';
import { useStreak, useToday } from '#/bible/streak';
import { readToday, streakOf } from '#/bible/streak/rules';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed } from '#/core/theme';

const AMBER = '#C27C0E';

interface Props {
  onPress(): void;
  /** A larger chip for a light ground. */
  light?: boolean;
}

/** The current streak, gold once today has been read. */
export function StreakChip({ onPress, light }: Props) {
  const styles = useStyles();
  const record = useStreak();
  const today = useToday();
  const days = streakOf(record, today);
  const done = readToday(record, today);
  const ink = done ? '#2A0A2E' : light ? AMBER : '#FFC44D';
  return (
    <Press
      aria-label={`Bible streak ${days} days${done ? '' : '. Read a chapter today to keep it'}`}
      onPress={onPress}
      hitSlop={light ? 3 : 6}
      style={[styles.chip, light && styles.tall, done ? styles.done : light ? styles.onLight : styles.onDark]}
      held={styles.held}
    >
      <Icon name={done ? 'flame' : 'flame-outline'} size={light ? 18 : 16} color={ink} />
      <Text maxFontSizeMultiplier={1.1} style={[styles.days, { color: ink }]}>
        {days}
      </Text>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 32,
    paddingHorizontal: 10,
    borderRadius: 19,
  },
  tall: { height: 38, paddingHorizontal: 12 },
  done: { backgroundColor: '#FFC44D' },
  onLight: { backgroundColor: colors.bg, borderWidth: 1.5, borderColor: AMBER, ...soft.up(2.5) },
  onDark: { backgroundColor: 'rgba(255,255,255,0.14)' },
  held: { opacity: 0.7 },
  days: { fontSize: 15, lineHeight: 20, fontWeight: '800' },
}));
