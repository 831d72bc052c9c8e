import { startTransition, useEffect, useState } from 'react';
import { ActivityIndicator, Text } from 'react-native';
import { findable } from '#/core/format';
import { Button, Card, useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { useTheme } from '#/core/theme';
import { readTeachings, type TeachingRow } from '#/teaching/data';
import type { TeachingKind } from '#/teaching/library/draft';

/** The uploads of one kind; the phone keeps the list for times without a network. */
export const useTeachings = (kind: TeachingKind) =>
  useRows(['teachings', kind], () => readTeachings(kind), { keep: true });

/** The rows whose texts hold what is searched for. */
export function found<Item>(items: Item[], text: string, words: (item: Item) => (string | null)[]): Item[] {
  const wanted = findable(text.trim());
  if (!wanted) return items;
  return items.filter((item) =>
    findable(
      words(item)
        .map((word) => word ?? '')
        .join(' '),
    ).includes(wanted),
  );
}

const STEP = 20;

/** Years of recordings are drawn bit by bit, first what fills a screen. */
export function useGradually<Item>(items: Item[]): Item[] {
  const [most, setMost] = useState(STEP);
  useEffect(() => {
    if (most >= items.length) return;
    const timer = setTimeout(() => startTransition(() => setMost(most + STEP)), 60);
    return () => clearTimeout(timer);
  }, [most, items.length]);
  return items.slice(0, most);
}

interface StateProps extends ReturnType<typeof useTeachings> {
  /** How many rows pass the search. */
  shown: number;
  /** What to say while the church has added nothing. */
  none: string;
}

/** In place of a list: that it loads, couldn't be read, or is empty. */
export function LibraryState({ data, error, reload, shown, none }: StateProps) {
  const ui = useUi();
  const { colors } = useTheme();
  if (shown) return null;
  if (data)
    return <Text style={[ui.emptyText, { padding: 24 }]}>{data.length ? 'Nothing matches.' : none}</Text>;
  if (!error)
    return <ActivityIndicator color={colors.primary} accessibilityLabel="Loading" style={{ padding: 24 }} />;
  return (
    <Card>
      <Text style={ui.body}>{error}</Text>
      <Button title="Try again" onPress={reload} />
    </Card>
  );
}

export const bySpeaker = ({ title, speaker }: TeachingRow) => [title, speaker];
