import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useGone } from '#/core/async';
import { findable } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { GOLD, themed, useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { Btn } from '#/shepherds/kit/Btn';
import { goldInk } from '#/shepherds/kit/goldInk';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { peopleChanged, peopleOf, showComer } from '#/shepherds/people/data';
import { PersonEditor } from '#/shepherds/people/PersonEditor';
import { categoryOf } from '#/shepherds/people/person';
import type { WhoCameProps } from '#/shepherds/types';

/** A search is offered for more people than this: fewer are seen at a glance. */
const SEARCHED = 8;

/** The people of a unit, to tick those who came; new guests are added here. */
export function WhoCame({ unitId, value, onChange }: WhoCameProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { units } = useArea();
  const { key, read } = peopleOf(unitId);
  const { data: people, error, reload } = useRows(key, read, { keep: true });
  const [search, setSearch] = useState('');
  const [adding, setAdding] = useState(false);
  const came = new Set(value);
  const toggle = (id: string) =>
    onChange(came.has(id) ? [...came].filter((each) => each !== id) : [...came, id]);
  // A guest may be stored long after the press, and joins the ticks as they are by then.
  const gone = useGone();
  const newest = useRef({ came, onChange });
  newest.current = { came, onChange };
  if (!people) return error ? <Problem text={error} onRetry={reload} /> : <SkeletonRows count={3} />;
  const text = findable(search);
  return (
    <>
      <Text style={ui.mute}>
        Tick everyone who came. New guests: tap “Add a guest”. The total fills in by itself.
      </Text>
      <View style={styles.buttons}>
        <Btn
          small
          kind="ghost"
          title={`All ${people.length}`}
          onPress={() => onChange(people.map(({ id }) => id))}
        />
        <Btn small kind="ghost" title="None" onPress={() => onChange([])} />
        <Btn small icon="person-add" title="Add a guest" onPress={() => setAdding(true)} style={styles.add} />
      </View>
      {people.length > SEARCHED && <SearchBox label="Find a name" value={search} onChangeText={setSearch} />}
      <View>
        {people.map(({ id, full_name, category }) => {
          if (!findable(full_name).includes(text)) return null;
          const on = came.has(id);
          return (
            <Press key={id} role="checkbox" aria-checked={on} onPress={() => toggle(id)} style={styles.row}>
              <Icon name={on ? 'checkbox' : 'square-outline'} color={on ? GOLD : colors.mute} />
              <Text style={[ui.body, styles.name]}>{full_name}</Text>
              {category !== 'member' && <Text style={styles.tag}>{categoryOf(category)}</Text>}
            </Press>
          );
        })}
      </View>
      {people.length === 0 && (
        <Text style={ui.mute}>
          No one on this unit’s list yet. Add your members and guests once, then each week just tick who came.
        </Text>
      )}
      <Heard style={styles.total}>{came.size} present</Heard>
      {adding && (
        <PersonEditor
          units={units.filter(({ id }) => id === unitId)}
          onClose={() => setAdding(false)}
          onSaved={(guest) => {
            showComer(guest);
            peopleChanged();
            if (!gone.current) newest.current.onChange([...newest.current.came, guest.id]);
          }}
        />
      )}
    </>
  );
}

const useStyles = themed(({ colors, dark }) => ({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  add: { flexGrow: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 46 },
  name: { flex: 1 },
  tag: { color: goldInk(dark), fontSize: 12, lineHeight: 16, fontWeight: '700' },
  total: { color: colors.ink, fontWeight: '800', textAlign: 'right' },
}));
