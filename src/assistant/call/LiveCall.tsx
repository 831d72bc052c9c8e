import { useEffect, useRef, useState } from 'react';
import { Animated } from 'react-native';
import { CallStage } from '#/assistant/call/CallStage';
import { clipSamples, clipsSoon, pickClip } from '#/assistant/call/clips';
import { DIALLING, type LiveView, type LiveWorld, liveCall, type Socket } from '#/assistant/call/liveCall';
import type { Turn } from '#/assistant/turns';
import { useBusy } from '#/core/busy';
import { callFunction } from '#/core/functions';
import { NATIVE } from '#/core/motion';
import { useKeepAwake } from '#/platform/awake';
import { success, tick } from '#/platform/haptics';
import { hush } from '#/platform/hush';
import { askForVoice, canTalkLive, hearsThrough, openVoice } from '#/platform/voice';

/** Whether this build can hold a call in which both speak freely. */
export const liveReady = canTalkLive;

const world: LiveWorld = {
  allowed: askForVoice,
  open: openVoice,
  loadClips: clipsSoon,
  greeting: () => pickClip('greet'),
  samples: clipSamples,
  ask: (body) => callFunction('assistant', body, 20_000),
  dial: (url) => new WebSocket(url) as unknown as Socket,
  tick,
  now: Date.now,
};

function statusOf({ phase, busy, muted }: LiveView): string {
  if (phase === 'error') return 'Call paused';
  if (busy) return 'Veyla is speaking';
  if (phase === 'connecting') return 'Connecting…';
  return muted ? 'You are muted' : 'Listening…';
}

interface Props {
  history: Turn[];
  onEnd(): void;
  /** All that was said, however the call has ended. */
  onSaid(turns: Turn[]): void;
  /** The call can't be live: the other kind takes its place. */
  onFallback(): void;
}

/** A call in which both speak as they like. */
export function LiveCall({ history, onEnd, onSaid, onFallback }: Props) {
  useBusy('rozu');
  useKeepAwake(true, 'rozu');
  const [view, setView] = useState(DIALLING);
  const level = useRef(new Animated.Value(0)).current;
  const call = useRef<ReturnType<typeof liveCall>>(null);
  useEffect(() => {
    const made = liveCall(world, history, {
      show: setView,
      level: (value) =>
        Animated.timing(level, { toValue: value, duration: 90, useNativeDriver: NATIVE }).start(),
      fallBack: onFallback,
    });
    call.current = made;
    void made.start();
    return () => {
      made.end();
      onSaid(made.result());
    };
  }, []);
  useEffect(hush, []);
  const { phase, busy, muted, note } = view;
  const cutIn = hearsThrough ? 'Just talk to cut in, or tap Veyla' : 'Tap Veyla to cut in';
  const hint = busy ? cutIn : 'Speak naturally. She answers when you pause.';
  return (
    <CallStage
      kind="LIVE CALL"
      status={statusOf(view)}
      hint={phase === 'live' && !muted ? hint : ''}
      note={note}
      busy={busy}
      speaking={busy}
      muted={muted}
      resting={phase === 'error' || (muted && !busy)}
      orbLabel={busy ? 'Interrupt Veyla' : 'Veyla'}
      level={level}
      onOrb={() => call.current?.cutIn()}
      onMute={() => call.current?.mute()}
      onEnd={() => {
        success();
        onEnd();
      }}
    />
  );
}
