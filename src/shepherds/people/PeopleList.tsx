import { memo, useCallback, useEffect, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { openLink } from '#/core/contact';
import { dotted, firstName } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Around, Card, IconButton, useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { useStanding } from '#/core/standing';
import { useMeant } from '#/core/taps';
import { GOLD, themed } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { fmt } from '#/shepherds/format';
import { Btn } from '#/shepherds/kit/Btn';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { TabList } from '#/shepherds/kit/TabPage';
import { UnitChoice } from '#/shepherds/kit/UnitChoice';
import { PAGE, peopleChanged, readPeople } from '#/shepherds/people/data';
import { Initials } from '#/shepherds/people/Initials';
import { MyTasks } from '#/shepherds/people/MyTasks';
import { PersonEditor } from '#/shepherds/people/PersonEditor';
import { PersonSheet } from '#/shepherds/people/PersonSheet';
import {
  categoryOf,
  countIn,
  fits,
  GROUPS,
  type Group,
  type Person,
  type Wanted,
} from '#/shepherds/people/person';
import { Standing } from '#/shepherds/people/Standing';
import { oversees } from '#/shepherds/roles';
import { ours, type Unit } from '#/shepherds/types';

const TILES: { group: Group['key']; label: string; icon: IconName }[] = [
  { group: 'all', label: 'People', icon: 'people' },
  { group: 'follow', label: 'Need follow-up', icon: 'alert-circle' },
  { group: 'guests', label: 'Guests', icon: 'person-add' },
  { group: 'converts', label: 'Converts', icon: 'heart' },
];
const PAUSE = 250;

/**
 * Those whom the phone shows of the wanted ones. It has all people of a usual leader, and narrows them itself; of more
 * than it reads at once, the backend finds them.
 */
function usePeople(wanted: Wanted, pages: number) {
  const all = useRows(['sc', 'people', 'newest'], () => readPeople(), { keep: true });
  const whole = all.data !== null && countIn(all.data.counts, 'all') <= all.data.people.length;
  const [asked, setAsked] = useState(wanted);
  useEffect(() => {
    const timer = setTimeout(() => setAsked(wanted), wanted.search === asked.search ? 0 : PAUSE);
    return () => clearTimeout(timer);
  }, [wanted]);
  const found = useRows(
    ['sc', 'people', 'found', asked, pages],
    async () => ({ ...(await readPeople(asked, pages)), pages }),
    {
      when: all.data !== null && !whole,
      stays: pages > 1,
    },
  );
  const people = useMemo(
    () => ((whole ? null : found.data) ?? all.data)?.people.filter((person) => fits(person, wanted)) ?? null,
    [all.data, found.data, whole, wanted],
  );
  return {
    people,
    counts: all.data?.counts ?? [],
    error: all.error ?? (whole || pages > 1 ? null : found.error),
    /** Why further ones could not be read. */
    lacking: pages > 1 ? found.error : null,
    /** The backend may hold more people who match. */
    more: !whole && (found.data === null || found.data.people.length >= found.data.pages * PAGE),
    reading: !whole && (found.loading || asked !== wanted),
    reload: peopleChanged,
  };
}

/** The people whom the units care for. */
export function PeopleList() {
  const styles = useStyles();
  const ui = useUi();
  const { me, rights, units: known, nameOf } = useArea();
  const { role } = useStanding();
  const units = useMemo(() => known.filter(({ active }) => active), [known]);
  const [wanted, setWanted] = useState<Wanted>({ group: 'follow', unit: null, search: '' });
  const [pages, setPages] = useState(1);
  const [open, setOpen] = useState<Person | null>(null);
  const [adding, setAdding] = useState(false);
  /** How likely a new person belongs there. Coordinators are shown the other ministries, too, and may add nobody there. */
  const nearness = (unit: Unit) => {
    const own = ours(unit, me);
    if (!own && unit.supervisor_id !== me && !oversees(unit.kind, role, rights.isTop)) return 0;
    return unit.id === wanted.unit ? 3 : own ? 2 : 1;
  };
  const change = (more: Partial<Wanted>) => {
    setPages(1);
    setWanted((before) => ({ ...before, ...more }));
  };
  const { people, counts, error, lacking, more, reading, reload } = usePeople(wanted, pages);
  const unitNames = useMemo(() => new Map(units.map(({ id, name }) => [id, name])), [units]);
  const onOpen = useCallback((person: Person) => setOpen(person), []);
  const toFollow = countIn(counts, 'follow');
  const problem = <Problem text={error} onRetry={reload} />;

  return (
    <>
      <TabList
        data={people ?? []}
        keyExtractor={({ id }) => id}
        extraData={unitNames}
        renderItem={({ item }) => (
          <Row
            person={item}
            unit={unitNames.get(item.unit_id)}
            leader={nameOf(item.assigned_to)}
            onOpen={onOpen}
          />
        )}
        head={
          people && (
            <>
              <View style={styles.tiles}>
                {TILES.map(({ group, label, icon }) => (
                  <Card key={group} style={styles.tile}>
                    <Icon name={icon} size={18} color={GOLD} />
                    <Text style={styles.figure}>{fmt(countIn(counts, group))}</Text>
                    <Text maxFontSizeMultiplier={1.15} style={styles.label}>
                      {label}
                    </Text>
                  </Card>
                ))}
              </View>
              <MyTasks onOpen={onOpen} />
              <SearchBox
                label="Search by name or phone"
                value={wanted.search}
                onChangeText={(search) => change({ search })}
              />
              <Chips
                row
                label="Who"
                items={GROUPS.map(({ key, label }) => ({
                  key,
                  label: key === 'follow' && toFollow ? `${label}\u00a0· ${fmt(toFollow)}` : label,
                }))}
                value={wanted.group}
                onPick={(group) => group && change({ group })}
              />
              {units.length > 1 && (
                <UnitChoice
                  label="Unit"
                  none="All units"
                  units={units}
                  value={wanted.unit}
                  onPick={(unit) => change({ unit })}
                />
              )}
              <Btn
                icon="person-add"
                title="Add a person"
                disabled={units.length === 0}
                onPress={() => setAdding(true)}
              />
              {problem}
            </>
          )
        }
        empty={
          !people ? (
            error ? (
              problem
            ) : (
              <SkeletonRows />
            )
          ) : reading ? (
            <SkeletonRows count={3} />
          ) : (
            <Panel>
              {wanted.search.trim() ? (
                <Nothing
                  icon="people-outline"
                  title="No one found"
                  text="Try another name or number. “Everyone” searches the whole list."
                />
              ) : wanted.group === 'follow' ? (
                <Nothing
                  icon="people-outline"
                  title="Everyone is followed up"
                  text="New guests and converts who need a call or visit appear here."
                />
              ) : (
                <Nothing
                  icon="people-outline"
                  title="No one here yet"
                  text="Add guests, converts and members, or tick who came when you write a meeting report."
                />
              )}
            </Panel>
          )
        }
        end={
          more &&
          people &&
          people.length > 0 && (
            <View style={styles.more}>
              <Text style={ui.mute}>These are the newest {people.length}. Search finds everybody.</Text>
              <Problem text={lacking} />
              <Btn
                small
                kind="ghost"
                title="Show more"
                turns={reading}
                onPress={lacking ? reload : () => setPages(pages + 1)}
              />
            </View>
          )
        }
      />
      {open && <PersonSheet person={open} onClose={() => setOpen(null)} />}
      {adding && (
        <PersonEditor
          units={units.toSorted((a, b) => nearness(b) - nearness(a))}
          onClose={() => setAdding(false)}
          onSaved={peopleChanged}
        />
      )}
    </>
  );
}

interface RowProps {
  person: Person;
  unit?: string;
  /** Who follows up. */
  leader?: string;
  onOpen(person: Person): void;
}

const Row = memo(function Row({ person, unit, leader, onOpen }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { full_name, category, status, phone, came } = person;
  const open = () => onOpen(person);
  return (
    <Around onPress={open} style={[ui.card, styles.row]} held={ui.pressed}>
      <Initials name={full_name} />
      <View style={styles.words}>
        <Text role="button" onPress={useMeant(open)} numberOfLines={2} style={ui.strong}>
          {full_name}
        </Text>
        <Text numberOfLines={2} style={ui.mute}>
          {dotted(categoryOf(category), unit)}
        </Text>
        <View style={styles.facts}>
          <Standing status={status} />
          <Text style={ui.mute}>{dotted(came > 0 && `came ${came}×`, leader && firstName(leader))}</Text>
        </View>
      </View>
      {phone && (
        <IconButton
          icon="call"
          label={`Call ${full_name}`}
          color={GOLD}
          onPress={() => openLink(`tel:${phone}`)}
        />
      )}
    </Around>
  );
});

const useStyles = themed(({ colors }) => ({
  tiles: { flexDirection: 'row', gap: 10 },
  tile: { flex: 1, alignItems: 'center', gap: 2, paddingHorizontal: 4, paddingVertical: 12 },
  figure: { color: colors.ink, fontSize: 20, lineHeight: 26, fontWeight: '800' },
  label: { color: colors.mute, fontSize: 11, lineHeight: 14, fontWeight: '600', textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 5 },
  more: { alignItems: 'center', gap: 10, paddingVertical: 8 },
}));
