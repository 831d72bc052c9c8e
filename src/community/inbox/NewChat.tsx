import { useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useLoad } from '#/core/async';
import { useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { PersonRow } from '#/core/PersonRow';
import { matches } from '#/core/people';
import { SearchBox } from '#/core/SearchBox';
import { FullSheet } from '#/core/sheets';
import { type Suggested, suggestedPeople } from '#/social/people/find';

interface Props {
  onClose(): void;
  onPick(person: Suggested): void;
}

const lineOf = ({ username, following }: Suggested): string => {
  if (username) return `@${username}`;
  return following ? 'You follow them' : 'Halvo Orvane family';
};

/** Whom to write to. */
export function NewChat({ onClose, onPick }: Props) {
  const ui = useUi();
  const [text, setText] = useState('');
  const people = useLoad(suggestedPeople, []);
  const found = people.data?.filter((card) => matches(card, text.trim()));
  return (
    <FullSheet title="New message" onClose={onClose}>
      <View style={{ paddingHorizontal: 16, paddingBottom: 10 }}>
        <SearchBox
          label="Search the church family"
          placeholder="Search the church family"
          value={text}
          onChangeText={setText}
          autoFocus
        />
      </View>
      <View style={{ paddingHorizontal: 16 }}>
        <ListState of={people} />
      </View>
      <FlatList
        data={found}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 16 }}
        ListEmptyComponent={found && <Text style={ui.emptyText}>Nobody found.</Text>}
        renderItem={({ item }) => (
          <PersonRow card={item} size={50} line={lineOf(item)} onPress={() => onPick(item)} />
        )}
      />
    </FullSheet>
  );
}
