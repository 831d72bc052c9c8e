import { useEffect, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { type MovingProps, type Ramp, type Step, shareAt } from './moving.types';

const FRAME = 1000 / 60;
/** The browser goes evenly between frames, so a long way needs no more of them. */
const MOST_FRAMES = 600;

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

type Look = Pick<MovingProps, 'opacity' | 'x' | 'y' | 'turn' | 'scale'>;

function frame({ opacity, x, y, turn, scale }: Look, value: number): Keyframe {
  const transform = [
    x && `translateX(${given(x, value)}px)`,
    y && `translateY(${given(y, value)}px)`,
    turn && `rotate(${given(turn, value)}deg)`,
    scale && `scale(${given(scale, value)})`,
  ].filter(Boolean);
  return {
    ...(opacity && { opacity: given(opacity, value) }),
    ...(transform.length > 0 && { transform: transform.join(' ') }),
  };
}

/** A view that moves by itself: the browser plays ready-made frames and needs no script for it. */
export function Moving({
  steps,
  repeat = false,
  on = true,
  after = 0,
  opacity,
  x,
  y,
  turn,
  scale,
  ...rest
}: MovingProps) {
  const host = useRef<View>(null);
  const track = useRef<Animation | null>(null);
  const look = { opacity, x, y, turn, scale };

  // Before the first picture is painted, or the view would flash up in its place.
  useLayoutEffect(() => {
    const duration = steps.reduce((sum, step) => sum + lasts(step), 0);
    const count = Math.min(Math.ceil(duration / FRAME), MOST_FRAMES);
    // A jump back at the end of a round belongs to the next one, or the browser would draw the way back.
    const end = repeat ? duration - 0.001 : duration;
    const values = Array.from({ length: count + 1 }, (_, i) => valueAt(steps, (i / count) * end));
    // Of a pause only its ends are needed.
    const frames = values.flatMap((value, i) =>
      value === values[i - 1] && value === values[i + 1] ? [] : { ...frame(look, value), offset: i / count },
    );
    if (track.current) {
      (track.current.effect as KeyframeEffect).setKeyframes(frames);
      return;
    }
    const box = host.current as unknown as HTMLElement;
    track.current =
      box.animate?.(frames, {
        duration,
        delay: after,
        fill: 'both',
        iterations: repeat ? Number.POSITIVE_INFINITY : 1,
      }) ?? null;
  }, [JSON.stringify(look)]);
  useEffect(() => {
    if (!on) track.current?.pause();
    else if (track.current?.playState === 'paused') track.current.play();
  }, [on]);
  // An endless one would keep its view in memory after it has left the page.
  useEffect(
    () => () => {
      track.current?.finished.catch(() => {});
      track.current?.cancel();
    },
    [],
  );
  return <View ref={host} {...rest} />;
}
