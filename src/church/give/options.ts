import type { AccountRecord } from '#/core/account';
import type { IconName } from '#/core/Icon';

export type Method = 'mobile' | 'card';

export const OTHERS = 'Others';
export const REASONS: { key: string; icon: IconName }[] = [
  { key: 'Offering', icon: 'gift' },
  { key: 'Tithe', icon: 'pie-chart' },
  { key: 'Seed', icon: 'leaf' },
  { key: 'First Fruits', icon: 'nutrition' },
  { key: 'Thanksgiving', icon: 'happy' },
  { key: 'Missions', icon: 'globe-outline' },
  { key: 'Building', icon: 'business' },
  { key: OTHERS, icon: 'ellipsis-horizontal-circle-outline' },
];

export const CURRENCIES = [
  {
    code: 'UGX',
    flag: '🇺🇬',
    name: 'Uganda shilling',
    quick: [10_000, 20_000, 50_000, 100_000, 200_000, 500_000],
  },
  { code: 'USD', flag: '🇺🇸', name: 'US dollar', quick: [5, 10, 25, 50, 100, 200] },
  { code: 'KES', flag: '🇰🇪', name: 'Kenya shilling', quick: [500, 1000, 2000, 5000, 10_000, 20_000] },
  { code: 'GBP', flag: '🇬🇧', name: 'British pound', quick: [5, 10, 20, 50, 100, 200] },
  { code: 'EUR', flag: '🇪🇺', name: 'Euro', quick: [5, 10, 20, 50, 100, 200] },
] as const;
export type Currency = (typeof CURRENCIES)[number]['code'];

/** What the form holds; the amount as digits only. */
export interface Gift {
  currency: Currency;
  amount: string;
  /** The chosen chip, and the words that are sent. */
  chip: string;
  reason: string;
  method: Method;
  first: string;
  last: string;
  email: string;
  phone: string;
}

export const NEW_GIFT: Gift = {
  currency: 'UGX',
  amount: '',
  chip: 'Offering',
  reason: 'Offering',
  method: 'mobile',
  first: '',
  last: '',
  email: '',
  phone: '',
};

// Mobile money takes shillings only.
export const withMethod = (gift: Gift, method: Method): Gift => ({
  ...gift,
  method,
  currency: method === 'mobile' ? 'UGX' : gift.currency,
});
export const withCurrency = (gift: Gift, currency: Currency): Gift => ({
  ...gift,
  currency,
  method: currency === 'UGX' ? gift.method : 'card',
});
export const withReason = (gift: Gift, chip: string): Gift => ({
  ...gift,
  chip,
  reason: chip === OTHERS ? '' : chip,
});

/** What the form knows of a giver. */
type Giver = Pick<Gift, 'first' | 'last' | 'email' | 'phone'>;

export function giverOf(account: AccountRecord | null): Giver {
  const { name, phone } = account?.profile ?? {};
  const [first = '', ...rest] = (name ?? '').trim().split(/\s+/);
  return { first, last: rest.join(' '), email: account?.user.email ?? '', phone: phone ?? '' };
}

/** Fills what is empty, or still stands there from the member before; what somebody typed stays. */
export function withGiver(gift: Gift, next: Giver, before: Giver): Gift {
  const pick = (key: keyof Giver) => (gift[key] === before[key] ? next[key] : gift[key] || next[key]);
  return { ...gift, first: pick('first'), last: pick('last'), email: pick('email'), phone: pick('phone') };
}

/** The first thing that keeps a gift from being sent. */
export function problemOf({ amount, first, email }: Gift): string | null {
  if (!Number(amount)) return 'Enter an amount.';
  if (!first.trim()) return 'Enter your first name.';
  if (!/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email.trim()))
    return 'Enter a valid email address. Your receipt goes there.';
  return null;
}

/** A number that can be read out: "0770 000 000". */
export const spaced = (number: string): string => number.replace(/(\d{4})(\d{3})(\d{3})/, '$1 $2 $3');
