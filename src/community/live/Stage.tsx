import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import {
  ActivityIndicator,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  useWindowDimensions,
  View,
} from 'react-native';
import { metaOf } from '#/calls/room/people';
import { useRoomState } from '#/calls/useRoom';
import { Floater } from '#/community/live/Hearts';
import { compact, HEART, type Joined, keepNewest, linesOf, PRAYER } from '#/community/live/live';
import { Talk } from '#/community/live/Talk';
import { useHearts } from '#/community/live/useHearts';
import { Avatar } from '#/core/Avatar';
import { quietly, useAction } from '#/core/async';
import { useNow } from '#/core/clock';
import { mmss } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { useInsets, useKeyboardHeight } from '#/core/layout';
import { BottomSheet } from '#/core/sheets';
import { GOLD } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import type { Participant, RoomClient } from '#/platform/room';
import { RoomVideo } from '#/platform/roomDevice';
import { shareText } from '#/platform/share';
import { followInfo, setFollow } from '#/social/people/follows';
import { endLive, type LiveSession } from '#/social/people/lives';

export interface LiveRoomSession extends Omit<LiveSession, 'meeting'> {
  /** `host_avatar`: address of the host's picture. */
  meeting: LiveSession['meeting'] & { host_avatar: string | null };
}

export interface LiveRoomProps {
  session: LiveRoomSession;
  /** With what there is to say about it. */
  onLeave(text: string | null): void;
}

const SHADES = ['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)'] as const;
const DARKER = ['rgba(0,0,0,0)', 'rgba(0,0,0,0.65)'] as const;
const DOUBLE = 300;
const NOTICES = 21;

/** Whoever came in after this phone. */
function useJoined(people: Participant[], connected: boolean): Joined[] {
  const [joined, setJoined] = useState<Joined[]>([]);
  const known = useRef<Set<string> | null>(null);
  useEffect(() => {
    if (!connected || !people.some(({ isLocal }) => isLocal)) return;
    const before = known.current;
    known.current = new Set(people.map(({ identity }) => identity));
    if (!before) return;
    const fresh = people
      .filter(({ identity }) => !before.has(identity))
      .map(({ name }) => ({ id: `joined ${Math.random()}`, name: name || 'Someone', at: Date.now() }));
    if (fresh.length) setJoined((all) => keepNewest([...all, ...fresh], NOTICES));
  }, [people, connected]);
  return joined;
}

/** Pictures of those who wrote stay when they have left. */
function usePictures(people: Participant[]) {
  const known = useRef(new Map<string, string | null>()).current;
  for (const { identity, metadata } of people) known.set(identity, metaOf(metadata).avatar);
  return (identity: string) => known.get(identity) ?? null;
}

function useFollow(host: string | null, watching: boolean) {
  const [follows, setFollows] = useState<boolean | null>(null);
  useEffect(() => {
    if (watching && host)
      followInfo(host).then(
        ({ iFollow }) => setFollows(iFollow),
        () => {},
      );
  }, [host, watching]);
  return {
    offered: follows === false,
    follow() {
      setFollows(true);
      if (host) quietly(() => setFollow(host, true));
    },
  };
}

interface RoundProps {
  icon: IconName;
  label: string;
  onPress(): void;
  off?: boolean;
}

const Round = ({ icon, label, onPress, off }: RoundProps) => (
  <Press aria-label={label} onPress={onPress} style={[styles.round, off && styles.off]} held={styles.held}>
    <Icon name={icon} size={21} color="#FFFFFF" />
  </Press>
);

const Sign = ({ text, label, onPress }: { text: string; label: string; onPress(): void }) => (
  <Press aria-label={label} onPress={onPress} style={styles.sign} held={styles.held}>
    <Text allowFontScaling={false} style={styles.emoji}>
      {text}
    </Text>
  </Press>
);

