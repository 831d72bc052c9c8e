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
/** Conversations that are kept for the way back: as many as it has places. */
const MOST = 16;

interface State {
  /** The number of this conversation, by which the way back finds it. */
  talk: number;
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
  talk: 0,
  turns: [],
  last: [],
  busy: false,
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

let talks = 0;
/** Earlier conversations that the way back may lead to, by their numbers. */
const before = new Map<number, Turn[]>();

let storing: ReturnType<typeof setTimeout> | undefined;
function store() {
  clearTimeout(storing);
  storing = undefined;
  const { turns } = state.get();
  if (turns.length) changeKept(member.veylaTalk, () => turns.slice(-KEPT)).catch(() => {});
}
state.subscribe((now, then) => {
  if (now.turns === then.turns && now.streaming === then.streaming) return;
  // A growing answer changes many times a second, so it is stored only now and then.
  if (now.streaming) storing ??= setTimeout(store, STORE);
  else store();
});

/** Ends the answer that is arriving; what has come of it stays. */
function stop() {
  running?.abort();
  running = null;
  change({ busy: false, streaming: null });
}

let me: string | undefined;
/** A conversation belongs to its member: the next one on this phone begins anew. */
function begin() {
  const mine = accountNow()?.user.id;
  me = mine;
  running?.abort();
  running = null;
  before.clear();
  // All at once: a change of what was said to the member before would be stored as this one's.
  state.set({ ...START, talk: ++talks });
  readKept(member.veylaTalk).then((read) => {
    if (read.state === 'read' && me === mine) change((now) => (now.turns.length ? {} : { last: read.value }));
  });
}
begin();
onAccount((account) => account?.user.id !== me && begin());

/** Tells whether the question can be let go: false when no answer came. */
async function ask(question: string): Promise<boolean> {
  const text = question.trim();
  if (!text || running) return true;
  const asking = new AbortController();
  running = asking;
  const before = state.get().turns;
  const last = before.at(-1);
  const again = last?.role === 'user' && last.text === text;
  const asked = again ? before : [...before, newTurn('u', text)];
  change({ turns: asked, busy: true, error: '' });
  const messages = messagesOf(asked, 12);
  const answer = newTurn('m', '');
  /** Changes nothing once this question was stopped or left behind. */
  const put = (next: Parameters<typeof change>[0]) => {
    if (running === asking) change(next);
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
      put((now) => ({ turns: withTurn(now.turns, { ...answer }), streaming: answer.id }));
    },
    undefined,
    asking.signal,
  );
  if (answer.text) {
    put((now) => ({
      turns: withTurn(now.turns, { ...answer }),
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
          turns: [...now.turns, turn],
          revealing: turn.id,
          left: numberOf(data?.left) ?? now.left,
        }));
      } else fail(refused ?? FAILED);
    }
  }
  put({ busy: false, streaming: null });
  if (running === asking) running = null;
  return !failed;
}

function startNew() {
  stop();
  const { talk, turns, last } = state.get();
  before.set(talk, turns);
  before.delete(talks - MOST);
  change({ talk: ++talks, turns: [], last: turns.length ? turns : last, error: '', revealing: null });
}

/** The conversation with Veyla: asks, follows the answer as it streams, also while its screen is left, and keeps both. */
export const conversation = {
  use: () => state.use(),
  now: state.get,
  ask,
  stop,
  startNew,
  /** The screen was opened anew, or the way back leads to the conversation with this number. */
  open(talk: number | undefined) {
    if (talk === state.get().talk) return;
    startNew();
    const turns = talk && before.get(talk);
    change(turns ? { talk, turns } : { left: null });
  },
  goOn: () => change((now) => ({ turns: now.last, last: [] })),
  revealed: () => change({ revealing: null }),
  clearError: () => change({ error: '' }),
  /** Another member may be here by the end of a call: what was said belongs to its own conversation. */
  addCall: (talk: number, call: Turn[]) =>
    change((now) => (now.talk === talk ? { turns: withCall(now.turns, call) } : {})),
};
