import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { onInWindow } from '#/platform/inWindow';
import { type MovingProps, type Ramp, type Step, shareAt } from '#/platform/moving.types';

const FRAME = 1000 / 60;
/** So many even parts look like a curve. Each costs time when the view is made, and Home begins with dozens of them. */
const PARTS = 24;
/** Milliseconds in which a value may jump. */
const JUMP = 0.001;

const lasts = ({ ms, wait = 0 }: Step): number => ms + wait;

function valueAt(steps: readonly Step[], time: number): number {
  let from = 0;
  let left = time;
  for (const step of steps) {
    if (left < lasts(step)) return from + shareAt(step, left / lasts(step)) * (step.to - from);
    left -= lasts(step);
    from = step.to;
  }
  return from;
}

/** Values outside the ramp, as curves that overshoot give them, follow its first or last part. */
function given(ramp: Ramp, value: number): number {
  const above = ramp.findIndex(([at]) => at >= value);
  const next = above < 0 ? ramp.length - 1 : Math.max(1, above);
  const [from, low] = ramp[next - 1]!;
  const [to, high] = ramp[next]!;
  return low + ((value - from) / (to - from)) * (high - low);
}

type Look = Pick<MovingProps, 'opacity' | 'x' | 'y' | 'turn' | 'scale' | 'scaleX' | 'scaleY'>;

function frame({ opacity, x, y, turn, scale, scaleX, scaleY }: Look, value: number): Keyframe {
  const transform = [
    x && `translateX(${given(x, value)}px)`,
    y && `translateY(${given(y, value)}px)`,
    turn && `rotate(${given(turn, value)}deg)`,
    scale && `scale(${given(scale, value)})`,
    scaleX && `scaleX(${given(scaleX, value)})`,
    scaleY && `scaleY(${given(scaleY, value)})`,
  ].filter(Boolean);
  return {
    ...(opacity && { opacity: given(opacity, value) }),
    ...(transform.length > 0 && { transform: transform.join(' ') }),
  };
}

/**
 * The moments that need a frame of their own: the browser goes evenly between them. An even step bends only where one of
 * its ramps does, a curved one all the time, and where a ramp bends in it, it may jump between any two frames.
 */
function momentsOf(steps: readonly Step[], look: Look, end: number): number[] {
  const corners = Object.values(look).flatMap((ramp) => ramp?.map(([at]) => at) ?? []);
  const moments = new Set([0, end]);
  let start = 0;
  let from = 0;
  for (const { to, ms, wait = 0, ease } of steps) {
    const moves = start + wait;
    if (moves > 0 && ms === 0) moments.add(moves - JUMP);
    moments.add(moves);
    const bends = corners.filter((at) => (at - from) * (at - to) < 0);
    const part = bends.length ? FRAME : Math.max(FRAME, ms / PARTS);
    if (ease) for (let time = moves; time < moves + ms; time += part) moments.add(time);
    else for (const at of bends) moments.add(moves + ((at - from) / (to - from)) * ms);
    start = moves + ms;
    moments.add(start);
    from = to;
  }
  return [...moments].filter((time) => time <= end).sort((a, b) => a - b);
}

/** What moves now. The browser would first have to work out all styles to say so. */
const moving = new WeakSet<Element>();

function drop(track: Animation | null): void {
  track?.finished.catch(() => {});
  track?.cancel();
}

/** A view that moves by itself: the browser plays ready-made frames and needs no script for it. */
export function Moving({
  steps,
  run = 0,
  repeat = false,
  on = true,
  after = 0,
  opacity,
  x,
  y,
  turn,
  scale,
  scaleX,
  scaleY,
  ...rest
}: MovingProps) {
  const host = useRef<View>(null);
  const track = useRef<Animation | null>(null);
  const way = useRef({ run, steps });
  const look = { opacity, x, y, turn, scale, scaleX, scaleY };

  // Before the first picture is painted, or the view would flash up in its place.
  useLayoutEffect(() => {
    const before = track.current;
    const again = way.current.run !== run;
    if (again) {
      const { progress, duration } = before?.effect?.getComputedTiming() ?? {};
      const stands = valueAt(way.current.steps, (progress ?? 0) * Number(duration ?? 0));
      way.current = { run, steps: [{ to: stands, ms: 0 }, ...steps] };
    }
    const all = way.current.steps;
    const duration = all.reduce((sum, step) => sum + lasts(step), 0);
    // A jump back at the end of a round belongs to the next one, or the browser would draw the way back.
    const end = repeat ? duration - JUMP : duration;
    const frames = momentsOf(all, look, end).map((time) => ({
      ...frame(look, valueAt(all, time)),
      offset: Math.min(1, time / end),
    }));
    if (before && !again) {
      (before.effect as KeyframeEffect).setKeyframes(frames);
      return;
    }
    const box = host.current as unknown as HTMLElement;
    moving.add(box);
    track.current =
      box.animate?.(frames, {
        duration,
        delay: again ? 0 : after,
        fill: 'both',
        iterations: repeat ? Number.POSITIVE_INFINITY : 1,
      }) ?? null;
    drop(before);
  }, [JSON.stringify(look), run]);
  const wanted = useRef({ on, inWindow: true });
  wanted.current.on = on;
  const settle = () => {
    if (!wanted.current.on || !wanted.current.inWindow) track.current?.pause();
    else if (track.current?.playState === 'paused') track.current.play();
  };
  useEffect(settle, [on, run]);
  // Out of sight an endless one would make the browser work out every frame of the page.
  useEffect(() => {
    if (!repeat) return;
    // What stands still around it: a moving view may leave the window by itself, and has to come back.
    let around = (host.current as unknown as HTMLElement).parentElement;
    while (around && moving.has(around)) around = around.parentElement;
    return around
      ? onInWindow(around, (inWindow) => {
          wanted.current.inWindow = inWindow;
          settle();
        })
      : undefined;
  }, []);
  // An endless one would keep its view in memory after it has left the page.
  useEffect(() => () => drop(track.current), []);
  return <View ref={host} {...rest} />;
}
