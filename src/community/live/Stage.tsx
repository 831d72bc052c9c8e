import { LinearGradient } from 'expo-linear-gradient';
import { useRef, useState } from 'react';
import {
  ActivityIndicator,
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  useWindowDimensions,
  View,
} from 'react-native';
import { useOwnMedia } from '#/calls/room/useOwnMedia';
import { type Stay, useBeginning, useMissing, useRoomState } from '#/calls/useRoom';
import { useJoined, usePictures } from '#/community/live/company';
import { EndCard } from '#/community/live/EndCard';
import { Floater } from '#/community/live/Hearts';
import { HEART, type LiveRoomSession, linesOf, PRAYER } from '#/community/live/live';
import { Round } from '#/community/live/Round';
import { TALK_SHARE, Talk } from '#/community/live/Talk';
import { Top } from '#/community/live/Top';
import { useHearts } from '#/community/live/useHearts';
import { Viewers } from '#/community/live/Viewers';
import { Avatar } from '#/core/Avatar';
import { giveBack } from '#/core/format';
import { Press } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { GOLD } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { useTyped } from '#/core/typed';
import type { RoomClient } from '#/platform/room';
import { RoomVideo } from '#/platform/roomDevice';
import { shareText } from '#/platform/share';

export interface LiveRoomProps {
  session: LiveRoomSession;
  /** With what there is to say about it. */
  onLeave(text: string | null): void;
}

const SHADES = ['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)'] as const;
const DARKER = ['rgba(0,0,0,0)', 'rgba(0,0,0,0.65)'] as const;
const DOUBLE = 300;
/** Less than this has no room for the host's picture between their name and the chat. */
const ROOMY = 500;

const Sign = ({ text, label, onPress }: { text: string; label: string; onPress(): void }) => (
  <Press aria-label={label} onPress={onPress} style={styles.sign} held={styles.held}>
    <Text allowFontScaling={false} style={styles.emoji}>
      {text}
    </Text>
  </Press>
);

