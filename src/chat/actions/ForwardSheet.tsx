import { useState } from 'react';
import { ActivityIndicator, FlatList, StyleSheet, Text, TextInput, View } from 'react-native';
import { type Forwarded, type ForwardRow, forwardedLine } from '#/chat/actions/forward';
import { night } from '#/chat/actions/night';
import { type Candidate, forward, readCandidates } from '#/chat/data';
import { Avatar } from '#/core/Avatar';
import { useLoad } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { BottomSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';

const MOST = 5;

interface Props {
  rows: ForwardRow[];
  me: string;
  onClose(): void;
  /** Gets the sentence that says whom it reached. */
  onDone(text: string): void;
}

function Row({ person, picked, onPress }: { person: Candidate; picked: boolean; onPress(): void }) {
  return (
    <Press
      role="checkbox"
      aria-checked={picked}
      aria-label={person.name}
      onPress={onPress}
      style={styles.person}
      held={night.held}
    >
      <Avatar path={person.avatar_path} name={person.name} size={42} />
      <View style={styles.names}>
        <VerifiedName
          inRow
          name={person.name}
          verified={person.is_verified}
          style={night.text}
          numberOfLines={1}
        />
        {person.recent ? <Text style={night.quiet}>Recent chat</Text> : null}
      </View>
      <View style={[styles.tick, picked && styles.ticked]}>
        {picked ? <Icon name="checkmark" size={16} color="#1B0320" /> : null}
      </View>
    </Press>
  );
}

/** Sends messages on to up to five members. */
export const ForwardSheet = atNight(({ rows, me, onClose, onDone }: Props) => {
  const list = useLoad(() => readCandidates(me), [me]);
  const [search, setSearch] = useState('');
  const [picked, setPicked] = useState<Candidate[]>([]);
  const [sending, setSending] = useState(false);

  const people = list.data;
  const wanted = search.trim().toLowerCase();
  const found = people?.filter(({ name }) => name.toLowerCase().includes(wanted));
  const toggle = (person: Candidate) => {
    if (sending) return;
    if (picked.includes(person)) setPicked(picked.filter((each) => each !== person));
    else if (picked.length < MOST) setPicked([...picked, person]);
  };
  const send = async () => {
    setSending(true);
    const people: Forwarded[] = [];
    for (const { id, name } of picked) {
      let got = 0;
      for (const row of rows) if (await forward(row, id)) got += 1;
      people.push({ name, got });
    }
    setSending(false);
    onDone(forwardedLine(rows.length, people));
  };

  const ready = picked.length > 0 && !sending;
  return (
    <BottomSheet
      title={`Forward ${rows.length === 1 ? 'message' : `${rows.length} messages`} to…`}
      onClose={onClose}
      locked={sending}
      style={night.sheet}
    >
      <TextInput
        aria-label="Search the church family"
        placeholder="Search the church family"
        placeholderTextColor="rgba(255,255,255,0.55)"
        value={search}
        onChangeText={setSearch}
        style={styles.search}
      />
      {found ? (
        <FlatList
          data={found}
          extraData={picked}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <Row person={item} picked={picked.includes(item)} onPress={() => toggle(item)} />
          )}
          ListEmptyComponent={<Text style={[night.quiet, styles.nobody]}>Nobody of that name.</Text>}
          keyboardShouldPersistTaps="handled"
          style={styles.list}
        />
      ) : (
        <ListState of={list} />
      )}
      <Press
        onPress={send}
        disabled={!ready}
        aria-busy={sending}
        style={[styles.send, !ready && styles.dim]}
        held={styles.held}
      >
        {sending ? (
          <ActivityIndicator color="#1B0320" />
        ) : (
          <Text style={styles.word}>
            {picked.length ? `Send to ${picked.length}` : 'Pick up to 5 people'}
          </Text>
        )}
      </Press>
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  search: {
    minHeight: 46,
    paddingHorizontal: 16,
    borderRadius: 23,
    backgroundColor: 'rgba(255,255,255,0.1)',
    color: '#FFFFFF',
    fontSize: 16,
  },
  list: { maxHeight: 380, flexShrink: 1 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 58, borderRadius: 14 },
  names: { flex: 1, minWidth: 0 },
  tick: {
    width: 26,
    height: 26,
    marginRight: 4,
    borderRadius: 13,
    borderWidth: 2,
    borderColor: 'rgba(255,255,255,0.4)',
    alignItems: 'center',
    justifyContent: 'center',
  },
  ticked: { borderColor: GOLD, backgroundColor: GOLD },
  nobody: { paddingVertical: 24, textAlign: 'center' },
  send: {
    minHeight: 50,
    borderRadius: 25,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  dim: { opacity: 0.5 },
  held: { opacity: 0.8 },
  word: { color: '#1B0320', fontSize: 16, lineHeight: 22, fontWeight: '800' },
});
