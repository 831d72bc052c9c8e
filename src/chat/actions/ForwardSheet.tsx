import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { type Forwarded, type ForwardRow, forwardedLine } from '#/chat/actions/forward';
import { night } from '#/chat/actions/night';
import { forward } from '#/chat/data';
import { useTalks } from '#/chat/useConversations';
import { useTried } from '#/chat/useTried';
import { useAction, useFailing } from '#/core/async';
import { Press } from '#/core/kit';
import { useClosing } from '#/core/navigation';
import { type MemberCard, person } from '#/core/people';
import type { Rows } from '#/core/rows';
import { BottomSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { Spoken } from '#/platform/errors';
import { PeopleSearch } from '#/social/people/PeopleSearch';
import { PersonTick } from '#/social/people/PersonTick';
import { useMembers } from '#/social/people/usePeople';

const MOST = 5;

interface Props {
  rows: ForwardRow[];
  onClose(): void;
  /** Closes the sheet, when it is still open by then. */
  onDone(): void;
  /** Gets the sentence that tells whom it reached. */
  say(text: string): void;
}

/** Those of the member's own conversations first, then the others by name. */
function useCandidates(): { recent: Set<string>; candidates: Rows<MemberCard[]> } {
  const talks = useTalks();
  const members = useMembers(400);
  const partners = (talks.data ?? []).map(person);
  const recent = new Set(partners.map(({ id }) => id));
  const others = (members.data ?? []).filter(({ id }) => !recent.has(id));
  // One of the two lists is better than none.
  const tried = [useTried(talks), useTried(members)];
  const waiting = tried.includes(false) || (!partners.length && !members.data && !members.error);
  const error = partners.length ? null : members.error;
  return { recent, candidates: { ...members, error, data: waiting ? null : [...partners, ...others] } };
}

/** Sends messages on to up to five members. */
export const ForwardSheet = atNight(({ rows, onClose, onDone, say }: Props) => {
  const { recent, candidates } = useCandidates();
  const [picked, setPicked] = useState<MemberCard[]>([]);
  const close = useClosing(onDone);
  const fail = useFailing(say);

  const toggle = (card: MemberCard) => {
    const others = picked.filter(({ id }) => id !== card.id);
    if (send.busy) return;
    if (others.length < picked.length) setPicked(others);
    else if (picked.length < MOST) setPicked([...picked, card]);
  };
  const send = useAction(async () => {
    const people: Forwarded[] = [];
    for (const { id, name } of picked) {
      let got = 0;
      for (const row of rows) if (await forward(row, id)) got += 1;
      people.push({ name, got });
    }
    const line = forwardedLine(rows.length, people);
    if (people.every(({ got }) => got === rows.length)) say(line);
    else fail(new Spoken(line));
    close();
  });

  const ready = picked.length > 0 && !send.busy;
  return (
    <BottomSheet
      list
      title={`Forward ${rows.length === 1 ? 'message' : `${rows.length} messages`} to…`}
      onClose={onClose}
      style={night.sheet}
    >
      <PeopleSearch
        label="Search the church family"
        offered={candidates}
        empty="Nobody of that name."
        height={380}
        row={(card) => (
          <PersonTick
            card={card}
            size={42}
            line={recent.has(card.id) ? 'Recent chat' : ''}
            on={picked.some(({ id }) => id === card.id)}
            onPress={() => toggle(card)}
          />
        )}
      />
      <Press
        onPress={() => void send.go()}
        disabled={!ready}
        aria-busy={send.busy}
        style={[styles.send, !ready && styles.dim]}
        held={styles.held}
      >
        {send.busy ? (
          <ActivityIndicator color="#1B0320" accessibilityLabel="Sending" />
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