/** All that stands in the room of a live. */
export function Stage({
  room,
  missing,
  session,
  onLeave,
}: LiveRoomProps & Pick<Stay, 'missing'> & { room: RoomClient }) {
  const { meeting, role } = session;
  const isHost = role === 'host';
  const host = meeting.host_id ?? '';
  const hostName = meeting.host_name ?? 'Host';
  const { width, height } = useWindowDimensions();
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  const free = height - keyboard;
  const { phase, people, chat } = useRoomState(room);
  const connected = phase === 'connected';
  useBeginning(meeting, connected);
  const joined = useJoined(people, connected);
  const pictureOf = usePictures(people);
  const hearts = useHearts(room, width);
  const [notice, notify] = useToast(2600);
  useMissing(missing, notify);
  const [panel, setPanel] = useState<'viewers' | 'end' | null>(null);
  const [text, setText] = useTyped(`live ${meeting.id}`);
  const lastTap = useRef(0);

  const me = people.find(({ isLocal }) => isLocal);
  const own = useOwnMedia(room, me);
  const hasStarted = useRef(false);
  hasStarted.current ||= own.cam || missing !== null;
  const waitsFor = hasStarted.current ? 'Your camera is off' : 'Starting your camera…';
  const viewers = people.filter(({ identity }) => identity !== host);
  const watching = Math.max(0, people.length - 1);
  const picture = (people.find(({ identity }) => identity === host) ?? people.find(({ camera }) => camera))
    ?.camera;
  // Who came by a notice knows the host's picture from the room only.
  const faceOf = (identity: string) => (identity === host && meeting.host_avatar) || pictureOf(identity);

  const leave = () => {
    room.leave();
    onLeave(null);
  };
  const say = () => {
    const words = text.trim();
    if (!words) return;
    setText('');
    room.say(words).catch(() => {
      setText(giveBack(words, ' '));
      notify('Your message was not sent.');
    });
  };
  const tap = () => {
    const time = Date.now();
    if (time - lastTap.current < DOUBLE) hearts.send();
    lastTap.current = time;
  };

  return (
    <View style={styles.fill}>
      {/* It stays behind the video: on a slow network the first picture takes its time. */}
      <View aria-hidden={!!picture} style={[styles.middle, { top, height: 0.75 * free - top }]}>
        {connected ? (
          <>
            {free >= ROOMY && <Avatar uri={faceOf(host)} name={hostName} size={110} />}
            <Text style={styles.wait}>
              {picture ? 'Connecting…' : isHost ? waitsFor : `${hostName} will be right back`}
            </Text>
          </>
        ) : (
          <>
            <ActivityIndicator size="large" color={GOLD} />
            <Text style={styles.wait}>Connecting…</Text>
          </>
        )}
      </View>
      {picture && (
        <RoomVideo
          picture={picture}
          fit="cover"
          mirror={isHost && own.front}
          style={StyleSheet.absoluteFill}
        />
      )}
      <Pressable accessible={false} tabIndex={-1} onPress={tap} style={styles.taps} />
      <LinearGradient colors={SHADES} style={[styles.shade, { top: 0, height: 170 }]} />
      <LinearGradient colors={DARKER} style={[styles.shade, { bottom: 0, height: 360 }]} />

      <Top
        session={session}
        hearts={hearts.count}
        viewers={viewers}
        watching={watching}
        pictureOf={faceOf}
        onViewers={() => setPanel('viewers')}
        onClose={() => (isHost ? setPanel('end') : leave())}
      />

      {hearts.hearts.map((heart) => (
        <Floater key={heart.id} heart={heart} onDone={hearts.land} />
      ))}

      <View style={[styles.foot, { bottom: keyboard ? keyboard + 10 : bottom + 12 }]}>
        <Talk lines={linesOf(chat, joined)} host={host} pictureOf={faceOf} />
        <View style={styles.row}>
          <TextInput
            aria-label="Type…"
            placeholder="Type…"
            placeholderTextColor="rgba(255,255,255,0.7)"
            maxLength={200}
            value={text}
            onChangeText={setText}
            returnKeyType="send"
            blurOnSubmit={false}
            onSubmitEditing={say}
            style={styles.field}
          />
          {isHost ? (
            <>
              <Round icon="people" label="Who is watching" onPress={() => setPanel('viewers')} />
              <Round icon="camera-reverse" label="Switch camera" onPress={own.flip} />
              <Round
                icon={own.mic ? 'mic' : 'mic-off'}
                label={own.mic ? 'Mute' : 'Unmute'}
                off={!own.mic}
                onPress={own.toggleMic}
              />
              <Round
                icon={own.cam ? 'videocam' : 'videocam-off'}
                label={own.cam ? 'Stop video' : 'Start video'}
                off={!own.cam}
                onPress={own.toggleCam}
              />
            </>
          ) : (
            <>
              <Round icon="people" label="Who is watching" onPress={() => setPanel('viewers')} />
              <Sign text={PRAYER} label="Send praying hands" onPress={() => hearts.send(PRAYER)} />
              <Sign text={HEART} label="Send a heart" onPress={() => hearts.send()} />
              <Round
                icon="share-social"
                label="Share"
                onPress={() =>
                  shareText(
                    `${hostName} is LIVE on Didaru Zodevod in the Halvo Orvane app. Open the app to watch!`,
                  )
                }
              />
            </>
          )}
        </View>
      </View>
      <Toast text={notice} bottom={keyboard + 140} />
      {/* It may stand there for long, so it leaves the chat free. */}
      <Toast
        text={picture && !connected ? 'Connecting…' : ''}
        bottom={keyboard + bottom + TALK_SHARE * free + 72}
      />

      {panel === 'viewers' && <Viewers viewers={viewers} count={watching} onClose={() => setPanel(null)} />}
      {panel === 'end' && (
        <EndCard id={meeting.id} watching={watching} onClose={() => setPanel(null)} onEnded={leave} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, overflow: 'hidden', backgroundColor: '#000000' },
  // Clear of what is said at the foot.
  middle: {
    position: 'absolute',
    left: 0,
    right: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
  },
  wait: {
    paddingHorizontal: 24,
    color: '#FFFFFF',
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    textAlign: 'center',
  },
  taps: { ...StyleSheet.absoluteFill, userSelect: 'none' },
  shade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'box-none' },
  foot: { position: 'absolute', left: 12, right: 12, gap: 8, pointerEvents: 'box-none' },
  field: {
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(0,0,0,0.45)',
    color: '#FFFFFF',
    fontSize: 15,
  },
  held: { opacity: 0.7 },
  sign: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 27, lineHeight: 35 },
});
