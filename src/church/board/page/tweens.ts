/** Movements that run once from 0 to 1. */
export function makeTweens() {
  let running: { progress: number; seconds: number; step(progress: number): void; then?: () => void }[] = [];
  return {
    run(seconds: number, step: (progress: number) => void, then?: () => void) {
      running.push({ progress: 0, seconds, step, then });
    },
    tick(seconds: number) {
      const now = running;
      running = [];
      for (const each of now) {
        each.progress = Math.min(1, each.progress + seconds / each.seconds);
        each.step(each.progress);
        if (each.progress < 1) running.push(each);
        else each.then?.();
      }
    },
  };
}
