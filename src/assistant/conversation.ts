import { KEPT, messagesOf, newTurn, type Turn, textOf, withCall, withTurn } from '#/assistant/turns';
import { accountNow, onAccount } from '#/core/account';
import { callFunction, streamFunction } from '#/core/functions';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { createStore } from '#/core/store';
import { DANGER_ANSWER, inDanger } from '../../supabase/functions/assistant/danger';

const REDRAW = 60;
const STORE = 1000;
const FAILED = 'Veyla could not answer just now. Check your internet and try again.';

interface State {
  /** Counts the conversations. */
  talk: number;
  turns: Turn[];
  /** Set aside by "New", or kept from an earlier visit. */
  last: Turn[];
  /** The question whose answer is on its way. */
  asked: Turn | null;
  error: string;
  /** Questions left today, once an answer has told. */
  left: number | null;
  /** The answer that is being written out, and the one that is still arriving. */
  revealing: string | null;
  streaming: string | null;
}

const START: State = {
  talk: 0,
  turns: [],
  last: [],
  asked: null,
  error: '',
  left: null,
  revealing: null,
  streaming: null,
};

const numberOf = (value: unknown) => (typeof value === 'number' ? value : null);

const state = createStore(START);
const change = (next: Partial<State> | ((now: State) => Partial<State>)) =>
  state.set((now) => ({ ...now, ...(typeof next === 'function' ? next(now) : next) }));
let running: AbortController | null = null;

const isBusy = ({ asked, turns }: State) => asked !== null && turns.includes(asked);

let storing: ReturnType<typeof setTimeout> | undefined;
function store() {
  clearTimeout(storing);
  storing = undefined;
  const { turns, last } = state.get();
  const talk = turns.length ? turns : last;
  if (talk.length) changeKept(member.veylaTalk, () => talk.slice(-KEPT)).catch(() => {});
}
state.subscribe((now, then) => {
  // A conversation that is only set aside is stored already.
  if ((now.turns === then.turns || !now.turns.length) && now.asked === then.asked) return;
  // A growing answer changes many times a second, so it is stored only now and then.
  if (now.streaming) storing ??= setTimeout(store, STORE);
  else store();
});

/** Ends the answer that is arriving; what has come of it stays. */
function stop() {
  running?.abort();
  running = null;
  change({ asked: null, streaming: null });
}

let me: string | undefined;
/** A conversation belongs to its member: the next one on this phone begins anew. */
function begin() {
  const mine = accountNow()?.user.id;
  me = mine;
  running?.abort();
  running = null;
  // All at once: a change of what was said to the member before would be stored as this one's.
  state.set(({ talk }) => ({ ...START, talk: talk + 1 }));
  readKept(member.veylaTalk).then((read) => {
    if (read.state === 'read' && me === mine) change((now) => (now.turns.length ? {} : { last: read.value }));
  });
}
begin();
onAccount((account) => account?.user.id !== me && begin());

/** An answer goes behind its question, also when the member has begun anew meanwhile. */
function withAnswer({ turns, last }: State, question: Turn, answer: Turn): Partial<State> {
  if (turns.includes(question)) return { turns: withTurn(turns, answer) };
  return last.includes(question) ? { last: withTurn(last, answer) } : {};
}

/** Tells whether the question can be let go: false when no answer came. */
async function ask(question: string): Promise<boolean> {
  const text = question.trim();
  if (!text || isBusy(state.get())) return true;
  running?.abort();
  const asking = new AbortController();
  running = asking;
  const before = state.get().turns;
  const last = before.at(-1);
  const again = last?.role === 'user' && last.text === text;
  const asked = again ? last : newTurn('u', text);
  const turns = again ? before : [...before, asked];
  change({ turns, asked, error: '', streaming: null, revealing: null });
  const messages = messagesOf(turns, 12);
  const answer = newTurn('m', '');
  /** Changes nothing once the member has asked something else. */
  const put = (next: Parameters<typeof change>[0]) => {
    if (running === asking) change(next);
  };
  let drawn = 0;
  let end: Record<string, unknown> = {};
  let failed = false;
  const fail = (error: string) => {
    // No lost network leaves somebody in danger without an answer.
    if (inDanger(text)) {
      put((now) => withAnswer(now, asked, newTurn('m', DANGER_ANSWER)));
      return;
    }
    failed = running === asking;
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
      put((now) => ({ ...withAnswer(now, asked, { ...answer }), streaming: answer.id }));
    },
    undefined,
    asking.signal,
  );
  if (answer.text) {
    put((now) => ({
      ...withAnswer(now, asked, { ...answer }),
      left: numberOf(end.left) ?? now.left,
    }));
  } else if (!asking.signal.aborted) {
    const error = streamed.error ?? textOf(end.error);
    if (error) fail(error);
    else {
      const { data, error: refused } = await callFunction('assistant', { messages });
      const said = textOf(data?.text);
      if (said) {
        const turn = newTurn('m', said);
        put((now) => ({
          ...withAnswer(now, asked, turn),
          revealing: turn.id,
          left: numberOf(data?.left) ?? now.left,
        }));
      } else fail(refused ?? FAILED);
    }
  }
  put({ asked: null, streaming: null });
  if (running === asking) running = null;
  return !failed;
}

const setAside = () =>
  change(({ talk, turns, last }) => ({
    talk: talk + 1,
    turns: [],
    last: turns.length ? turns : last,
    error: '',
    revealing: null,
  }));

/** The conversation with Veyla: asks, follows the answer as it streams, also while its screen is left, and keeps both. */
export const conversation = {
  use() {
    const now = state.use();
    return { ...now, busy: isBusy(now) };
  },
  now: state.get,
  ask,
  startNew() {
    stop();
    setAside();
  },
  /** The screen starts empty. What is still being answered goes on in the conversation that was set aside. */
  open() {
    setAside();
    change({ left: null });
  },
  goOn: () => change((now) => ({ turns: now.last, last: [] })),
  revealed: () => change({ revealing: null }),
  clearError: () => change({ error: '' }),
  /** Another member may be here by the end of a call: what was said belongs to its own conversation. */
  addCall: (talk: number, call: Turn[]) =>
    change((now) => (now.talk === talk ? { turns: withCall(now.turns, call) } : {})),
};
