import { Text } from 'react-native';
import type { Since, Sort } from '#/community/search/found';
import { Chips } from '#/core/Choice';
import { Button, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';

const SORTS: { key: Sort; label: string }[] = [
  { key: 'relevance', label: 'Relevance' },
  { key: 'likes', label: 'Most liked' },
  { key: 'new', label: 'Newest' },
];

const TIMES: { key: Since; label: string }[] = [
  { key: 'all', label: 'All time' },
  { key: 'day', label: 'Past 24 hours' },
  { key: 'week', label: 'This week' },
  { key: 'month', label: 'This month' },
];

export interface Filters {
  sort: Sort;
  since: Since;
}

export const NO_FILTERS: Filters = { sort: 'relevance', since: 'all' };

interface FiltersProps {
  value: Filters;
  onChange(value: Filters): void;
  onClose(): void;
}

export function FiltersSheet({ value, onChange, onClose }: FiltersProps) {
  const ui = useUi();
  return (
    <BottomSheet title="Filters" onClose={onClose}>
      <Text style={ui.label}>Sort by</Text>
      <Chips
        label="Sort by"
        items={SORTS}
        value={value.sort}
        onPick={(sort) => sort && onChange({ ...value, sort })}
      />
      <Text style={ui.label}>Date posted</Text>
      <Chips
        label="Date posted"
        items={TIMES}
        value={value.since}
        onPick={(since) => since && onChange({ ...value, since })}
      />
      <Button look="gold" title="Apply" onPress={onClose} style={{ marginTop: 8 }} />
      <Button look="plain" title="Reset" onPress={() => onChange(NO_FILTERS)} />
    </BottomSheet>
  );
}
