import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { PersonRow } from '#/core/PersonRow';
import { themed, useTheme } from '#/core/theme';

interface Props extends Pick<ComponentProps<typeof PersonRow>, 'card' | 'size' | 'line'> {
  on: boolean;
  onPress(): void;
}

/** One member in a list, to tick. */
export function PersonTick({ on, onPress, ...row }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      role="checkbox"
      aria-checked={on}
      aria-label={row.card.name}
      onPress={onPress}
      style={styles.row}
      held={styles.held}
    >
      <PersonRow
        {...row}
        right={
          <View style={[styles.tick, on && styles.ticked]}>
            {on && <Icon name="checkmark" size={16} color={colors.onGold} />}
          </View>
        }
      />
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { borderRadius: 14 },
  held: { backgroundColor: colors.raised },
  tick: {
    width: 26,
    height: 26,
    marginRight: 4,
    borderRadius: 13,
    borderWidth: 2,
    borderColor: colors.line,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ticked: { borderColor: colors.gold, backgroundColor: colors.gold },
}));
