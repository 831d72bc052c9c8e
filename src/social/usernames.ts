import { useEffect, useState } from 'react';
import { supabase } from '#/core/backend';

export const cleanUsername = (text: string): string => text.trim().replace(/^@/, '').toLowerCase();

/** What is wrong with a cleaned username; empty when nothing is. */
export function usernameProblem(name: string): string {
  if (!name) return '';
  if (name.length < 3) return 'At least 3 letters.';
  if (name.length > 24) return 'At most 24 letters.';
  return /^[a-z0-9_.]+$/.test(name) ? '' : 'Use only small letters, numbers, _ and .';
}

/** A look-up that fails counts as free: saving decides. */
export async function usernameFree(name: string): Promise<boolean> {
  try {
    const answer = await supabase?.rpc('username_free', { u: name });
    return answer?.data !== false;
  } catch {
    return true;
  }
}

export const takenText = (name: string): string => `@${name} is already taken. Try another.`;

const PAUSE = 450;

export interface Username {
  clean: string;
  problem: string;
  state: 'unchecked' | 'taken' | 'free' | 'own';
  /** What stands under the field; empty without a username. */
  line: string;
  tone: 'bad' | 'good' | 'quiet';
}

export function describeUsername(clean: string, state: Username['state']): Username {
  const problem = usernameProblem(clean);
  const lines = {
    unchecked: 'Checking…',
    taken: `@${clean} is already taken`,
    free: `@${clean} is available`,
    own: `@${clean} is yours`,
  };
  const line = clean && (problem || lines[state]);
  const tone = problem || state === 'taken' ? 'bad' : state === 'unchecked' ? 'quiet' : 'good';
  return { clean, problem, state, line, tone };
}

/** Follows a username field and asks whether the name is free once the typing pauses; `own` is never asked about. */
export function useUsername(typed: string, own?: string | null): Username {
  const clean = cleanUsername(typed);
  const [answer, setAnswer] = useState({ name: '', free: true });
  const isOwn = clean !== '' && clean === own;
  useEffect(() => {
    // An answer from before the field was changed may be out of date when the name comes back.
    setAnswer({ name: '', free: true });
    if (!clean || isOwn || usernameProblem(clean)) return;
    let asked = true;
    const timer = setTimeout(async () => {
      const free = await usernameFree(clean);
      if (asked) setAnswer({ name: clean, free });
    }, PAUSE);
    return () => {
      asked = false;
      clearTimeout(timer);
    };
  }, [clean, isOwn]);
  if (isOwn) return describeUsername(clean, 'own');
  if (answer.name !== clean) return describeUsername(clean, 'unchecked');
  return describeUsername(clean, answer.free ? 'free' : 'taken');
}
