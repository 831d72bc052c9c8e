import { useContext, useEffect, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { InviteSheet } from '#/calls/meet/InviteSheet';
import { MeetHero } from '#/calls/meet/MeetHero';
import { LiveCard, PlannedCard } from '#/calls/meet/meetingCards';
import { ScheduleForm, usePlan } from '#/calls/meet/ScheduleForm';
import { Wishes } from '#/calls/meet/Wishes';
import {
  cancelMeeting,
  joinMeeting,
  shareInvite,
  startMeeting,
  startScheduled,
  useMeetings,
} from '#/calls/meetingData';
import { type Meeting, type MeetingSession, whenText } from '#/calls/meetings';
import { MeetRoom } from '#/calls/room/MeetRoom';
import { useAccount } from '#/core/account';
import { useAction, useOutcome } from '#/core/async';
import { backendNow } from '#/core/backend';
import { PartSwitch } from '#/core/Choice';
import { Confirm } from '#/core/Confirm';
import { useNow } from '#/core/clock';
import { Failure } from '#/core/Failure';
import { plural } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Button, Card, H, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { MoveContext, type ScreenProps, useArrival, useClosing } from '#/core/navigation';
import { Answer, Page } from '#/core/Page';
import { hasBackend } from '#/core/settings';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { askMedia } from '#/platform/roomDevice';

// In one script with this screen: what two scripts share would load at every start of the app.
export { GuestPage } from '#/calls/GuestPage';

const MODES = [
  { key: 'now', label: 'Start now', icon: 'videocam' },
  { key: 'later', label: 'Schedule', icon: 'calendar' },
] as const;

interface Entered {
  session: MeetingSession;
  allowed: { mic: boolean; cam: boolean };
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
      <MeetHero />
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

interface Props extends Pick<ScreenProps<'meet'>, 'target'> {
  me: string;
  leader: boolean;
}

function Meetings({ me, leader, target }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  // The cards count minutes.
  useNow();
  const { data: lists, error: unread, loading, reload } = useMeetings(true);
  const [mode, setMode] = useState<'now' | 'later'>('now');
  const [name, setName, sending] = useEntered('meeting name', '');
  const [wants, setWants] = useState({ mic: true, cam: true });
  /** The meeting that the member was last about to enter, or cancel; empty for a new one, "plan" for one to come. */
  const [about, setAbout] = useState('');
  const outcome = useOutcome();
  const [room, setRoom] = useState<Entered | null>(null);
  const [invites, setInvites] = useState<Meeting | null>(null);
  const [cancels, setCancels] = useState<Meeting | null>(null);

  const entering = useAction(async (id: string, open: () => Promise<MeetingSession>) => {
    setAbout(id);
    const allowed = await askMedia();
    if (!allowed.mic) {
      outcome.say(
        'The microphone is not allowed, so you will join muted. You can allow it in your phone settings.',
      );
    }
    setRoom({ session: await open(), allowed });
    setName('');
  }, outcome);
  const join = (id: string) => entering.go(id, () => joinMeeting(id));
  const cancelling = useAction(async ({ id }: Meeting) => {
    setAbout(id);
    await cancelMeeting(id);
    outcome.say('The meeting was cancelled.');
  }, outcome);

  const plan = usePlan(
    outcome,
    useClosing((meeting: Meeting) => {
      setMode('now');
      const told = meeting.invite_all ? 'Everyone' : 'The people you chose';
      outcome.say(`Scheduled for ${whenText(meeting.scheduled_for!)}. ${told} got a notification.`);
      shareInvite(meeting);
    }),
  );

  // On a phone that lay aside the lists are older than the notice that was tapped.
  const [readFor, setReadFor] = useState(target);
  useEffect(() => {
    if (target === readFor) return;
    reload();
    setReadFor(target);
  }, [target]);
  const isRead = target === readFor && !loading && (lists ?? unread) !== null;
  const isLive = (id?: string) => lists?.live.some((one) => one.id === id) ?? false;
  const runs = isLive(target?.join);
  const move = useContext(MoveContext);
  useArrival(
    target,
    ({ join: id }) => {
      // Whoever is in a meeting stays there: entered as soon as they leave it, the other would see and hear them unawares.
      // So it would whoever went elsewhere while the lists were read, and is back.
      if (!id || room || !move?.sent) return;
      const planned = lists?.upcoming.find((one) => one.id === id);
      // The server knows how it stands with one that the list may be too old for.
      if (runs || unread) join(id);
      else if (planned) {
        setAbout(id);
        outcome.say(
          `“${planned.title}” hasn’t started yet. You’ll get a notification when it does, or join it from the list below.`,
        );
      } else outcome.say('That meeting has ended or was cancelled.');
    },
    room !== null || (!entering.busy && (runs || isRead)),
  );

  // Whoever came too early reads so until it has begun.
  const hasBegun = isLive(about);
  useEffect(() => {
    if (hasBegun) outcome.clear();
  }, [hasBegun]);

  const isStarting = entering.busy && !about;
  const busy = entering.busy || cancelling.busy || plan.busy;
  const all = lists ? [...lists.live, ...lists.upcoming] : [];
  /** Why the last try failed, at the card that it was about as long as that is there. */
  const why = (id: string) =>
    outcome.error &&
    id === (all.some((one) => one.id === about) ? about : '') && (
      <Answer key={outcome.error}>
        <Failure text={outcome.error} />
      </Answer>
    );
  const cardOf = (meeting: Meeting) => ({
    meeting,
    now: backendNow(),
    isHost: meeting.host_id === me,
    busy: entering.busy && about === meeting.id,
    disabled: busy,
    onJoin: () => join(meeting.id),
    onShare: () => shareInvite(meeting),
    onInvite: () => setInvites(meeting),
    children: why(meeting.id),
  });
  const waits = loading && !lists ? <ActivityIndicator color={colors.accent} aria-label="Loading" /> : null;

  return (
    <>
      <Page>
        <MeetHero />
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
                maxLength={LENGTHS.meetings.title}
                value={name}
                onChangeText={setName}
              />
              <Button
                title={isStarting ? 'Starting…' : 'Start meeting'}
                icon="videocam"
                busy={isStarting}
                disabled={busy}
                onPress={() => entering.go('', () => sending(() => startMeeting(name.trim())))}
              />
            </>
          ) : (
            <ScheduleForm
              {...plan}
              go={() => {
                setAbout('plan');
                return plan.go();
              }}
            />
          )}
          {why('')}
        </Card>
        {outcome.text && !outcome.error ? (
          <Answer key={outcome.text}>
            <Heard role="status" style={styles.notice}>
              {outcome.text}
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
            onStart={() => entering.go(meeting.id, () => startScheduled(meeting.id))}
            onCancel={() => setCancels(meeting)}
          />
        ))}
      </Page>

      {invites && (
        <InviteSheet
          meeting={invites}
          onClose={() => setInvites(null)}
          onDone={(people) => outcome.say(`Invitation sent to ${plural(people, 'member')}.`)}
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
            fn: () => void cancelling.go(cancels),
          }
        }
        onClose={() => setCancels(null)}
      />
      {room && (
        <MeetRoom
          session={room.session}
          startMic={wants.mic && room.allowed.mic}
          startCam={wants.cam && room.allowed.cam}
          onLeave={(text) => {
            // The answer to "end for everyone" may come when the host is in another room already.
            setRoom((now) => (now === room ? null : now));
            if (text) outcome.say(text);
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
