import { useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { BusyButton } from '#/calls/meet/BusyButton';
import { Hero } from '#/calls/meet/Hero';
import { InviteSheet } from '#/calls/meet/InviteSheet';
import { LiveCard, PlannedCard } from '#/calls/meet/meetingCards';
import { ScheduleForm } from '#/calls/meet/ScheduleForm';
import { Wishes } from '#/calls/meet/Wishes';
import {
  cancelMeeting,
  joinMeeting,
  scheduleMeeting,
  shareInvite,
  startMeeting,
  startScheduled,
  useMeetings,
} from '#/calls/meetingData';
import { type Meeting, type MeetingSession, type ScheduleRequest, whenText } from '#/calls/meetings';
import { MeetRoom } from '#/calls/room/MeetRoom';
import { useAccount } from '#/core/account';
import { backendNow } from '#/core/backend';
import { PartSwitch } from '#/core/Choice';
import { Confirm } from '#/core/Confirm';
import { plainError } from '#/core/errors';
import { Failure } from '#/core/Failure';
import { plural } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Button, Card, H, Input, useUi } from '#/core/kit';
import { type ScreenProps, useArrival } from '#/core/navigation';
import { Answer, Page } from '#/core/Page';
import { hasBackend } from '#/core/settings';
import { themed, useTheme } from '#/core/theme';
import { askMedia } from '#/platform/roomDevice';

// In one script with this screen: what two scripts share would load at every start of the app.
export { GuestPage } from '#/calls/GuestPage';

const MODES = [
  { key: 'now', label: 'Start now', icon: 'videocam' },
  { key: 'later', label: 'Schedule', icon: 'calendar' },
] as const;

interface Entered {
  session: MeetingSession;
  mic: boolean;
  cam: boolean;
}

export function MeetScreen({ goTo, target }: ScreenProps<'meet'>) {
  const ui = useUi();
  const { colors } = useTheme();
  const [account, known] = useAccount();
  if (hasBackend && !known) {
    return (
      <Page>
        <ActivityIndicator color={colors.accent} aria-label="Loading" />
      </Page>
    );
  }
  if (account)
    return <Meetings me={account.user.id} leader={account.profile?.is_admin ?? false} target={target} />;
  return (
    <Page>
      <Hero />
      <Card>
        <Text style={ui.strong}>
          {hasBackend ? 'Sign in to join meetings' : 'Meetings run in the phone app'}
        </Text>
        <Text style={ui.body}>
          {hasBackend
            ? 'Meetings are for members of the church family. Sign in or create an account first.'
            : 'Meetings are not connected yet. The church needs to finish the meeting setup.'}
        </Text>
        {hasBackend && <Button title="Sign in" onPress={() => goTo('more', { section: 'member' })} />}
      </Card>
    </Page>
  );
}

/** Counts minutes on the cards. */
function useClock(): number {
  const [now, setNow] = useState(backendNow);
  useEffect(() => {
    const timer = setInterval(() => setNow(backendNow()), 30_000);
    return () => clearInterval(timer);
  }, []);
  return now;
}

interface Props extends Pick<ScreenProps<'meet'>, 'target'> {
  me: string;
  leader: boolean;
}

