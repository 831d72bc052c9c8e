import { expect, test } from 'vitest';
import { type Appointed, appointmentOf, linesOf } from '#/shepherds/leaders/directory';

const leader = (user_id: string, role: string) => ({ user_id, role, name: user_id }) as Appointed;
const leaders = [leader('ann', 'oc_shepherd'), leader('bob', 'finance'), leader('cy', 'astronaut')];

test('leaders stand under their level; one of an unknown role under none', () => {
  const shown = (role: 'finance' | null) =>
    linesOf(leaders, role).map((line) => ('leader' in line ? line.leader.name : line.heading));
  expect(shown(null)).toEqual(['Senior leadership', 'bob', 'Shepherds', 'ann']);
  expect(shown('finance')).toEqual(['Senior leadership', 'bob']);
});

test('whoever leads already keeps their appointment; anybody else begins as a shepherd', () => {
  expect(appointmentOf({ id: 'bob', name: 'Bob' }, leaders).role).toBe('finance');
  expect(appointmentOf({ id: 'dan', name: 'Dan' }, leaders)).toMatchObject({
    role: 'oc_shepherd',
    active: true,
  });
});
