import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { askCall, askMeeting } from '#/calls/server';
import { callFunction } from '#/core/functions';

vi.mock('#/core/functions', () => ({ callFunction: vi.fn() }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const never = new Promise<never>(() => {});
const good = { data: { call: 'c1' } };
const offline = { error: 'No connection' };
const broken = { error: 'The server answered 500. Try again.', status: 500 };
const missing = { error: 'The server answered 404. Try again.', status: 404 };
const refused = { error: 'Joan is on another call.', said: 'Joan is on another call.', status: 409 };

const keepOn = (body: object) => askCall(body, () => true);
const giveUp = (body: object) => askCall(body, () => false);

const TOO_SLOW = /^Your internet is too slow/;
const NO_START = /^The call could not start/;

test.each([
  ['answered at once', keepOn, [good], { call: 'c1' }],
  ['lost once', keepOn, [offline, good], { call: 'c1' }],
  ['late once', keepOn, [never, good], { call: 'c1' }],
  ['lost twice', keepOn, [offline, offline], NO_START],
  ['late twice', keepOn, [never, never], TOO_SLOW],
  ['refused: no second try', keepOn, [refused], /^Joan is on another call/],
  ['broken: no second try', keepOn, [broken], NO_START],
  ['lost, and not wanted any more', giveUp, [offline], NO_START],
  ['a meeting without a network', askMeeting, [offline], /^Meetings are not working/],
  ['a meeting on a backend without the function', askMeeting, [missing], /^Meetings are not set up/],
  ['a meeting that is refused', askMeeting, [refused], /^Joan is on another call/],
])('%s', async (_, ask, answers, end) => {
  const asked = vi.mocked(callFunction).mockReset();
  for (const answer of answers) asked.mockReturnValueOnce(Promise.resolve(answer));
  const result = ask({ action: 'call_start' }).catch((error: Error) => error.message);
  await vi.advanceTimersByTimeAsync(40_000);
  if (end instanceof RegExp) expect(await result).toMatch(end);
  else expect(await result).toEqual(end);
  expect(asked).toHaveBeenCalledTimes(answers.length);
});
