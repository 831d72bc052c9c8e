import type { ReactNode } from 'react';
import { useState } from 'react';
import { ActivityIndicator, FlatList, Text, TextInput, View } from 'react-native';
import { useFamily } from '#/chat/useConversations';
import { Button, useUi } from '#/core/kit';
import { type MemberCard, matches } from '#/core/people';
import { themed, useTheme } from '#/core/theme';

interface Props {
  label: string;
  /** Ids that aren't offered. */
  without?: string[];
  autoFocus?: boolean;
  /** What the rows depend on besides the people. */
  extra?: unknown;
  draw(card: MemberCard): ReactNode;
}

/** The church family to choose from, with a search. */
export function PeopleList({ label, without = [], autoFocus, extra, draw }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error, reload } = useFamily();
  const [search, setSearch] = useState('');
  const found = data?.filter((card) => !without.includes(card.id) && matches(card, search));
  return (
    <>
      <TextInput
        aria-label={label}
        placeholder={label}
        placeholderTextColor={colors.mute}
        autoFocus={autoFocus}
        value={search}
        onChangeText={setSearch}
        style={[ui.input, styles.search]}
      />
      {found ? (
        <FlatList
          data={found}
          extraData={extra}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <>{draw(item)}</>}
          ListEmptyComponent={<Text style={[ui.emptyText, styles.nobody]}>No one found.</Text>}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.list}
          style={styles.fill}
        />
      ) : (
        <View style={styles.wait}>
          {error ? (
            <>
              <Text style={ui.emptyText}>{error}</Text>
              <Button title="Try again" onPress={reload} style={styles.again} />
            </>
          ) : (
            <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
          )}
        </View>
      )}
    </>
  );
}

const useStyles = themed(() => ({
  search: { marginHorizontal: 16, marginVertical: 10 },
  fill: { flex: 1 },
  list: { paddingHorizontal: 16, paddingBottom: 20 },
  nobody: { paddingVertical: 30 },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14, padding: 24 },
  again: { alignSelf: 'center' },
}));