/** All that stands in the room of a live. */
export function Stage({ room, session, onLeave }: LiveRoomProps & { room: RoomClient }) {
  const { meeting, role } = session;
  const isHost = role === 'host';
  const host = meeting.host_id ?? '';
  const hostName = meeting.host_name ?? 'Host';
  const { width } = useWindowDimensions();
  const { top, bottom } = useInsets();
  const keyboard = useKeyboardHeight();
  const { phase, people, chat } = useRoomState(room);
  const connected = phase === 'connected';
  const [opened] = useState(Date.now);
  const now = useNow(1000);
  const joined = useJoined(people, connected);
  const pictureOf = usePictures(people);
  const hearts = useHearts(room, width);
  const { offered, follow } = useFollow(host, !isHost);
  const [notice, notify] = useToast(2600);
  const [front, setFront] = useState(true);
  const [panel, setPanel] = useState<'viewers' | 'end' | null>(null);
  const [text, setText] = useState('');
  const lastTap = useRef(0);

  const me = people.find(({ isLocal }) => isLocal);
  const viewers = people.filter(({ identity }) => identity !== host);
  const watching = Math.max(0, people.length - 1);
  const picture = (people.find(({ identity }) => identity === host) ?? people.find(({ camera }) => camera))
    ?.camera;
  const started = meeting.started_at ? Date.parse(meeting.started_at) : opened;
  const facesOf = (identity: string) => (identity === host ? meeting.host_avatar : pictureOf(identity));

  const leave = () => {
    room.leave();
    onLeave(null);
  };
  const say = () => {
    const words = text.trim();
    if (!words) return;
    setText('');
    room.say(words).catch(() => {
      setText((later) => later || words);
      notify('Your message was not sent.');
    });
  };
  const tap = () => {
    const time = Date.now();
    if (time - lastTap.current < DOUBLE) hearts.send();
    lastTap.current = time;
  };
  const flip = () =>
    quietly(async () => {
      if (await room.face(front ? 'environment' : 'user')) setFront(!front);
    });
  const turn = (source: 'mic' | 'cam', on: boolean) => quietly(() => room.turn(source, on));

  return (
    <View style={styles.fill}>
      {picture ? (
        <RoomVideo picture={picture} fit="cover" mirror={isHost && front} style={StyleSheet.absoluteFill} />
      ) : (
        <View style={styles.middle}>
          {connected ? (
            <>
              <Avatar uri={meeting.host_avatar} name={hostName} size={110} />
              <Text style={styles.wait}>
                {isHost ? 'Starting your camera…' : `${hostName} will be right back`}
              </Text>
            </>
          ) : (
            <>
              <ActivityIndicator size="large" color={GOLD} />
              <Text style={styles.wait}>Connecting…</Text>
            </>
          )}
        </View>
      )}
      <Pressable accessible={false} tabIndex={-1} onPress={tap} style={styles.taps} />
      <LinearGradient colors={SHADES} style={[styles.shade, { top: 0, height: 170 }]} />
      <LinearGradient colors={DARKER} style={[styles.shade, { bottom: 0, height: 360 }]} />

      <View style={[styles.top, { top: top + 8 }]}>
        <View style={styles.row}>
          <View style={styles.chip}>
            <Avatar uri={meeting.host_avatar} name={hostName} size={38} style={styles.gold} />
            <View style={{ maxWidth: 0.3 * width }}>
              <Text numberOfLines={1} style={styles.name}>
                {hostName}
              </Text>
              <View style={styles.count}>
                <Icon name="heart" size={11} color="#FFFFFF" />
                <Text aria-label={`${hearts.count} hearts`} style={styles.small}>
                  {compact(hearts.count)}
                </Text>
              </View>
            </View>
            {offered && (
              <Press onPress={follow} style={styles.follow} held={styles.held}>
                <Text style={styles.followText}>Follow</Text>
              </Press>
            )}
          </View>
          <View style={styles.grow} />
          <Press
            aria-label={`${watching} watching`}
            onPress={() => setPanel('viewers')}
            style={styles.watchers}
            held={styles.held}
          >
            {viewers.slice(0, 2).map(({ identity, name }, at) => (
              <Avatar
                key={identity}
                uri={pictureOf(identity)}
                name={name || '?'}
                size={30}
                style={at ? styles.over : undefined}
              />
            ))}
            <Text style={styles.name}>{compact(watching)}</Text>
          </Press>
          <Press
            aria-label={isHost ? 'End live' : 'Leave'}
            onPress={() => (isHost ? setPanel('end') : leave())}
            style={styles.round}
            held={styles.held}
          >
            <Icon name="close" size={24} color="#FFFFFF" />
          </Press>
        </View>
        <View style={styles.row}>
          <View style={styles.pill}>
            <View style={styles.dot} />
            <Text style={styles.small}>LIVE {mmss((now.getTime() - started) / 1000)}</Text>
          </View>
          <View style={styles.grow} />
          <View style={[styles.pill, { maxWidth: width / 2 }]}>
            <Icon name="radio" size={13} color="#FFFFFF" />
            <Text numberOfLines={1} style={[styles.small, styles.shrink]}>
              {meeting.title}
            </Text>
          </View>
        </View>
      </View>

      {hearts.hearts.map((heart) => (
        <Floater key={heart.id} heart={heart} onDone={hearts.land} />
      ))}

      <View style={[styles.foot, { bottom: keyboard ? keyboard + 10 : bottom + 12 }]}>
        <Talk lines={linesOf(chat, joined)} host={host} pictureOf={facesOf} />
        <View style={styles.row}>
          <TextInput
            aria-label="Type…"
            placeholder="Type…"
            placeholderTextColor="rgba(255,255,255,0.7)"
            maxLength={200}
            value={text}
            onChangeText={setText}
            returnKeyType="send"
            submitBehavior="submit"
            onSubmitEditing={say}
            style={styles.field}
          />
          {isHost ? (
            <>
              <Round icon="people" label="Who is watching" onPress={() => setPanel('viewers')} />
              <Round icon="camera-reverse" label="Switch camera" onPress={flip} />
              <Round
                icon={me?.mic ? 'mic' : 'mic-off'}
                label={me?.mic ? 'Mute' : 'Unmute'}
                off={!me?.mic}
                onPress={() => turn('mic', !me?.mic)}
              />
              <Round
                icon={me?.cam ? 'videocam' : 'videocam-off'}
                label={me?.cam ? 'Stop video' : 'Start video'}
                off={!me?.cam}
                onPress={() => turn('cam', !me?.cam)}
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
      <Toast text={notice} bottom={140} />

      {panel === 'viewers' && <Viewers viewers={viewers} count={watching} onClose={() => setPanel(null)} />}
      {panel === 'end' && (
        <EndCard id={meeting.id} watching={watching} onClose={() => setPanel(null)} onEnded={leave} />
      )}
    </View>
  );
}

function Viewers({ viewers, count, onClose }: { viewers: Participant[]; count: number; onClose(): void }) {
  const ui = useUi();
  const { height } = useWindowDimensions();
  return (
    <BottomSheet title={`Watching now · ${count}`} onClose={onClose}>
      <ScrollView style={{ maxHeight: 0.45 * height }}>
        {viewers.map(({ identity, name, metadata }) => (
          <View key={identity} style={styles.viewer}>
            <Avatar uri={metaOf(metadata).avatar} name={name || '?'} size={40} />
            <Text numberOfLines={1} style={[ui.strong, styles.shrink]}>
              {name || 'Someone'}
            </Text>
          </View>
        ))}
        {viewers.length === 0 && (
          <Text style={[ui.emptyText, styles.nobody]}>
            No one else yet. Share the live so the church family can join.
          </Text>
        )}
      </ScrollView>
    </BottomSheet>
  );
}

interface EndProps {
  id: string;
  watching: number;
  onClose(): void;
  onEnded(): void;
}

/** The live goes on for everybody when it could not be ended, so the host stays to try again. */
function EndCard({ id, watching, onClose, onEnded }: EndProps) {
  const ui = useUi();
  const end = useAction(async () => {
    await endLive(id);
    onEnded();
  });
  return (
    <BottomSheet title="End your live?" onClose={onClose} locked={end.busy}>
      <Text style={ui.body}>Everyone watching will see that it ended. {watching} watching now.</Text>
      {end.error && (
        <Text role="alert" style={ui.error}>
          {end.error}
        </Text>
      )}
      <Button
        look="gold"
        title="End live"
        color="#FFFFFF"
        disabled={end.busy}
        onPress={end.go}
        style={styles.end}
      />
      <Button look="plain" title="Keep going" disabled={end.busy} onPress={onClose} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, overflow: 'hidden', backgroundColor: '#000000' },
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 16 },
  wait: { color: '#FFFFFF', fontSize: 16, lineHeight: 22, fontWeight: '600' },
  taps: { ...StyleSheet.absoluteFill, userSelect: 'none' },
  shade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  top: { position: 'absolute', left: 10, right: 10, gap: 10, pointerEvents: 'box-none' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, pointerEvents: 'box-none' },
  grow: { flex: 1, pointerEvents: 'none' },
  shrink: { flexShrink: 1 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 4,
    paddingRight: 12,
    borderRadius: 26,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  gold: { borderWidth: 2, borderColor: GOLD },
  name: { color: '#FFFFFF', fontSize: 14, lineHeight: 18, fontWeight: '800' },
  count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { color: '#FFFFFF', fontSize: 12.5, lineHeight: 17, fontWeight: '700' },
  follow: {
    minHeight: 34,
    marginRight: -6,
    paddingHorizontal: 14,
    justifyContent: 'center',
    borderRadius: 17,
    backgroundColor: GOLD,
  },
  followText: { color: '#1B0320', fontSize: 13.5, lineHeight: 18, fontWeight: '800' },
  watchers: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44, paddingHorizontal: 6 },
  over: { marginLeft: -16 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 11,
    paddingVertical: 5,
    borderRadius: 14,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#E53935' },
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
  round: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  off: { backgroundColor: '#E53935' },
  held: { opacity: 0.7 },
  sign: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  emoji: { fontSize: 27, lineHeight: 35 },
  viewer: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  nobody: { paddingVertical: 26 },
  end: { backgroundColor: '#E53935' },
});
