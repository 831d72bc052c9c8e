import { expect, test } from 'vitest';
import {
  type CallEffect,
  type CallEvent,
  type CallRow,
  type CallState,
  callLogBody,
  step,
} from '#/calls/call';

const ann = { id: 'ann', name: 'Ann Lule', avatar_path: null, is_verified: false };
const NOW = 1_000_000;
const row = (change: Partial<CallRow> = {}): CallRow => ({
  id: 'c1',
  caller: 'me',
  callee: 'ann',
  status: 'ringing',
  video: false,
  created_at: '',
  ringing_at: null,
  ...change,
});
const theirs = row({ caller: 'ann', callee: 'me' });
const session = { url: 'u', token: 't' };

const start = { type: 'start', id: 'c1', partner: ann, video: false } as const;
const started: CallEvent = { type: 'started', id: 'c1', call: row(), session };
const again: CallEvent = { ...start, id: 'c2' };
const rings = { type: 'ring', call: theirs, partner: ann, age: 10_000 } as const;
const joined: CallEvent = { type: 'joined', id: 'c1', session };
/** They were ringing this phone. */
const mutual: CallEvent = { ...started, call: { ...theirs, id: 'c9' } };
const met: CallEvent = { type: 'met', now: NOW };
const news = (change: Partial<CallRow>): CallEvent => ({ type: 'row', row: row(change), now: NOW + 5000 });
const theirNews = (status: string): CallEvent => ({ type: 'row', row: { ...theirs, status }, now: NOW });
const over = (text?: string): CallEvent => ({ type: 'end', text, now: NOW + 5000 });
const time = (of: 'ringing' | 'end'): CallEvent => ({ type: 'time', id: 'c1', of });
const answer: CallEvent = { type: 'answer' };
const decline: CallEvent = { type: 'decline' };

/** What the member sees. */
function look(state: CallState | null): string {
  if (!state) return 'idle';
  if (state.ended) return state.ended;
  if (state.incoming) return state.hidden ? 'rings in a bar' : 'rings';
  if (state.connecting) return 'connecting';
  if (state.answered) return 'talking';
  return state.ringing ? 'they ring' : 'calling';
}
const said = (effect: CallEffect): string | null => {
  if (effect.do === 'tell') return [effect.action, effect.id, effect.to].filter(Boolean).join(' ');
  return effect.do === 'log' ? effect.body : null;
};

function play(events: CallEvent[]) {
  let state: CallState | null = null;
  const effects: CallEffect[] = [];
  for (const event of events) {
    const [next, more] = step(state, event);
    state = next;
    effects.push(...more);
  }
  return { looks: look(state), said: effects.map(said).filter(Boolean), effects, state };
}

const MISSED = '📞 Missed voice call';

