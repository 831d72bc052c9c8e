import { expect, test } from 'vitest';
import { amountOf, classOf, type GiftRow, receiptText, summary } from '#/church/give/gifts';
import {
  type Gift,
  giverOf,
  NEW_GIFT,
  problemOf,
  spaced,
  withCurrency,
  withGiver,
  withMethod,
} from '#/church/give/options';
import { dayFrom } from '#/church/give/pledge';
import type { AccountRecord } from '#/core/account';
import { cursorIn, grouped, typedAmount } from '#/core/amount';

test('mobile money and shillings belong together', () => {
  const dollars = withCurrency(NEW_GIFT, 'USD');
  expect(dollars).toMatchObject({ currency: 'USD', method: 'card' });
  expect(withMethod(dollars, 'mobile')).toMatchObject({ currency: 'UGX', method: 'mobile' });
  expect(withCurrency(withMethod(NEW_GIFT, 'card'), 'UGX').method).toBe('card');
});

test('typed amounts, days and numbers', () => {
  const digits = (text: string) => typedAmount(text).digits;
  expect(['1,000', '0050', 'abc', '0', ',5'].map((text) => digits(text))).toEqual([
    '1000',
    '50',
    '',
    '0',
    '',
  ]);
  // Nobody gives a hundred times what they meant.
  for (const text of ['12.50', '12,50', '12,5', '12.', '12,', '12.50 '])
    expect(digits(text), text).toBe('12');
  for (const text of ['50.000', '50,000', '50,000.00/=', 'Shs. 50,000'])
    expect(digits(text), text).toBe('50000');
  // Key by key, as the field shows it: a third figure makes thousands, and one that is deleted makes hundreds. Whatever is
  // corrected further in front, the cursor stays there.
  const press = (field: string, keys: string) => {
    let now = typedAmount(field.replace('|', ''));
    let at = field.indexOf('|');
    for (const key of keys) {
      const back = key === '<' ? 1 : 0;
      const front = now.shown.slice(0, at - back) + (back ? '' : key);
      now = typedAmount(front + now.shown.slice(at), now);
      at = cursorIn(now, front.length);
    }
    return `${now.shown.slice(0, at)}|${now.shown.slice(at)}`;
  };
  for (const [field, keys, shown] of [
    ['|', '12,50', '12,50|'],
    ['|', '12,500', '12,500|'],
    ['|', '1,000,000', '1,000,000|'],
    ['|', '50.000', '50,000|'],
    ['|', '.50', '.50|'],
    ['1,000|', '<', '100|'],
    ['12,50|', '<<', '12,|'],
    ['1,000|', '5', '10,005|'],
    ['1,1|50,000', '<2', '1,2|50,000'],
    ['1|0,000', '<2', '2|0,000'],
    ['12,|000', '<<', '1|,000'],
    ['1|2,50', '34', '1,34|2,50'],
  ] as const)
    expect(press(field, keys), `${field} ${keys}`).toBe(shown);
  // A phone that is busy hears of a second key before it shows what the first has made of the amount.
  expect(typedAmount('1,0', typedAmount('1,00', typedAmount('1,000'))).digits).toBe('10');
  expect(['1000', '', '0'].map(grouped)).toEqual(['1,000', '', '0']);
  expect(['31', '0', '', '7'].map(dayFrom)).toEqual([28, 1, 1, 7]);
  expect(['0770000000', '077'].map(spaced)).toEqual(['0770 000 000', '077']);
});

test('the first thing missing is named', () => {
  const gift: Gift = { ...NEW_GIFT, amount: '5000', first: 'Ruth', email: ' ruth@example.org ' };
  expect(problemOf(gift)).toBeNull();
  expect(problemOf(NEW_GIFT)).toBe('Enter an amount.');
  expect(problemOf({ ...gift, amount: '0' })).toBe('Enter an amount.');
  expect(problemOf({ ...gift, first: ' ' })).toBe('Enter your first name.');
  for (const email of ['ruth@example', 'ru th@example.org']) {
    expect(problemOf({ ...gift, email })).toMatch(/^Enter a valid email/);
  }
});

test('a form is filled for its member, and never with the details of the one before', () => {
  const account = (name: string, email: string) =>
    giverOf({ user: { id: email, email }, profile: { name, phone: null } } as AccountRecord);
  const nobody = giverOf(null);
  const anna = account(' Anna  Mary Lule ', 'anna@example.org');
  const hers = withGiver({ ...NEW_GIFT, phone: '077' }, anna, nobody);
  expect(hers).toMatchObject({ first: 'Anna', last: 'Mary Lule', email: 'anna@example.org', phone: '077' });
  const next = withGiver({ ...hers, first: 'Joy' }, account('Ben', 'ben@example.org'), anna);
  expect(next).toMatchObject({ first: 'Joy', last: '', email: 'ben@example.org', phone: '077' });
  expect(withGiver(hers, nobody, anna)).toMatchObject({ first: '', last: '', email: '' });
});

const row = (more: Partial<GiftRow>): GiftRow => ({
  id: '1',
  tx_ref: 'ho-1',
  amount: 999.6,
  currency: 'UGX',
  reason: 'tithe',
  status: 'paid',
  created_at: '2026-06-01T09:00:00Z',
  paid_at: '2026-06-01T09:01:00Z',
  name: null,
  ...more,
});

test('gifts are counted by what arrived', () => {
  const gifts = [
    row({}),
    row({ paid_at: '2025-12-01T09:00:00Z' }),
    row({ currency: 'USD', amount: 12.5 }),
    row({ status: 'failed' }),
    row({ status: 'failed', paid_at: null }),
    row({ status: 'pending', paid_at: null }),
  ];
  expect(gifts.map(classOf)).toEqual(['received', 'received', 'received', 'received', 'failed', 'waiting']);
  expect(summary(gifts, 2026)).toEqual({ total: 'UGX 1,999', count: 4 });
  expect(gifts.slice(0, 3).map(amountOf)).toEqual(['UGX 1,000', 'UGX 1,000', 'USD 12.5']);
  expect(receiptText(gifts[0]!, 'Ruth').split('\n')).toContain('For: Tithe');
});
