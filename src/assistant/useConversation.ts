import { useEffect, useRef, useState } from 'react';
import { KEPT, messagesOf, newTurn, type Turn, withCall, withTurn } from '#/assistant/turns';
import { useAccount } from '#/core/account';
import { callFunction, streamFunction } from '#/core/functions';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { DANGER_ANSWER, inDanger } from '../../supabase/functions/assistant/danger';

const REDRAW = 60;
const STORE = 1000;
const FAILED = 'Veyla could not answer just now. Check your internet and try again.';

interface State {
  turns: Turn[];
  /** Set aside by "New", or kept from an earlier visit. */
  last: Turn[];
  busy: boolean;
  error: string;
  /** Questions left today, once an answer has told. */
  left: number | null;
  /** The answer that is being written out, and the one that is still arriving. */
  revealing: string | null;
  streaming: string | null;
}

const START: State = {
  turns: [],
  last: [],
  busy: false,
  error: '',
  left: null,
  revealing: null,
  streaming: null,
};

const textOf = (value: unknown) => (typeof value === 'string' ? value : '');
const numberOf = (value: unknown) => (typeof value === 'number' ? value : null);

/** The conversation with Veyla: asks, follows the answer as it streams, and keeps both on the phone. */
export function useConversation() {
  const [account] = useAccount();
  const me = account?.user.id;
  const [state, setState] = useState(START);
  const change = (next: Partial<State> | ((now: State) => Partial<State>)) =>
    setState((now) => ({ ...now, ...(typeof next === 'function' ? next(now) : next) }));
  const newest = useRef(state);
  newest.current = state;
  const running = useRef<AbortController | null>(null);

  // A conversation belongs to its member: the next one on this phone begins anew.
  useEffect(() => {
    let here = true;
    setState(START);
    readKept(member.veylaTalk).then((read) => {
      if (here && read.state === 'read') change({ last: read.value });
    });
    return () => {
      here = false;
      running.current?.abort();
      running.current = null;
    };
  }, [me]);

  const { turns, streaming } = state;
  useEffect(() => {
    if (!turns.length) return;
    const store = () => void changeKept(member.veylaTalk, () => turns.slice(-KEPT)).catch(() => {});
    // A growing answer changes many times a second.
    if (!streaming) return store();
    const timer = setTimeout(store, STORE);
    return () => clearTimeout(timer);
  }, [turns, streaming]);

  /** Tells whether the question can be let go: false when no answer came. */
  async function ask(question: string): Promise<boolean> {
    const text = question.trim();
    if (!text || running.current) return true;
    const stop = new AbortController();
    running.current = stop;
    const before = newest.current.turns;
    const last = before.at(-1);
    const again = last?.role === 'user' && last.text === text;
    const asked = again ? before : [...before, newTurn('u', text)];
    change({ turns: asked, busy: true, error: '' });
    const messages = messagesOf(asked, 12);
    const answer = newTurn('m', '');
    /** Changes nothing once this question was stopped or left behind. */
    const put = (next: Parameters<typeof change>[0]) => {
      if (running.current === stop) change(next);
    };
    let drawn = 0;
    let end: Record<string, unknown> = {};
    let failed = false;
    const fail = (error: string) => {
      // No lost network leaves somebody in danger without an answer.
      if (inDanger(text)) {
        put((now) => ({ turns: [...now.turns, newTurn('m', DANGER_ANSWER)] }));
        return;
      }
      failed = running.current === stop;
      put({ error });
    };

    const streamed = await streamFunction(
      'assistant',
      { messages, stream: true },
      (line) => {
        if (line.done || line.error) end = line;
        if (!textOf(line.t)) return;
        answer.text += line.t;
        if (Date.now() - drawn <= REDRAW) return;
        drawn = Date.now();
        put((now) => ({ turns: withTurn(now.turns, { ...answer }), streaming: answer.id }));
      },
      undefined,
      stop.signal,
    );
    if (answer.text) {
      put((now) => ({
        turns: withTurn(now.turns, { ...answer }),
        left: numberOf(end.left) ?? now.left,
      }));
    } else if (!stop.signal.aborted) {
      const error = streamed.error ?? textOf(end.error);
      if (error) fail(error);
      else {
        const { data, error: refused } = await callFunction('assistant', { messages });
        const said = textOf(data?.text);
        if (said) {
          const turn = newTurn('m', said);
          put((now) => ({
            turns: [...now.turns, turn],
            revealing: turn.id,
            left: numberOf(data?.left) ?? now.left,
          }));
        } else fail(refused ?? FAILED);
      }
    }
    put({ busy: false, streaming: null });
    if (running.current === stop) running.current = null;
    return !failed;
  }

  /** What has come of the answer stays. */
  const stop = () => {
    running.current?.abort();
    running.current = null;
    change({ busy: false, streaming: null });
  };

  return {
    ...state,
    ask,
    stop,
    startNew() {
      stop();
      change((now) => ({ last: now.turns, turns: [], error: '', revealing: null }));
    },
    goOn: () => change((now) => ({ turns: now.last, last: [] })),
    revealed: () => change({ revealing: null }),
    clearError: () => change({ error: '' }),
    addCall: (call: Turn[]) => change((now) => ({ turns: withCall(now.turns, call) })),
  };
}
