import { useEffect, useRef, useState } from 'react';
import { Animated, View } from 'react-native';
import { CallStage } from '#/assistant/call/CallStage';
import { clipsSoon, pickClip } from '#/assistant/call/clips';
import { type CallView, type CallWorld, CONNECTING, turnCall } from '#/assistant/call/turnCall';
import type { Turn } from '#/assistant/turns';
import { useBusy } from '#/core/busy';
import { b64FromBytes, bytesFromB64 } from '#/core/bytes';
import { callFunction } from '#/core/functions';
import { NATIVE } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { createPlayer, setAudioMode } from '#/platform/audio';
import { useKeepAwake } from '#/platform/awake';
import { files, readPicked, removePicked } from '#/platform/files';
import { success, tick } from '#/platform/haptics';
import { useHushed } from '#/platform/hush';
import { micPermission, startRecording } from '#/platform/recorder';

const PEAKS = [0.5, 0.8, 1, 0.9, 1, 0.75, 0.55];

/** Answers take turns with four files: one is never written while it plays. */
let file = 0;

const world: CallWorld = {
  micAllowed: micPermission,
  record: startRecording,
  async read(uri) {
    const bytes = await readPicked(uri);
    removePicked(uri);
    return b64FromBytes(bytes);
  },
  player: (uri) => createPlayer(uri, { everyMs: 100 }),
  async store(wav) {
    file = (file + 1) % 4;
    const path = `rozu-reply-${file}.wav`;
    await files.writeBytes(path, bytesFromB64(wav), 'cache');
    return (await files.address(path, 'cache')) ?? '';
  },
  forAnswers: () => setAudioMode({ recording: false, earpiece: false }),
  loadClips: clipsSoon,
  pickClip: (kind) => pickClip(kind),
  ask: (body, timeout) => callFunction('assistant', body, timeout),
  tick,
  now: Date.now,
};

function statusOf({ phase, muted, sending, fetching }: CallView): string {
  if (muted && phase === 'listening') return 'You are muted';
  if (phase === 'error') return 'Call paused';
  if (phase === 'thinking' && sending) return 'Sending to Veyla…';
  if (phase === 'thinking' && fetching) return 'Veyla is about to speak…';
  return {
    connecting: 'Connecting…',
    listening: 'Listening…',
    thinking: 'Veyla is thinking…',
    speaking: 'Veyla is speaking',
  }[phase];
}

function hintOf({ phase, muted, heard }: CallView): string {
  if (phase === 'speaking') return 'Tap Veyla to cut in';
  if (phase !== 'listening' || muted) return '';
  return heard
    ? 'I hear you… pause, or tap Veyla when you finish.'
    : 'Speak naturally, then pause. Or tap Veyla when you finish.';
}

interface Props {
  history: Turn[];
  onEnd(): void;
  /** All that was said, however the call has ended. */
  onSaid(turns: Turn[]): void;
}

/** A call in which the member and Veyla take turns. */
export function RozuCall({ history, onEnd, onSaid }: Props) {
  useBusy('rozu');
  useKeepAwake(true, 'rozu');
  const [view, setView] = useState(CONNECTING);
  const level = useRef(new Animated.Value(0)).current;
  const call = useRef<ReturnType<typeof turnCall>>(null);
  useEffect(() => {
    const made = turnCall(world, history, setView, (value) =>
      Animated.timing(level, { toValue: value, duration: 90, useNativeDriver: NATIVE }).start(),
    );
    call.current = made;
    void made.start();
    return () => {
      made.end();
      onSaid(made.turns);
    };
  }, []);
  const hushed = useHushed();
  useEffect(() => {
    if (!hushed) call.current?.sayOn();
  }, [hushed]);
  const { phase, muted } = view;
  return (
    <CallStage
      kind="VOICE CALL"
      status={statusOf(view)}
      hint={hintOf(view)}
      note={view.note}
      busy={phase === 'thinking' || phase === 'speaking'}
      speaking={phase === 'speaking'}
      muted={muted}
      resting={phase === 'error' || (muted && phase === 'listening')}
      orbLabel={
        phase === 'speaking'
          ? 'Interrupt Veyla'
          : phase === 'listening'
            ? 'Send what you said to Veyla'
            : 'Veyla'
      }
      level={level}
      onOrb={() => call.current?.tap()}
      onMute={() => call.current?.mute()}
      onEnd={() => {
        success();
        onEnd();
      }}
    >
      <View
        aria-hidden
        style={{
          flexDirection: 'row',
          alignItems: 'center',
          gap: 5,
          height: 34,
          opacity: phase === 'listening' && !muted ? 1 : 0,
        }}
      >
        {PEAKS.map((peak, bar) => (
          <Animated.View
            // The seven bars never change their places.
            key={`${bar}${peak}`}
            style={{
              width: 5,
              height: 30,
              borderRadius: 3,
              backgroundColor: GOLD,
              transform: [{ scaleY: level.interpolate({ inputRange: [0, 1], outputRange: [0.15, peak] }) }],
            }}
          />
        ))}
      </View>
    </CallStage>
  );
}
