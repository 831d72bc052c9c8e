import { expect, test } from 'vitest';
import {
  alreadyHere,
  chatNumber,
  countIn,
  faultOf,
  fits,
  newPerson,
  type PersonRow,
  rowOf,
} from '#/shepherds/people/person';

const person = { ...newPerson('u'), full_name: 'Anna Müller', phone: '0600 000 200', consent: true };

test('no number is kept without a yes to it', () => {
  const fault = (more: object) => faultOf({ ...person, ...more });
  expect(fault({ full_name: ' A ' })).toBe('Write the person’s name.');
  expect(fault({ consent: false })).toMatch(/^Ask the person first/);
  expect([fault({ consent: false, phone: ' ' }), fault({}), fault({ phone: null })]).toEqual([
    null,
    null,
    null,
  ]);
});

test('only what the form holds is stored', () => {
  const old = { ...person, id: 'x', full_name: ' Anna ', phone: ' ', note: '', assigned_to: 'y' };
  expect(rowOf(old)).toEqual({ ...person, full_name: 'Anna', phone: null, note: null });
});

test('those who may be registered already are named', () => {
  const found = [
    { full_name: 'Anna', unit_name: 'Hill', same_phone: true },
    { full_name: 'Ann', unit_name: 'River', same_phone: false },
  ];
  expect(alreadyHere(found)).toBe(
    'Already registered: Anna (Hill, same phone); Ann (River). If this is a different person, tap Add again.',
  );
});

test.each([
  ['0600 000 200', '256600000200'],
  ['+256 600', '256600'],
  ['44 20', '4420'],
])('the chat of %s is at %s', (phone, number) => expect(chatNumber(phone, '256')).toBe(number));

test('the list narrows by standing, unit and words', () => {
  const among = (group: 'follow' | 'guests' | 'members', unit: string | null, search: string) =>
    fits(person as PersonRow, { group, unit, search });
  expect(among('follow', null, ' müll')).toBe(true);
  expect(among('guests', 'u', '000 2')).toBe(true);
  expect([among('members', null, ''), among('guests', 'v', ''), among('guests', 'u', 'bob')]).not.toContain(
    true,
  );
});

test('counts add up over standings', () => {
  const counts = [
    { status: 'new', category: 'convert', people: 2 },
    { status: 'active', category: 'convert', people: 5 },
    { status: 'needs_follow_up', category: 'member', people: 1 },
  ];
  expect((['all', 'follow', 'converts', 'guests'] as const).map((key) => countIn(counts, key))).toEqual([
    8, 3, 7, 0,
  ]);
});
