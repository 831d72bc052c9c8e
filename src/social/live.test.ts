import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import type { Backend } from '#/core/backend';
import { isOnline, presenceKeeper, seenLine } from '#/social/presence';
import { heard, stillTyping, typingLine, typingRooms } from '#/social/typing';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { type TestMember, testMember } from '../../local/testMember.ts';

let host: TestHost;
const clients: TestMember['client'][] = [];
beforeAll(async () => {
  host = await testHost();
});
afterAll(async () => {
  await Promise.all(clients.map((client) => client.removeAllChannels()));
  await host.close();
});

/** One running app: its presence, and its way to the background and back. */
function phone(client: TestMember['client'], key: string, name?: string) {
  let front = true;
  const heardBy: ((front: boolean) => void)[] = [];
  const keeper = presenceKeeper(client as unknown as Backend, {
    isForeground: () => front,
    onStateChange: (fn) => heardBy.push(fn),
  });
  clients.push(client);
  keeper.start(key, name ? { id: key, name } : {});
  return {
    ...keeper,
    go(to: boolean) {
      front = to;
      for (const hear of heardBy) hear(to);
    },
  };
}

type Phone = ReturnType<typeof phone>;

const soon = (check: () => void) => vi.waitFor(check, { timeout: 10_000, interval: 20 });

describe('presence', () => {
  it('is right on every phone with fifty members', async () => {
    const members = await Promise.all(Array.from({ length: 50 }, () => testMember(host)));
    const phones = members.map(({ id, client }, at) => phone(client, id, `Member ${at}`));
    const guest = phone(host.client(), 'guest-1');
    const all = [...phones, guest];
    await soon(() => expect(all.map(({ online }) => online.size)).toEqual(all.map(() => 51)));
    expect(guest.people.get('guest-1')?.id).toBeUndefined();

    // A new card, and a second phone of the same member: neither may keep the member here for ever.
    const [ann, ben, ...others] = phones;
    const annId = members[0]!.id;
    const second = phone(host.client(), annId, 'Ann on her tablet');
    ann!.start(annId, { id: annId, name: 'Ann' });
    await soon(() => expect(others.every(({ people }) => people.get(annId)?.name === 'Ann')).toBe(true));
    second.go(false);
    ben!.go(false);
    await soon(() =>
      expect(others.every(({ online }) => online.size === 50 && online.has(annId))).toBe(true),
    );
    ann!.go(false);
    await soon(() =>
      expect(others.every(({ online }) => online.size === 49 && !online.has(annId))).toBe(true),
    );
    ann!.go(true);
    await soon(() => expect(others.every(({ people }) => people.get(annId)?.name === 'Ann')).toBe(true));

    // What changes while a phone has no connection is right when it is back: one member left, another has come with
    // a second phone, and lays it down again later.
    const [lonely, witness, gone, twice] = others as [Phone, Phone, Phone, Phone];
    const twiceId = members[5]!.id;
    const { realtime } = members[2]!.client;
    await realtime.disconnect();
    gone.go(false);
    const tablet = phone(host.client(), twiceId, 'On the tablet');
    await soon(() => expect(witness.people.get(twiceId)?.name).toBe('On the tablet'));
    realtime.connect();
    await soon(() => expect(lonely.people.get(twiceId)?.name).toBe('On the tablet'));
    tablet.go(false);
    await soon(() => expect(witness.people.get(twiceId)?.name).toBe('Member 5'));
    await soon(() => expect([...lonely.online].sort()).toEqual([...witness.online].sort()));
    expect(lonely.online.has(twiceId)).toBe(true);
    twice.go(false);

    // Another member signs in on the phone: the old one is gone, and nobody is shown before the new list.
    const next = await testMember(host);
    lonely.start(next.id, { id: next.id, name: 'Next' });
    expect(lonely.online.size).toBe(0);
    await soon(() => expect(lonely.online.has(next.id)).toBe(true));
    await soon(() => expect(witness.online.has(members[2]!.id)).toBe(false));
  });

  it('tells when a member was last here', () => {
    const now = new Date(2026, 1, 13, 15, 0);
    const line = (...parts: [number, number, number, number, number]) =>
      seenLine(new Date(...parts).toISOString(), now);
    expect(line(2026, 1, 13, 0, 5)).toBe('last seen today at 12:05 AM');
    expect(line(2026, 1, 12, 12, 30)).toBe('last seen yesterday at 12:30 PM');
    expect(line(2026, 1, 10, 9, 0)).toBe('last seen Tuesday at 9:00 AM');
    expect(line(2026, 1, 3, 9, 0)).toBe('last seen 3 Feb');
    expect(line(2025, 1, 3, 9, 0)).toBe('last seen 3 Feb 2025');
    expect(seenLine(null)).toBe('');
  });

  it('counts a member as online for 90 seconds after a sign of life', () => {
    const seen = (seconds: number) => new Date(1_000_000 - seconds * 1000).toISOString();
    const nobody = new Set<string>();
    expect(isOnline('a', seen(89), nobody, 1_000_000)).toBe(true);
    expect(isOnline('a', seen(90), nobody, 1_000_000)).toBe(false);
    expect(isOnline('a', seen(700_000), new Set(['a']), 1_000_000)).toBe(true);
  });
});

describe('typing', () => {
  it('reaches the other members in the room, and nobody outside it', async () => {
    const members = await Promise.all([testMember(host), testMember(host)]);
    const [ann, ben] = members.map(({ client }) => typingRooms(client as never));
    const signals: unknown[] = [];
    const signal = { id: 'a', stop: false };
    const leaveEarly = ben!.listen('church', () => {});
    const leave = ben!.listen('church', (heardNow) => signals.push(heardNow));
    ben!.listen('dm-a-b', () => signals.push('wrong room'));
    ann!.listen('church', () => signals.push('echo'));
    const guest = typingRooms(host.client() as never);
    guest.listen('church', () => signals.push('to a guest'));
    // The first listener's going must not end the room for the second.
    leaveEarly();
    await soon(() => {
      guest.say('church', { id: 'guest', stop: false });
      ann!.say('church', signal);
      expect(signals.length).toBeGreaterThan(0);
    });
    expect(new Set(signals.map((each) => JSON.stringify(each)))).toEqual(new Set([JSON.stringify(signal)]));
    leave();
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
