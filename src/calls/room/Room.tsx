import { useEffect, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { GLASS, GREEN, RED } from '#/calls/look';
import { hostAction, shareInvite } from '#/calls/meetingData';
import type { MeetingSession } from '#/calls/meetings';
import { ChatSheet } from '#/calls/room/ChatSheet';
import { DockBtn } from '#/calls/room/DockBtn';
import { PeopleSheet } from '#/calls/room/PeopleSheet';
import { Stage } from '#/calls/room/Stage';
import { ROOM_REACTIONS } from '#/calls/room/signs';
import { useOwnMedia } from '#/calls/room/useOwnMedia';
import { useSigns } from '#/calls/room/useSigns';
import { type Stay, useBeginning, useMissing, useRoomState } from '#/calls/useRoom';
import { useAction } from '#/core/async';
import { backendNow } from '#/core/backend';
import { Failure } from '#/core/Failure';
import { clockText } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { Layer } from '#/core/Layer';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { BottomSheet } from '#/core/sheets';
import { GOLD } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import type { RoomClient } from '#/platform/room';

interface Props extends Pick<Stay, 'missing'> {
  room: RoomClient;
  session: MeetingSession;
  onLeave(text: string | null): void;
}

type Panel = 'react' | 'chat' | 'people' | 'leave';
const STATUS: Record<string, string> = { host: 'You are the host', leader: 'Leader' };

/** Seconds since the meeting began. */
function useSeconds(startedAt: string | null): number {
  const [opened] = useState(backendNow);
  const [now, setNow] = useState(opened);
  useEffect(() => {
    const timer = setInterval(() => setNow(backendNow()), 1000);
    return () => clearInterval(timer);
  }, []);
  return Math.floor((now - (startedAt ? Date.parse(startedAt) : opened)) / 1000);
}

/** A meeting that the member is in. */
export function Room({ room, missing, session, onLeave }: Props) {
  const { role, meeting } = session;
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  const { width } = useWindowDimensions();
  const { phase, people, chat } = useRoomState(room);
  const me = people.find((one) => one.isLocal);
  const seconds = useSeconds(meeting.started_at);
  const [notice, notify] = useToast(3500);
  const [view, setView] = useState<'speaker' | 'gallery'>('speaker');
  const [pinned, setPinned] = useState<string | null>(null);
  const [panel, setPanel] = useState<Panel | null>(null);
  useMissing(missing, notify);
  const own = useOwnMedia(room, me, notify);
  const signs = useSigns(room, people, width);
  const connecting = phase !== 'connected';
  useBeginning(meeting, !connecting);
  const isHost = role === 'host';

  const leave = (text: string | null = null) => {
    room.leave();
    onLeave(text);
  };
  const pin = (identity: string | null) => {
    setPinned(identity);
    setView('speaker');
  };
  const toggle = (which: Panel) => setPanel(panel === which ? null : which);
  const close = () => setPanel(null);
  const toast = <Toast text={notice} bottom={Math.max(bottom, keyboard) + 100} />;

  return (
    <View style={[styles.room, { paddingTop: top }]}>
      <View style={styles.top}>
        <View style={styles.names}>
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {meeting.title}
          </Text>
          <View style={styles.status}>
            <View style={[styles.dot, { backgroundColor: connecting ? GOLD : GREEN }]} />
            <Text style={[styles.small, styles.whole]}>
              {connecting ? 'Connecting…' : clockText(seconds)} ·
            </Text>
            <Icon name="people" size={13} color="rgba(255,255,255,0.8)" />
            <Text aria-label={`${people.length} people`} style={styles.small}>
              {people.length}
            </Text>
            {STATUS[role] && (
              <Text numberOfLines={1} style={[styles.small, styles.role]}>
                {width < 400 ? '' : '· '}
                {STATUS[role]}
              </Text>
            )}
          </View>
        </View>
        <TopButton
          icon="share-social"
          label="Share the meeting link"
          onPress={() =>
            shareInvite({ ...meeting, started_at: meeting.started_at ?? new Date().toISOString() })
          }
        />
        <TopButton icon="camera-reverse" label="Switch camera" onPress={own.flip} />
        {view === 'speaker' ? (
          <TopButton icon="grid" label="Show everyone in a grid" onPress={() => setView('gallery')} />
        ) : (
          <TopButton icon="person" label="Show the speaker large" onPress={() => setView('speaker')} />
        )}
      </View>

      <Stage
        people={people}
        view={view}
        pinned={pinned}
        hands={signs.hands}
        front={own.front}
        connecting={connecting}
        flying={signs.flying}
        onPin={pin}
        onLand={signs.land}
      />

      {panel === 'react' && (
        <View style={[styles.reactions, { bottom: bottom + 92 }]}>
          {ROOM_REACTIONS.map((text) => (
            <Press
              key={text}
              aria-label={`React ${text}`}
              onPress={() => {
                signs.react(text);
                close();
              }}
              style={styles.reaction}
            >
              <Text allowFontScaling={false} style={text.length > 2 ? styles.amen : styles.emoji}>
                {text}
              </Text>
            </Press>
          ))}
        </View>
      )}
      <View style={[styles.dock, { paddingBottom: bottom + 12 }]}>
        <DockBtn
          icon={own.mic ? 'mic' : 'mic-off'}
          label={own.mic ? 'Mute' : 'Unmute'}
          off={!own.mic}
          onPress={own.toggleMic}
        />
        <DockBtn
          icon={own.cam ? 'videocam' : 'videocam-off'}
          label={own.cam ? 'Stop video' : 'Start video'}
          off={!own.cam}
          onPress={own.toggleCam}
        />
        <DockBtn
          icon="hand-left"
          label={signs.isUp ? 'Lower' : 'Raise'}
          on={signs.isUp}
          onPress={signs.toggleHand}
        />
        <DockBtn icon="happy" label="React" onPress={() => toggle('react')} />
        <DockBtn icon="chatbubble-ellipses" label="Chat" onPress={() => setPanel('chat')} />
        <DockBtn icon="people" label="People" badge={signs.raised} onPress={() => setPanel('people')} />
        <Press
          aria-label="Leave meeting"
          onPress={() => (isHost ? setPanel('leave') : leave())}
          style={styles.leave}
        >
          <Icon name="call" size={21} color="#FFFFFF" style={{ transform: [{ rotate: '135deg' }] }} />
        </Press>
      </View>

      {panel === 'people' && (
        <PeopleSheet
          people={people}
          hands={signs.hands}
          canModerate={isHost || role === 'leader'}
          meetingId={meeting.id}
          onClose={close}
          notify={notify}
        />
      )}
      {panel === 'chat' && (
        <ChatSheet meeting={meeting.id} lines={chat} say={room.say} onClose={close} notify={notify} />
      )}
      {panel === 'leave' && <LeaveSheet meeting={meeting.id} onClose={close} onLeave={leave} />}
      {/* Made after each sheet, it lies above it. */}
      {panel ? (
        <Layer key={panel} beside>
          {toast}
        </Layer>
      ) : (
        toast
      )}
    </View>
  );
}

interface LeaveProps {
  meeting: string;
  onClose(): void;
  onLeave(text?: string): void;
}

/** A host who goes can leave the others to it. */
function LeaveSheet({ meeting, onClose, onLeave }: LeaveProps) {
  const ui = useUi();
  const end = useAction(async () => {
    await hostAction(meeting, 'end');
    onLeave('You ended the meeting for everyone.');
  });
  return (
    <BottomSheet title="Leave the meeting?" onClose={onClose}>
      <Button
        title="End meeting for everyone"
        turns={end.busy}
        onPress={end.go}
        style={{ alignSelf: 'stretch', backgroundColor: RED }}
      />
      <Button
        outline
        title="Leave, keep the meeting going"
        onPress={() => onLeave()}
        style={{ alignSelf: 'stretch' }}
      />
      <Failure text={end.error} />
      <Text style={ui.mute}>If you leave, you can join again from Meetings while it is still open.</Text>
    </BottomSheet>
  );
}

function TopButton({ icon, label, onPress }: { icon: IconName; label: string; onPress(): void }) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.circle}>
      <Icon name={icon} size={19} color="#FFFFFF" />
    </Press>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 14, paddingVertical: 10 },
  names: { flex: 1, minWidth: 0 },
  title: { color: '#FFFFFF', fontSize: 17, lineHeight: 23, fontWeight: '800' },
  // On small phones the role stands below.
  status: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 5 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  small: { color: 'rgba(255,255,255,0.8)', fontSize: 12.5, lineHeight: 17, fontWeight: '600' },
  whole: { flexShrink: 0 },
  role: { flexShrink: 1, color: GOLD },
  circle: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: GLASS,
  },
  dock: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'flex-start',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: 560,
    paddingHorizontal: 8,
    paddingTop: 12,
  },
  leave: {
    width: 44,
    height: 44,
    marginHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: RED,
  },
  reactions: {
    position: 'absolute',
    alignSelf: 'center',
    flexDirection: 'row',
    padding: 6,
    borderRadius: 30,
    backgroundColor: '#2A0A33',
    boxShadow: '0px 10px 30px rgba(0,0,0,0.5)',
  },
  reaction: { minWidth: 46, height: 46, alignItems: 'center', justifyContent: 'center', borderRadius: 23 },
  emoji: { fontSize: 26, lineHeight: 34 },
  amen: { paddingHorizontal: 6, color: GOLD, fontSize: 16, lineHeight: 22, fontWeight: '800' },
});
