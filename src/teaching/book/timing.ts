import * as v from 'valibot';

/** Which blocks a recording speaks when; a negative number stands for the part's heading. */
export const NARRATION = v.object({
  /** Changes with the recording. */
  hash: v.string(),
  dur: v.optional(v.number(), 0),
  segs: v.array(v.object({ t: v.number(), d: v.number(), b: v.array(v.number()) })),
});
export type NarrationTiming = v.InferOutput<typeof NARRATION>;
type Segments = NarrationTiming['segs'];

/** The segment that is spoken; a gap belongs to the one after it. -1 after the last. */
export const segmentAt = (segs: Segments, time: number): number => segs.findIndex(({ t, d }) => t + d > time);

const fromBlock = (segs: Segments, block: number) => segs.find(({ b }) => b.some((each) => each >= block));

/** Where to begin so that a block is heard; without one, at the heading. */
export const startAt = (segs: Segments, block?: number): number =>
  block === undefined ? 0 : (fromBlock(segs, block)?.t ?? 0);

/** A little inside a segment, so that rounding doesn't lead into the one before. */
const into = (seg?: Segments[number]): number | null => (seg ? seg.t + 0.01 : null);

export const blockAt = (segs: Segments, block: number): number | null =>
  into(segs.find(({ b }) => b.includes(block)) ?? fromBlock(segs, block));

export const stepFrom = (segs: Segments, seg: number, step: number): number | null =>
  into(segs[Math.min(segs.length - 1, Math.max(0, Math.max(0, seg) + step))]);

const SPEEDS = [1, 1.25, 1.5, 0.75];
export const nextSpeed = (rate: number): number => SPEEDS[(SPEEDS.indexOf(rate) + 1) % SPEEDS.length]!;