test('whatever happens in whatever order, the phone shows what is true, and tells and logs it once', () => {
  const cases: [what: string, events: CallEvent[], looks: string, said?: string[]][] = [
    ['a call goes out', [start, started], 'calling'],
    ['the other phone rings', [start, started, news({ ringing_at: 'now' })], 'they ring'],
    ['they talk', [start, started, met], 'talking'],
    ['and hang up', [start, started, met, over()], 'idle', ['📞 Voice call · 0:05', 'call_end c1']],
    ['the phone is handed on while they talk', [start, started, met, { type: 'handed on' }], 'idle'],
    ['no answer', [start, started, over('No answer')], 'No answer', [MISSED, 'call_end c1']],
    [
      'the end comes back as news',
      [start, started, over('No answer'), news({ status: 'missed' })],
      'No answer',
      [MISSED, 'call_end c1'],
    ],
    [
      'declined, told twice',
      [start, started, news({ status: 'declined' }), news({ status: 'declined' })],
      'Ann declined the call',
      [MISSED, 'call_end c1'],
    ],
    [
      'the last screen has been read',
      [start, started, over('No answer'), time('end')],
      'idle',
      [MISSED, 'call_end c1'],
    ],
    ['news of another call', [start, started, news({ id: 'c9', status: 'declined' })], 'calling'],

    ['given up before the server answered', [start, over(), started], 'idle', ['call_end c1 ann']],
    [
      'given up and called again, and the first answer comes late',
      [start, over(), again, started],
      'connecting',
      ['call_end c1 ann'],
    ],
    [
      'the same, the first answer last',
      [start, over(), again, { type: 'started', id: 'c2', call: row({ id: 'c2' }), session }, started],
      'calling',
      ['call_end c1 ann'],
    ],
    [
      'no answer from the server, which may have rung them all the same',
      [start, { type: 'not started', id: 'c1' }],
      'idle',
      ['call_end c1 ann'],
    ],
    [
      'the start failed after it was given up',
      [start, over(), { type: 'not started', id: 'c1' }],
      'idle',
      ['call_end c1 ann'],
    ],
    ['calls somebody else instead', [start, started, again], 'connecting', [MISSED, 'call_end c1']],
    ['calls while talking', [start, started, met, again], 'talking'],
    ['rings while calling', [start, started, { ...rings, call: { ...theirs, id: 'c2' } }], 'calling'],
    ['both ring each other', [start, mutual], 'talking'],
    [
      'both ring each other, then hang up: the other phone logs',
      [start, mutual, over()],
      'idle',
      ['call_end c9'],
    ],

    ['somebody calls', [rings], 'rings', ['call_ringing c1']],
    ['answered', [rings, answer, joined], 'talking', ['call_ringing c1']],
    [
      'answered on the bar',
      [rings, { type: 'hide', hidden: true }, answer],
      'connecting',
      ['call_ringing c1'],
    ],
    ['put aside', [rings, { type: 'hide', hidden: true }], 'rings in a bar', ['call_ringing c1']],
    ['declined', [rings, decline], 'idle', ['call_ringing c1', 'call_decline c1']],
    ['declined twice', [rings, decline, decline], 'idle', ['call_ringing c1', 'call_decline c1']],
    ['nobody answers', [rings, time('ringing')], 'idle', ['call_ringing c1']],
    [
      'the time to ring ends after the answer',
      [rings, answer, joined, time('ringing')],
      'talking',
      ['call_ringing c1'],
    ],
    ['the caller gives up', [rings, theirNews('missed')], 'idle', ['call_ringing c1']],
    ['another phone of the member answers', [rings, theirNews('answered')], 'idle', ['call_ringing c1']],
    [
      'answered after the caller gave up',
      [rings, answer, { type: 'not joined', id: 'c1', text: '' }],
      'This call has ended.',
      ['call_ringing c1'],
    ],
    [
      'its news must not hide why',
      [rings, answer, { type: 'not joined', id: 'c1', text: '' }, theirNews('missed')],
      'This call has ended.',
      ['call_ringing c1'],
    ],
    [
      'answered at the moment in which the caller gives up',
      [rings, answer, joined, theirNews('ended')],
      'Call ended',
      ['call_ringing c1', 'call_end c1'],
    ],
    [
      'given up before the answer is through',
      [rings, answer, theirNews('missed')],
      'connecting',
      ['call_ringing c1'],
    ],
    ['hung up while answering', [rings, answer, over(), joined], 'idle', ['call_ringing c1', 'call_end c1']],
    [
      'an old last screen takes no new call away',
      [start, started, over('No answer'), again, time('end')],
      'connecting',
      [MISSED, 'call_end c1'],
    ],
  ];
  for (const [what, events, looks, words = []] of cases) {
    const played = play(events);
    expect([played.looks, played.said], what).toEqual([looks, words]);
  }
});

test('the phone shakes while it rings in sight, and no longer than the caller waits', () => {
  const shakes = (events: CallEvent[]) =>
    play(events).effects.findLast((one) => one.do === 'vibrate' || one.do === 'be still')?.do;
  expect(shakes([rings])).toBe('vibrate');
  const quiet: CallEvent[] = [
    { type: 'hide', hidden: true },
    answer,
    decline,
    time('ringing'),
    theirNews('missed'),
  ];
  for (const event of quiet) expect(shakes([rings, event]), event.type).toBe('be still');
  expect(shakes([rings, { type: 'hide', hidden: true }, { type: 'hide', hidden: false }])).toBe('be still');
  const waits = (age: number) => play([{ ...rings, age }]).effects.find((one) => one.do === 'wait')?.ms;
  expect([waits(10_000), waits(60_000)]).toEqual([52_000, 5000]);
});

test('the line in the conversation counts from the moment both were there', () => {
  const cases: [video: boolean, seconds: number | null, body: string][] = [
    [false, 0.3, '📞 Voice call · 0:01'],
    [false, 59.6, '📞 Voice call · 1:00'],
    [true, 62 * 60 + 5, '📹 Video call · 62:05'],
    [true, null, '📹 Missed video call'],
  ];
  for (const [video, seconds, body] of cases) {
    const answeredAt = seconds === null ? undefined : NOW - seconds * 1000;
    expect(callLogBody({ video, answeredAt }, NOW)).toBe(body);
  }
});
