import { expect, test } from 'vitest';
import { unitsFor } from '#/shepherds/chooser/choosing';
import type { Unit } from '#/shepherds/types';

test('a unit is found by its last word, also with the blank that a phone’s keyboard puts behind it', () => {
  const units = [
    { id: 'hill', kind: 'oc', name: 'Hill Community', area: 'Kikoni' },
    { id: 'river', kind: 'oc', name: 'River Community', area: 'Banda' },
  ] as Unit[];
  const found = (search: string) =>
    unitsFor(units, 'ann', { kind: 'oc', institution: null, search }).map(({ id }) => id);
  expect(found('kikoni ')).toEqual(['hill']);
  expect(found(' ')).toEqual(['hill', 'river']);
});
