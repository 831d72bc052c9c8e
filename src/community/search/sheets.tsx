import { useState } from 'react';
import { Text, TextInput } from 'react-native';
import type { Since, Sort } from '#/community/search/found';
import { Chips } from '#/core/Choice';
import { sendToChurch } from '#/core/contact';
import { Button, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';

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

/** Tells the church what the search should find better. */
export function FeedbackSheet({ query, onClose }: { query: string; onClose(): void }) {
  const ui = useUi();
  const { colors } = useTheme();
  const [text, setText] = useState('');
  const [sent, setSent] = useState(false);
  const send = () => {
    const words = text.trim();
    if (!words) return;
    sendToChurch(`Didaru Zodevod search feedback\nSearched: ${query.trim() || '(nothing)'}\n\n${words}`);
    setText('');
    setSent(true);
  };
  return (
    <BottomSheet title="Share feedback" onClose={onClose}>
      {sent ? (
        <Text role="status" style={ui.body}>
          Thank you for helping us make search better.
        </Text>
      ) : (
        <>
          <Text style={ui.body}>Did search find what you were looking for? Tell us what to improve.</Text>
          <TextInput
            aria-label="Your feedback"
            placeholder="Your feedback"
            placeholderTextColor={colors.mute}
            multiline
            value={text}
            onChangeText={setText}
            style={[ui.input, { minHeight: 110, textAlignVertical: 'top' }]}
          />
          <Button look="gold" title="Send" disabled={!text.trim()} onPress={send} />
        </>
      )}
    </BottomSheet>
  );
}
