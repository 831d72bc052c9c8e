import { useState } from 'react';
import { FlatList, Text } from 'react-native';
import { Chips } from '#/core/Choice';
import { findable } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { SearchBox } from '#/core/SearchBox';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { kindOf } from '#/shepherds/kinds';
import type { Unit } from '#/shepherds/types';

/** With more units than this a list with a search takes the place of the row. */
const MANY = 30;

interface Props {
  label: string;
  units: Unit[];
  value: string | null;
  onPick(id: string | null): void;
  /** What no unit is called, where none may be chosen: "All units". */
  none?: string;
}

/** One ministry unit: a row of chips, or of many units a list with a search. */
export function UnitChoice({ label, units, value, onPick, none }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [picking, setPicking] = useState(false);
  const [search, setSearch] = useState('');
  if (units.length <= MANY) {
    const items = units.map(({ id, name, kind }) => ({ key: id, label: name, icon: kindOf(kind).icon }));
    return (
      <Chips
        row
        label={label}
        items={none ? [{ key: '', label: none }, ...items] : items}
        value={value ?? ''}
        onPick={(id) => onPick(id || null)}
      />
    );
  }
  const chosen = units.find(({ id }) => id === value);
  const pick = (id: string | null) => {
    setPicking(false);
    setSearch('');
    onPick(id);
  };
  const text = findable(search.trim());
  const found = units.filter(({ name, code, area }) =>
    findable(`${name} ${code} ${area ?? ''}`).includes(text),
  );
  return (
    <>
      <Press
        aria-label={`${label}: ${chosen?.name ?? none ?? 'choose'}`}
        onPress={() => setPicking(true)}
        style={styles.field}
      >
        <Icon name={chosen ? kindOf(chosen.kind).icon : 'grid-outline'} size={18} color={colors.primary} />
        <Text numberOfLines={2} style={[ui.body, styles.name]}>
          {chosen?.name ?? none ?? 'Choose…'}
        </Text>
        <Icon name="chevron-down" size={18} color={colors.mute} />
      </Press>
      {picking && (
        <BottomSheet list title={label} onClose={() => setPicking(false)}>
          <SearchBox label="Find a unit" value={search} onChangeText={setSearch} />
          <FlatList
            data={found}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="handled"
            style={styles.list}
            ListHeaderComponent={
              none && !text ? <Row name={none} on={value === null} onPress={() => pick(null)} /> : null
            }
            ListEmptyComponent={<Text style={ui.emptyText}>No unit of that name.</Text>}
            renderItem={({ item }) => (
              <Row name={item.name} more={item.code} on={item.id === value} onPress={() => pick(item.id)} />
            )}
          />
        </BottomSheet>
      )}
    </>
  );
}

interface RowProps {
  name: string;
  more?: string;
  on: boolean;
  onPress(): void;
}

function Row({ name, more, on, onPress }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Press role="radio" aria-checked={on} onPress={onPress} style={styles.row}>
      <Text numberOfLines={2} style={[ui.body, styles.name]}>
        {name}
      </Text>
      {more && <Text style={ui.mute}>{more}</Text>}
      {on && <Icon name="checkmark" size={18} color={GOLD} />}
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 14,
    backgroundColor: colors.card,
  },
  name: { flex: 1 },
  list: { flexGrow: 0, flexShrink: 1, minHeight: 300 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48 },
}));
