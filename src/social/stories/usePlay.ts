import { useEffect, useReducer, useState } from 'react';
import { useLatest } from '#/core/async';
import { plainError } from '#/core/errors';
import { storiesOf } from '#/social/stories/data';
import { begin, type Play, type Step, step } from '#/social/stories/play';

/** Reads the stories of each person in turn and keeps where the viewer stands. */
export function usePlay(people: { user_id: string }[], start: number, onClose: () => void) {
  const [play, go] = useReducer((now: Play, event: Step) => step(now, event, people.length), start, begin);
  const [error, setError] = useState('');
  const latest = useLatest();
  const load = () => {
    setError('');
    latest(
      storiesOf(people[play.person]?.user_id ?? ''),
      (stories) => go({ type: 'loaded', stories }),
      (failure) => setError(plainError(failure)),
    );
  };
  useEffect(load, [play.person]);
  useEffect(() => {
    if (play.over) onClose();
  }, [play.over]);
  return { play, go, error, load };
}
