import { useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { type PersonEvent, removeEvent } from '#/chat/events/data';
import { EventCard } from '#/chat/events/EventCard';
import { NewEvent } from '#/chat/events/NewEvent';
import { useEvents } from '#/chat/events/useEvents';
import { useOutcome, useRowAction } from '#/core/async';
import { Confirm } from '#/core/Confirm';
import { Failure } from '#/core/Failure';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Button, useUi } from '#/core/kit';
import type { Person } from '#/core/people';
import { refreshRows } from '#/core/rows';
import { FullSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';

export interface EventsSheetProps {
  /** The member's id. */
  me: string;
  /** The event that the member came for; true for none of them. */
  focus: string | true;
  onClose(): void;
  /** Opens a private conversation with an event's author. */
  onMessage(person: Person): void;
}

/** All personal events that are coming, and the way to post one. */
export function EventsSheet({ me, focus, onClose, onMessage }: EventsSheetProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { data, error } = useEvents();
  const status = useOutcome();
  const [writing, setWriting] = useState(false);
  const [asked, setAsked] = useState<PersonEvent | null>(null);

  const remove = useRowAction(async (id: string) => {
    await removeEvent(id);
    refreshRows(['personEvents']);
  }, status);

  return (
    <FullSheet title="Events" subtitle="From the people you follow and talk to" back onClose={onClose}>
      <FlatList
        data={data}
        keyExtractor={({ id }) => id}
        contentContainerStyle={ui.page}
        ListHeaderComponent={
          <>
            {status.text ? (
              <Heard role="status" style={styles.status}>
                {status.text}
              </Heard>
            ) : null}
            <Failure text={error} />
          </>
        }
        ListEmptyComponent={
          data ? (
            <View style={styles.empty}>
              <Icon name="calendar-outline" size={46} color={colors.accent} />
              <Text style={ui.emptyTitle}>No events coming up</Text>
              <Text style={ui.emptyText}>
                When someone you follow or talk to posts an event, it shows here. Post your own and your
                people will be told.
              </Text>
            </View>
          ) : error ? null : (
            <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" style={styles.empty} />
          )
        }
        renderItem={({ item }) => (
          <EventCard
            event={item}
            own={item.user_id === me}
            marked={item.id === focus}
            onRemove={() => setAsked(item)}
            onMessage={() => onMessage(item.who)}
            onLeave={onClose}
          />
        )}
      />
      <View style={styles.foot}>
        <Button
          look="gold"
          title="New event"
          icon="add"
          onPress={() => setWriting(true)}
          style={styles.button}
        />
      </View>
      <Confirm
        ask={
          asked && {
            title: 'Remove this event?',
            yes: 'Remove',
            danger: true,
            fn: () => void remove.go(asked.id),
          }
        }
        onClose={() => setAsked(null)}
      />
      {writing && (
        <NewEvent
          onClose={() => setWriting(false)}
          onDone={() => {
            status.say('Posted. Your people have been told. 🎉');
            refreshRows(['personEvents']);
          }}
        />
      )}
    </FullSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  status: { color: colors.goldText, fontSize: 15, lineHeight: 21, fontWeight: '700', textAlign: 'center' },
  empty: { alignItems: 'center', gap: 8, paddingTop: 70, paddingHorizontal: 24 },
  foot: {
    alignItems: 'center',
    paddingHorizontal: 18,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderColor: colors.line,
  },
  button: { alignSelf: 'center', width: '100%', maxWidth: 520 },
}));
