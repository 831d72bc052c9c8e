import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Backdrop } from '#/calls/Backdrop';
import { Connecting } from '#/calls/Connecting';
import type { CallSession, CallState } from '#/calls/call';
import { callStyles } from '#/calls/callStyles';
import { callFailed, endCall, markAnswered } from '#/calls/calls';
import { writeTo } from '#/calls/data';
import { EDGE, RED } from '#/calls/look';
import { MessageBox } from '#/calls/MessageBox';
import { Portrait } from '#/calls/Portrait';
import { PrivateLabel } from '#/calls/PrivateLabel';
import { Round } from '#/calls/Round';
import { notStarted, type Stay, useMissing, useRoom, useRoomState } from '#/calls/useRoom';
import { quietly, useFailing, useGone } from '#/core/async';
import { useBusy } from '#/core/busy';
import { firstName, giveBack, mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { Toast, useToast } from '#/core/toast';
import { useTyped } from '#/core/typed';
import { VerifiedName } from '#/core/Verified';
import { useKeepAwake } from '#/platform/awake';
import { Spoken } from '#/platform/errors';
import type { RoomClient } from '#/platform/room';
import { canRoute, RoomVideo, routeSound } from '#/platform/roomDevice';
import { privateKey } from '#/social/talk/room';

const PATIENCE = 45_000;
const ENDED = 'Call ended';
const SHADE = ['rgba(11,4,16,0.75)', 'rgba(11,4,16,0)'] as const;

/** Joins the call's room, and ends the call when that fails or breaks off. */
export function CallRoom({ state, session }: { state: CallState; session: CallSession }) {
  useBusy('call');
  useKeepAwake(true, 'call');
  const { video } = state;
  const { room, missing } = useRoom({
    session,
    sound: video ? 'video' : 'voice',
    mic: true,
    cam: video,
    lines: 540,
    onEnd(reason, detail) {
      if (reason === 'other') callFailed(`disconnected ${detail}`, ENDED);
      else endCall(ENDED);
    },
    onError: (detail) =>
      callFailed(`connect ${detail}`, 'The call could not connect. Check your internet and try again.'),
  });
  return room ? <InCall state={state} room={room} missing={missing} /> : <Connecting state={state} />;
}

/** The text under the partner's name. */
function callStatus({ outgoing, ringing, video }: CallState, seconds: number | null): string {
  if (seconds !== null) return mmss(seconds);
  if (!outgoing) return 'Connecting…';
  if (ringing) return 'Ringing…';
  return video ? 'Video calling…' : 'Calling…';
}

/** Seconds since the other member came in; null before that. Ends the call when they leave or never come. */
function useOther(state: CallState, present: boolean, connected: boolean): number | null {
  const since = useRef<number | null>(null);
  const [seconds, setSeconds] = useState<number | null>(null);
  useEffect(() => {
    if (present && since.current === null) {
      since.current = Date.now();
      setSeconds(0);
      markAnswered();
    } else if (!present && connected && since.current !== null) endCall(ENDED);
  }, [present, connected]);
  useEffect(() => {
    const clock = setInterval(() => {
      if (since.current !== null) setSeconds(Math.floor((Date.now() - since.current) / 1000));
    }, 1000);
    const patience = setTimeout(() => {
      if (state.outgoing && since.current === null) endCall('No answer');
    }, PATIENCE);
    return () => {
      clearInterval(clock);
      clearTimeout(patience);
    };
  }, []);
  return seconds;
}

/** Words to the other member. What was not sent when the call ends waits in the field of their conversation. */
function useWords(partner: string) {
  const [words, setWords] = useState('');
  // As at the start: whoever signs in during the call is somebody else.
  const leave = useRef(useTyped(privateKey(partner), true)[1]).current;
  const newest = useRef(words);
  newest.current = words.trim();
  const gone = useGone();
  useEffect(
    () => () => {
      if (newest.current) leave(giveBack(newest.current));
    },
    [],
  );
  const takeBack = (text: string) => (gone.current ? leave(giveBack(text)) : setWords(giveBack(text, ' ')));
  return { words, setWords, takeBack };
}

function InCall({ state, room, missing }: { state: CallState; room: RoomClient } & Pick<Stay, 'missing'>) {
  const { partner, video } = state;
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  const { phase, people } = useRoomState(room);
  const me = people.find((one) => one.isLocal);
  const other = people.find((one) => !one.isLocal);
  const seconds = useOther(state, other !== undefined, phase === 'connected');
  const [toast, say] = useToast(2600);
  useMissing(missing, say);
  const [isLoud, setLoud] = useState(video);
  const [isFront, setFront] = useState(true);
  const [writes, setWrites] = useState(false);
  const { words, setWords, takeBack } = useWords(partner.id);
  const fail = useFailing(say);
  const name = firstName(partner.name, 'Member');
  const main = other?.screen ?? other?.camera;
  const status = phase === 'reconnecting' ? 'Reconnecting…' : callStatus(state, seconds);

  const route = () => {
    setLoud(!isLoud);
    quietly(() => routeSound(isLoud ? 'earpiece' : 'speaker'));
  };
  const turn = (source: 'mic' | 'cam', on: boolean) =>
    void room.turn(source, on).catch(() => say(notStarted(source)));
  const flip = () =>
    quietly(async () => {
      if (await room.face(isFront ? 'environment' : 'user')) setFront(!isFront);
    });
  const share = () => {
    const on = !me?.screen;
    room.turn('screen', on).then(
      () => say(on ? 'Sharing your screen' : 'Stopped sharing your screen'),
      () => say('Screen sharing could not start on this phone.'),
    );
  };
  const send = async () => {
    const text = words.trim();
    if (!text) return;
    setWords('');
    try {
      await writeTo(partner.id, text);
      say('Message sent');
      setWrites(false);
    } catch {
      takeBack(text);
      fail(new Spoken('The message could not be sent.'));
    }
  };

  return (
    <Backdrop>
      {main && (
        <>
          <RoomVideo picture={main} fit={other?.screen ? 'contain' : 'cover'} style={callStyles.fill} />
          <LinearGradient colors={SHADE} style={[styles.shade, { top: 0 }]} />
          <LinearGradient colors={SHADE} start={[0, 1]} end={[0, 0]} style={[styles.shade, { bottom: 0 }]} />
        </>
      )}
      <View style={[styles.top, { paddingTop: top + 8 }]}>
        <View style={styles.side}>
          {canRoute && (
            <Press
              aria-label={isLoud ? 'Speaker on' : 'Speaker off'}
              onPress={route}
              style={[styles.small, isLoud && styles.white]}
            >
              <Icon name={isLoud ? 'volume-high' : 'volume-medium'} color={isLoud ? '#1B0320' : '#FFFFFF'} />
            </Press>
          )}
        </View>
        <View style={styles.titles}>
          <PrivateLabel />
        </View>
        <View style={styles.side}>
          {me?.cam && (
            <Press aria-label="Flip camera" onPress={flip} style={styles.small}>
              <Icon name="camera-reverse" color="#FFFFFF" />
            </Press>
          )}
        </View>
      </View>
      {main && (
        <View style={styles.over}>
          <VerifiedName
            name={partner.name || 'Member'}
            verified={partner.is_verified}
            style={styles.name}
            numberOfLines={1}
          />
          <Text style={styles.status}>{status}</Text>
        </View>
      )}
      {me?.screen && (
        <View style={styles.sharing}>
          <View style={styles.dot} />
          <Text style={styles.sharingText}>You’re sharing your screen</Text>
        </View>
      )}
      <View style={styles.centre}>
        {!main && me?.camera && <View style={styles.below} />}
        {!main && (
          <Portrait partner={partner} pulse={seconds === null}>
            <Text style={callStyles.line}>{status}</Text>
            {video && seconds !== null && <Text style={callStyles.line}>{name}’s camera is off</Text>}
          </Portrait>
        )}
      </View>
      {me?.camera && (
        <RoomVideo
          picture={me.camera}
          fit="cover"
          mirror={isFront}
          above
          style={[styles.own, { top: top + 110 }]}
        />
      )}
      {writes && (
        <MessageBox
          name={name}
          draft={words}
          onDraft={setWords}
          onSend={send}
          onClose={() => setWrites(false)}
          bottom={keyboard ? keyboard + 12 : bottom + 136}
        />
      )}
      <View style={[styles.dock, { paddingBottom: bottom + 30 }]}>
        <Round
          icon={me?.mic ? 'mic' : 'mic-off'}
          label={me?.mic ? 'Mute' : 'Unmute'}
          tone={me?.mic ? 'glass' : 'on'}
          onPress={() => turn('mic', !me?.mic)}
        />
        <Round
          icon={me?.cam ? 'videocam' : 'videocam-off'}
          label="Camera"
          tone={me?.cam ? 'on' : 'glass'}
          onPress={() => turn('cam', !me?.cam)}
        />
        <Round
          icon={me?.screen ? 'stop-circle' : 'phone-portrait-outline'}
          label={me?.screen ? 'Stop share' : 'Share screen'}
          tone={me?.screen ? 'on' : 'glass'}
          onPress={share}
        />
        <Round icon="chatbubble-ellipses" label="Message" onPress={() => setWrites(true)} />
        <Round icon="call" label="End" tone="red" onPress={() => endCall()} />
      </View>
      <Toast text={toast} bottom={keyboard ? keyboard + 146 : bottom + (writes ? 270 : 140)} />
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  shade: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: 220,
    pointerEvents: 'none',
  },
  top: { flexDirection: 'row', alignItems: 'flex-start', paddingHorizontal: 10 },
  side: { width: 46 },
  small: {
    width: 46,
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 23,
    backgroundColor: 'rgba(255,255,255,0.16)',
  },
  white: { backgroundColor: '#FFFFFF' },
  titles: { flex: 1, paddingTop: 8 },
  over: { alignItems: 'flex-start', marginTop: 6, paddingHorizontal: 18 },
  name: { color: '#FFFFFF', fontSize: 18, lineHeight: 24, fontWeight: '800' },
  status: { color: '#FFFFFF', fontSize: 14, lineHeight: 19 },
  sharing: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    alignItems: 'center',
    gap: 7,
    marginTop: 10,
    marginLeft: 16,
    paddingHorizontal: 14,
    paddingVertical: 7,
    borderRadius: 999,
    backgroundColor: RED,
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#FFFFFF' },
  sharingText: { color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '700' },
  centre: { flex: 1, justifyContent: 'center' },
  // Keeps the partner's picture below the own one, where the phone is high enough.
  below: { height: 140, flexShrink: 1 },
  own: {
    position: 'absolute',
    right: 16,
    width: 108,
    height: 160,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: EDGE,
    overflow: 'hidden',
  } as ViewStyle,
  dock: {
    flexDirection: 'row',
    alignSelf: 'center',
    justifyContent: 'space-evenly',
    width: '100%',
    maxWidth: 460,
  },
});
