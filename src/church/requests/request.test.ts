import { expect, test } from 'vitest';
import { messageOf, requestOf, senderOf } from '#/church/requests/request';

const text = 'Pray';

test.each([
  [{ name: ' Ann ', hidden: false }, '07', 'Ann\u00a0· 07', 'Ann (07)'],
  [{ name: ' Ann ', hidden: false }, '', 'Ann', 'Ann'],
  [{ name: ' ', hidden: false }, '07', 'Name kept private\u00a0· 07', 'Name kept private'],
  [{ name: 'Ann', hidden: true }, '07', 'Name kept private', 'Name kept private'],
])('of %o with the phone "%s" leaders read "%s"', (form, phone, sender, from) => {
  expect(senderOf(requestOf({ ...form, text }, phone))).toBe(sender);
  expect(messageOf({ ...form, text }, phone)).toContain(`\nFrom: ${from}\n\nPray`);
});
