import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Backdrop } from '#/calls/Backdrop';
import { Wishes } from '#/calls/meet/Wishes';
import { joinAsGuest, lookAtMeeting } from '#/calls/meetingData';
import type { MeetingSession } from '#/calls/meetings';
import { MeetRoom } from '#/calls/room/MeetRoom';
import { useAction } from '#/core/async';
import { CHURCH } from '#/core/church';
import { Failure } from '#/core/Failure';
import { Heard } from '#/core/Heard';
import { uuid } from '#/core/ids';
import { useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { Button, Card, Field, useUi } from '#/core/kit';
import { LayerHost } from '#/core/Layer';
import { closeTopLayer } from '#/core/navigation';
import { useRows } from '#/core/rows';
import { GOLD, Theme } from '#/core/theme';
import { onBack } from '#/platform/back';
import { askMedia } from '#/platform/roomDevice';

/** The whole app for a person who has only a meeting's link. */
export function GuestPage({ meeting }: { meeting: string }) {
  useEffect(() => onBack(closeTopLayer), []);
  return (
    <Theme name="night">
      <View style={styles.fill}>
        <Backdrop />
        <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
          <Door meeting={meeting} />
        </ScrollView>
        <LayerHost />
      </View>
    </Theme>
  );
}

function Door({ meeting }: { meeting: string }) {
  const ui = useUi();
  const [guest, setGuest, known] = useKept(phone.guest);
  const [name, setName] = useState<string | null>(null);
  const [wants, setWants] = useState({ mic: true, cam: true });
  const [room, setRoom] = useState<{ session: MeetingSession; mic: boolean; cam: boolean } | null>(null);
  const [said, setSaid] = useState('');
  // No notice tells who came early that it has begun.
  const { data, error, loading, reload } = useRows(['meeting', meeting], () => lookAtMeeting(meeting), {
    every: 60_000,
    when: !room,
  });
  const shown = name ?? guest.name;

  useEffect(() => {
    if (data) document.title = data.title;
  }, [data]);

  const join = useAction(async () => {
    setSaid('');
    const me = { id: guest.id || uuid(), name: shown.trim() };
    const allowed = await askMedia();
    const session = await joinAsGuest(meeting, me.name, me.id);
    setGuest(() => me);
    setRoom({ session, mic: wants.mic && allowed.mic, cam: wants.cam && allowed.cam });
  });

  const hasBegun = Boolean(data?.started_at);
  useEffect(() => {
    if (hasBegun) join.clear();
  }, [hasBegun]);

  if (!known || (!data && loading)) return <ActivityIndicator color={GOLD} aria-label="Loading" />;
  const isOver = Boolean(data?.ended_at);
  return (
    <>
      <Text style={ui.mute}>{CHURCH.name}</Text>
      <Text role="heading" style={styles.title}>
        {data?.title ?? 'Online meeting'}
      </Text>
      {data && <Text style={ui.body}>Host: {data.host_name}</Text>}
      {!data && (
        <Card>
          <Failure text={error} />
          <Button title="Try again" onPress={reload} />
        </Card>
      )}
      {isOver && <Text style={ui.strong}>This meeting has ended. Thank you for coming.</Text>}
      {data && !isOver && (
        <Card>
          {!data.started_at && (
            <Text style={ui.body}>It has not started yet. Come in as soon as the host has opened it.</Text>
          )}
          <Field label="Your name" value={shown} onChangeText={setName} maxLength={40} autoComplete="name" />
          <Wishes wants={wants} onChange={setWants} />
          <Button
            title={join.busy ? 'Joining…' : 'Join the meeting'}
            busy={join.busy}
            disabled={!shown.trim()}
            onPress={join.go}
          />
          <Failure text={join.error} />
        </Card>
      )}
      {said ? (
        <Heard role="status" style={ui.strong}>
          {said}
        </Heard>
      ) : null}
      {room && (
        <MeetRoom
          session={room.session}
          startMic={room.mic}
          startCam={room.cam}
          onLeave={(text) => {
            setRoom(null);
            setSaid(text ?? 'You have left the meeting.');
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: {
    flexGrow: 1,
    justifyContent: 'center',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 520,
    gap: 12,
    padding: 20,
  },
  title: { color: '#FFFFFF', fontSize: 28, lineHeight: 35, fontWeight: '800' },
});