function Meetings({ me, leader, target }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const now = useClock();
  const { data: lists, error: unread, loading } = useMeetings(true);
  const [mode, setMode] = useState<'now' | 'later'>('now');
  const [name, setName] = useState('');
  const [wants, setWants] = useState({ mic: true, cam: true });
  const [busy, setBusy] = useState<string | null>(null);
  const [failed, setFailed] = useState<{ key: string; text: string } | null>(null);
  const [notice, setNotice] = useState('');
  const [room, setRoom] = useState<Entered | null>(null);
  const [invites, setInvites] = useState<Meeting | null>(null);
  const [cancels, setCancels] = useState<Meeting | null>(null);

  const run = async (key: string, work: () => Promise<unknown>) => {
    setFailed(null);
    setNotice('');
    setBusy(key);
    try {
      await work();
    } catch (error) {
      setFailed({ key, text: plainError(error) });
    } finally {
      setBusy(null);
    }
  };
  const enter = (key: string, open: () => Promise<MeetingSession>) =>
    run(key, async () => {
      const allowed = await askMedia();
      if (!allowed.mic) {
        setNotice(
          'The microphone is not allowed, so you will join muted. You can allow it in your phone settings.',
        );
      }
      const session = await open();
      setRoom({ session, mic: wants.mic && allowed.mic, cam: wants.cam && allowed.cam });
      setName('');
    });
  const join = ({ id }: Meeting) => enter(id, () => joinMeeting(id));
  const schedule = (request: ScheduleRequest) =>
    run('schedule', async () => {
      const { meeting } = await scheduleMeeting(request);
      setMode('now');
      const told = meeting.invite_all ? 'Everyone' : 'The people you chose';
      setNotice(`Scheduled for ${whenText(meeting.scheduled_for!)}. ${told} got a notification.`);
      shareInvite(meeting);
    });
  const cancel = ({ id }: Meeting) =>
    run('cancel', async () => {
      await cancelMeeting(id);
      setNotice('The meeting was cancelled.');
    });

  useArrival(
    target,
    ({ join: id }) => {
      const live = lists?.live.find((one) => one.id === id);
      const planned = lists?.upcoming.find((one) => one.id === id);
      if (live) join(live);
      else if (planned) {
        setNotice(
          `“${planned.title}” hasn’t started yet. You’ll get a notification when it does, or join it from the list below.`,
        );
      } else if (id) setNotice('That meeting has ended or was cancelled.');
    },
    lists !== null && !loading && room === null,
  );

  const why = (key: string) => (failed?.key === key ? <Failure text={failed.text} /> : null);
  const cardOf = (meeting: Meeting) => ({
    meeting,
    now,
    isHost: meeting.host_id === me,
    busy: busy === meeting.id,
    disabled: busy !== null,
    onJoin: () => join(meeting),
    onShare: () => shareInvite(meeting),
    onInvite: () => setInvites(meeting),
    children: why(meeting.id),
  });
  const waits = loading && !lists ? <ActivityIndicator color={colors.accent} aria-label="Loading" /> : null;

  return (
    <>
      <Page>
        <Hero />
        <Wishes wants={wants} onChange={setWants} />
        <PartSwitch items={MODES} value={mode} onPick={setMode} />
        <Card>
          {mode === 'now' ? (
            <>
              <Text style={ui.body}>
                You will be the host. Everyone gets a notification, and you can share a link for people
                outside the app.
              </Text>
              <Input
                aria-label="Meeting name"
                placeholder="Meeting name, for example: Friday prayer"
                maxLength={80}
                value={name}
                onChangeText={setName}
              />
              <BusyButton
                title="Start meeting"
                busyTitle="Starting…"
                icon="videocam"
                busy={busy === 'start'}
                disabled={busy !== null}
                onPress={() => enter('start', () => startMeeting(name.trim()))}
              />
            </>
          ) : (
            <ScheduleForm busy={busy === 'schedule'} onSubmit={schedule} />
          )}
          {why('start') ?? why('schedule') ?? why('cancel')}
        </Card>
        {notice ? (
          <Answer key={notice}>
            <Heard role="status" style={styles.notice}>
              {notice}
            </Heard>
          </Answer>
        ) : null}

        <View style={styles.heading}>
          <View style={styles.dot} />
          <H>Happening now</H>
        </View>
        {waits}
        {!lists && unread && <Failure text={unread} />}
        {lists?.live.length === 0 && (
          <Text style={ui.mute}>No meetings right now. Start one, or check the upcoming meetings below.</Text>
        )}
        {lists?.live.map((meeting) => (
          <LiveCard key={meeting.id} {...cardOf(meeting)} />
        ))}

        <H>Upcoming</H>
        {waits}
        {lists?.upcoming.length === 0 && (
          <Text style={ui.mute}>
            Nothing scheduled yet. Tap Schedule above to plan a meeting and invite people.
          </Text>
        )}
        {lists?.upcoming.map((meeting) => (
          <PlannedCard
            key={meeting.id}
            {...cardOf(meeting)}
            leads={leader || meeting.host_id === me}
            onStart={() => enter(meeting.id, () => startScheduled(meeting.id))}
            onCancel={() => setCancels(meeting)}
          />
        ))}
      </Page>

      {invites && (
        <InviteSheet
          meeting={invites}
          onClose={() => setInvites(null)}
          onDone={(people) => {
            setFailed(null);
            setNotice(`Invitation sent to ${plural(people, 'member')}.`);
          }}
        />
      )}
      <Confirm
        ask={
          cancels && {
            title: `Cancel "${cancels.title}"?`,
            text: 'Everyone invited will be told it will not take place.',
            no: 'Keep it',
            yes: 'Cancel meeting',
            danger: true,
            fn: () => cancel(cancels),
          }
        }
        onClose={() => setCancels(null)}
      />
      {room && (
        <MeetRoom
          session={room.session}
          startMic={room.mic}
          startCam={room.cam}
          onLeave={(text) => {
            // The answer to "end for everyone" may come when the host is in another room already.
            setRoom((now) => (now === room ? null : now));
            if (text) setNotice(text);
          }}
        />
      )}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  notice: { color: colors.success, fontSize: 14, lineHeight: 20, fontWeight: '700' },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 10, height: 10, marginTop: 12, borderRadius: 5, backgroundColor: '#22B862' },
}));
