import { Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';

export interface Reaction {
  emoji: string;
  count: number;
  /** The member gave it too. */
  mine: boolean;
}

interface Props {
  reactions: Reaction[];
  mine?: boolean;
  onReact?(emoji: string): void;
}

/** What others felt about a message, over its lower edge. */
export function Reactions({ reactions, mine, onReact }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={[styles.line, mine ? styles.own : styles.other]}>
      {reactions.map((chip) => (
        <Press
          key={chip.emoji}
          aria-label={`${chip.emoji} ${chip.count}${chip.mine ? ', yours' : ''}`}
          onPress={() => onReact?.(chip.emoji)}
          hitSlop={6}
          style={[styles.chip, chip.mine && styles.chosen]}
          held={styles.held}
        >
          <Text allowFontScaling={false} style={styles.emoji}>
            {chip.emoji}
          </Text>
          {chip.count > 1 ? (
            <Text
              allowFontScaling={false}
              style={[styles.count, { color: chip.mine ? '#1B0320' : colors.mute }]}
            >
              {chip.count}
            </Text>
          ) : null}
        </Press>
      ))}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  line: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, marginTop: -6 },
  own: { alignSelf: 'flex-end', justifyContent: 'flex-end', marginRight: 8 },
  other: { alignSelf: 'flex-start', marginLeft: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 26,
    paddingHorizontal: 8,
    borderRadius: 13,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.card,
    boxShadow: '0px 1px 3px rgba(12,2,14,0.14)',
  },
  chosen: { backgroundColor: GOLD, borderColor: GOLD },
  held: { transform: [{ scale: 0.9 }] },
  emoji: { fontSize: 14, lineHeight: 19 },
  count: { fontSize: 12, lineHeight: 16, fontWeight: '800' },
}));
