import { Text } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { GOLD, themed, useTheme } from '#/core/theme';
import { readPeopleOf } from '#/shepherds/data';
import { Problem, SkeletonRows } from '#/shepherds/kit/pieces';
import type { WhoCameProps } from '#/shepherds/types';

/** The people of a unit, to tick those who came. */
export function WhoCame({ unitId, value, onChange }: WhoCameProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data: people, error } = useRows(['sc', 'people of', unitId], () => readPeopleOf(unitId), {
    keep: true,
  });
  const came = new Set(value);
  const toggle = (id: string) =>
    onChange(came.has(id) ? [...came].filter((each) => each !== id) : [...came, id]);
  if (!people) return error ? <Problem text={error} /> : <SkeletonRows count={3} />;
  return (
    <>
      <Text style={ui.mute}>Tick everyone who came. The total fills in by itself.</Text>
      {people.map(({ id, full_name }) => {
        const on = came.has(id);
        return (
          <Press key={id} role="checkbox" aria-checked={on} onPress={() => toggle(id)} style={styles.row}>
            <Icon name={on ? 'checkbox' : 'square-outline'} color={on ? GOLD : colors.mute} />
            <Text style={ui.body}>{full_name}</Text>
          </Press>
        );
      })}
      <Text style={styles.total}>{came.size} present</Text>
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 46 },
  total: { color: colors.ink, fontWeight: '800', textAlign: 'right' },
}));
