import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { Backdrop } from '#/calls/Backdrop';
import { Connecting } from '#/calls/Connecting';
import type { CallSession, CallState } from '#/calls/call';
import { callStyles } from '#/calls/callStyles';
import { answerCall, callFailed, declineCall, hideRinging, useCallState } from '#/calls/calls';
import { DEPTH, EDGE, GREEN, RED } from '#/calls/look';
import { Portrait } from '#/calls/Portrait';
import { PrivateLabel } from '#/calls/PrivateLabel';
import { Round } from '#/calls/Round';
import { useCallWatch } from '#/calls/watch';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { Around, Press } from '#/core/kit';
import { Layer, LEVELS, takeSecondTap } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { ease, useTrack } from '#/core/motion';
import { Theme } from '#/core/theme';
import { useKeepAwake } from '#/platform/awake';
import { useFocusInside } from '#/platform/focus';
import { hush } from '#/platform/hush';
import { useTurned } from '#/platform/orientation';
import { LightBar } from '#/platform/statusBar';

type Room = typeof import('#/calls/CallRoom').CallRoom;
let loaded: Room | null = null;

/** Loads the room only for a call: its code is large, and most starts of the app never need it. */
function LateRoom(props: { state: CallState; session: CallSession }) {
  const [CallRoom, setRoom] = useState<Room | null>(() => loaded);
  useEffect(() => {
    if (loaded) return;
    import('#/calls/CallRoom').then(
      (module) => {
        loaded = module.CallRoom;
        setRoom(() => loaded);
      },
      (error) =>
        callFailed(`load ${error}`, 'The call could not connect. Check your internet and try again.'),
    );
  }, []);
  return CallRoom ? <CallRoom {...props} /> : <Connecting {...props} />;
}

const answerIcon = (video: boolean): IconName => (video ? 'videocam' : 'call');
const incoming = (video: boolean) => `Incoming ${video ? 'video' : 'voice'} call`;

/** The calls of this phone, over everything else, for as long as the app runs. */
export function CallLayer() {
  useCallWatch();
  const state = useCallState();
  if (!state) return null;
  if (state.incoming && state.hidden && !state.ended) {
    return (
      // With a key of its own: a layer stays what it was opened as, and this one leaves what lies under it in use.
      <Layer key="bar" level={LEVELS.call} beside>
        <RingingBar state={state} />
      </Layer>
    );
  }
  return (
    <Layer level={LEVELS.call} onClose={() => hideRinging()}>
      <Theme name="night">
        <Cover label={`Call with ${state.partner.name || 'a member'}`}>
          <Content state={state} />
        </Cover>
      </Theme>
    </Layer>
  );
}

function Content({ state }: { state: CallState }) {
  if (state.ended) return <Ended state={state} />;
  if (state.incoming) return <Ringing state={state} />;
  if (!state.session) return <Connecting state={state} />;
  return <LateRoom state={state} session={state.session} />;
}

/** The whole window, upright, for one call from its first screen to its last. */
function Cover({ label, children }: { label: string; children: ReactNode }) {
  const shown = useTrack(1, 200, ease.quadOut, 0);
  const inside = useFocusInside<View>(label);
  useEffect(hush, []);
  useEffect(() => takeSecondTap, []);
  useTurned('portrait');
  return (
    <Animated.View style={[callStyles.fill, styles.cover, { opacity: shown }]}>
      <LightBar />
      <View ref={inside} role="dialog" aria-modal aria-label={label} style={callStyles.fill}>
        {children}
      </View>
    </Animated.View>
  );
}

function Ended({ state: { partner, ended } }: { state: CallState }) {
  return (
    <Backdrop>
      <View role="status" aria-live="assertive" style={styles.centre}>
        <Avatar path={partner.avatar_path} name={partner.name} size={96} />
        <Text style={callStyles.name}>{partner.name}</Text>
        <Text style={[callStyles.line, styles.reason]}>{ended}</Text>
      </View>
    </Backdrop>
  );
}

function Ringing({ state: { partner, video } }: { state: CallState }) {
  const { top, bottom } = useInsets();
  useKeepAwake(true, 'ringing');
  return (
    <Backdrop>
      <View style={[styles.head, { paddingTop: top + 14 }]}>
        <PrivateLabel />
        <Press
          aria-label="Back. Keep ringing without declining"
          onPress={() => hideRinging()}
          style={[styles.hide, { top: top + 6 }]}
        >
          <Icon name="chevron-down" size={24} color="#FFFFFF" />
        </Press>
      </View>
      <View style={styles.centre}>
        <Portrait partner={partner} pulse>
          <Text style={callStyles.line}>{incoming(video)}</Text>
        </Portrait>
      </View>
      <View style={[styles.buttons, { paddingBottom: bottom + 44 }]}>
        <Round icon="close" label="Decline" tone="red" size={70} onPress={declineCall} />
        <Round icon={answerIcon(video)} label="Answer" tone="green" size={70} onPress={answerCall} />
      </View>
    </Backdrop>
  );
}

function RingingBar({ state: { partner, video } }: { state: CallState }) {
  const open = () => hideRinging(false);
  const button = (icon: IconName, label: string, color: string, onPress: () => void) => (
    <Press aria-label={label} onPress={onPress} style={[styles.small, { backgroundColor: color }]}>
      <Icon name={icon} size={20} color="#FFFFFF" />
    </Press>
  );
  return (
    <Around onPress={open} style={styles.bar}>
      <Press aria-label={`${partner.name} is calling. Open`} onPress={open} style={styles.barText}>
        <Avatar path={partner.avatar_path} name={partner.name} size={38} />
        <View style={styles.names}>
          <Text numberOfLines={1} style={styles.caller}>
            {partner.name}
          </Text>
          <Text numberOfLines={1} style={styles.what}>
            {incoming(video)}
          </Text>
        </View>
      </Press>
      {button('close', 'Decline', RED, declineCall)}
      {button(answerIcon(video), 'Answer', GREEN, answerCall)}
    </Around>
  );
}

const styles = StyleSheet.create({
  cover: { backgroundColor: DEPTH },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  reason: { marginTop: 6, paddingHorizontal: 32 },
  head: { minHeight: 58 },
  hide: {
    position: 'absolute',
    left: 14,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  buttons: { flexDirection: 'row', justifyContent: 'space-evenly' },
  bar: {
    position: 'absolute',
    top: 34,
    alignSelf: 'center',
    width: '92%',
    maxWidth: 520,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 10,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: EDGE,
    backgroundColor: '#2A0630',
    boxShadow: '0px 12px 32px rgba(12,2,14,0.5)',
  },
  barText: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  names: { flex: 1, minWidth: 0 },
  caller: { color: '#FFFFFF', fontSize: 15, lineHeight: 20, fontWeight: '700' },
  what: { color: 'rgba(255,255,255,0.75)', fontSize: 12.5, lineHeight: 17 },
  small: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
