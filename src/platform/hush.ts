import { useEffect, useSyncExternalStore } from 'react';

/** How to silence the voice that is heard. */
let silence = () => {};
let turns = 0;

/**
 * One voice at a time: silences the one before, and `pause` silences this one when the next begins. The answer tells
 * whether it is still this one's turn: what takes long to load begins only then.
 */
export function takeTurn(pause: () => void = () => {}): () => boolean {
  const before = silence;
  silence = pause;
  if (before !== pause) before();
  turns += 1;
  const mine = turns;
  return () => mine === turns;
}

/** For a film, as soon as it is `on`. */
export function useTurn(on = true): void {
  useEffect(() => {
    if (on) takeTurn();
  }, [on]);
}

const listeners = new Set<() => void>();
const tell = () => {
  for (const listener of [...listeners]) listener();
};
function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

let silences = 0;
let talks = 0;

export const isHushed = (): boolean => silences > 0;
export const isTalking = (): boolean => talks > 0;

/** Silences whatever plays, until the returned function is called: what is recorded would hold it, too. */
export function hush(): () => void {
  takeTurn();
  silences += 1;
  tell();
  return () => {
    silences -= 1;
    tell();
  };
}

const ears = new Set<() => void>();

/** For a call or meeting, until the returned function is called: nothing else is heard, and nothing else listens. */
export function talk(): () => void {
  talks += 1;
  for (const stop of [...ears]) stop();
  const over = hush();
  return () => {
    talks -= 1;
    over();
  };
}

/** For what listens: it ends as soon as the member talks with somebody, who must not be recorded. */
export function onTalk(stop: () => void): () => void {
  ears.add(stop);
  return () => void ears.delete(stop);
}

/** For films and what runs with them, which go on afterwards. Voices wait to be started again. */
export const useHushed = (): boolean => useSyncExternalStore(subscribe, isHushed, isHushed);

/** Tells the end of each talk, and of nothing else that was silent for. */
export function onTalksOver(run: () => void): () => void {
  let talked = false;
  return subscribe(() => {
    const isOver = talked && !isTalking();
    talked = isTalking();
    if (isOver) run();
  });
}
