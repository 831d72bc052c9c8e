// biome-ignore lint/correctness/useReactNativePlatformComponents: browsers have a file of their own
import { PermissionsAndroid, StyleSheet, View } from 'react-native';
import { hasTurbo, lazy } from '#/platform/device';
import { micPermission } from '#/platform/recorder';
import type { Allowed, Sound, VideoProps } from '#/platform/roomDevice.types';
import { stay } from '#/platform/staying';

export type * from '#/platform/roomDevice.types';

const livekit = lazy(
  'WebRTCModule',
  () => {
    const loaded = require('@livekit/react-native') as typeof import('@livekit/react-native');
    loaded.registerGlobals();
    return loaded;
  },
  hasTurbo,
);
const webrtc = lazy(
  'WebRTCModule',
  () => require('@livekit/react-native-webrtc') as typeof import('@livekit/react-native-webrtc'),
  hasTurbo,
);

/** Gives the script engine what a browser has for rooms. Most starts of the app never enter one. */
export const prepareRooms = (): void => void livekit();

/** Rooms that the member is in: a call can be taken during a meeting, and begin before the last one's sound has stopped. */
const rooms: Sound[] = [];
let leave: (() => void) | undefined;

/** Where a room is heard: on the first of these that the phone has. */
const outputsOf = (what: Sound) =>
  ['bluetooth', 'headset', what === 'voice' ? 'earpiece' : 'speaker'] as const;

async function select(outputs: readonly string[]): Promise<void> {
  const session = livekit()?.AudioSession;
  const known = (await session?.getAudioOutputs()) ?? [];
  const first = outputs.find((one) => known.includes(one));
  if (first) await session?.selectAudioOutput(first);
}

/** Puts the phone's sound into the state of a call. Each start needs a stop, also one that fails. */
export async function startSound(what: Sound): Promise<void> {
  rooms.push(what);
  const session = livekit()?.AudioSession;
  const quiet = what === 'voice';
  // Without it headsets stay silent. Before the microphone's question: a phone asks one at a time.
  await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.BLUETOOTH_CONNECT).catch(() => {});
  // An app behind others keeps a microphone only that was allowed by now. Meetings have asked on their way in.
  if (what !== 'meeting') await micPermission();
  const runs = leave !== undefined;
  leave ??= stay('call');
  await session?.configureAudio({
    android: {
      preferredOutputList: [...outputsOf(what)],
      audioTypeOptions:
        what === 'meeting'
          ? {}
          : {
              manageAudioFocus: true,
              audioMode: 'inCommunication',
              audioFocusMode: 'gain',
              audioStreamType: 'voiceCall',
              audioAttributesUsageType: 'voiceCommunication',
              audioAttributesContentType: 'speech',
            },
    },
    ios: { defaultOutput: quiet ? 'earpiece' : 'speaker' },
  });
  await session?.startAudioSession();
  // A session that runs already keeps the outputs that it began with.
  if (runs && what !== 'meeting') await select(outputsOf(what));
}

export async function stopSound(what: Sound): Promise<void> {
  rooms.splice(rooms.indexOf(what), 1);
  if (rooms.length) {
    // The last call is over: the meeting is heard as before it.
    if (rooms.every((one) => one === 'meeting')) await select(outputsOf('meeting'));
    return;
  }
  leave?.();
  leave = undefined;
  await livekit()?.AudioSession.stopAudioSession();
}

/** Whether the member can choose between the loudspeaker and the earpiece. */
export const canRoute = true;
/** Who wears headphones hears the quiet way there. */
export const routeSound = (to: 'speaker' | 'earpiece'): Promise<void> =>
  select(to === 'earpiece' ? outputsOf('voice') : [to]);

/** A phone lets everybody in the room be heard by itself. */
export const hear =
  (_voice: MediaStreamTrack): (() => void) =>
  () => {};

const camera = lazy('ExpoCamera', () => require('expo-camera') as typeof import('expo-camera'));

/** Asks for the microphone and the camera, one after the other. */
export async function askMedia(): Promise<Allowed> {
  const mic = await micPermission();
  const answer = await camera()
    ?.Camera.requestCameraPermissionsAsync()
    .catch(() => null);
  return { mic, cam: answer?.granted ?? false };
}

/** Moving pictures of a room. */
export function RoomVideo({ picture, fit, mirror, above, style }: VideoProps) {
  const { publication, stream } = picture;
  const shown = { objectFit: fit, mirror, zOrder: above ? 1 : 0 };
  const Hosted = livekit()?.VideoTrack;
  const Direct = webrtc()?.RTCView;
  return (
    <View style={[styles.frame, style]}>
      {publication && Hosted && (
        <Hosted key={picture.id} style={styles.video} trackRef={{ publication } as never} {...shown} />
      )}
      {stream && Direct && (
        <Direct
          style={styles.video}
          streamURL={(stream as never as { toURL(): string }).toURL()}
          {...shown}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden' }, video: { flex: 1 } });
