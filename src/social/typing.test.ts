import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { heard, stillTyping, tells, typingLine, typingRooms } from '#/social/typing';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { testMember } from '../../local/testMember.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
});
afterAll(() => host.close());

const soon = (check: () => void) => vi.waitFor(check, { timeout: 10_000, interval: 20 });

describe('typing', () => {
  it('reaches the members in the room, under the name of who types, and nobody outside it', async () => {
    const members = await Promise.all([testMember(host), testMember(host)]);
    const [ann, ben] = members.map(({ client }) => typingRooms(client as never));
    const signals: { id?: string; stop?: boolean }[] = [];
    const leaveEarly = ben!.listen('church', () => {});
    const leave = ben!.listen('church', (heardNow) => signals.push(heardNow ?? {}));
    ben!.listen('dm-a-b', () => signals.push({ id: 'wrong room' }));
    ann!.listen('church', () => {});
    const guest = typingRooms(host.client() as never);
    guest.listen('church', () => signals.push({ id: 'to a guest' }));
    // The first listener's going must not end the room for the second.
    leaveEarly();
    const asBen = { id: members[1]!.id, stop: false };
    await soon(() => {
      guest.say('church', { id: 'guest', stop: false });
      ann!.say('church', asBen);
      expect(signals.length).toBeGreaterThan(0);
    });
    await members[0]!.client.getChannels()[0]!.send({ type: 'broadcast', event: 'typing', payload: asBen });
    ann!.say('church', { ...asBen, stop: true });
    await soon(() => expect(signals.at(-1)!.stop).toBe(true));
    expect(new Set(signals.map(({ id }) => id))).toEqual(new Set([members[0]!.id]));
    leave();
  });

  it.each([
    ['who begins', true, 9000, 0, 2, true],
    ['who goes on', true, 9000, 7000, 0, false],
    ['who has gone on for a while', true, 9000, 6800, 0, true],
    ['a fourth', true, 9000, 0, 3, false],
    ['who stops', false, 9000, 8000, 3, true],
    ['who never told', false, 9000, 0, 0, false],
  ])('%s tells the room, or is silent', (_, on, now, said, others, expected) => {
    expect(tells(on, now, said, others)).toBe(expected);
  });

  it('keeps a list of who types', () => {
    let typists = heard(new Map(), { id: 'a' }, 0);
    typists = heard(typists, { id: 'b' }, 3000);
    typists = heard(typists, undefined, 3000);
    const ids = (now: typeof typists) => [...now.keys()].join(' ');
    expect(ids(typists)).toBe('a b');
    expect(ids(stillTyping(typists, 4999))).toBe('a b');
    expect(ids(stillTyping(typists, 5000))).toBe('b');
    expect(ids(heard(typists, { id: 'b', stop: true }, 3100))).toBe('a');
    expect(typingLine(['Ann', 'Ben'])).toBe('Ann and Ben are typing');
    expect(typingLine(['Ann', 'Ben', 'Cat'])).toBe('3 people are typing');
  });
});
