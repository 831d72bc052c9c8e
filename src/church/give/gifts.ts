import type { Database } from '#/core/database';
import { money } from '#/core/format';
import { phoneDate } from '#/core/months';

type Row = Database['public']['Tables']['gifts']['Row'];
export type GiftRow = Pick<
  Row,
  'id' | 'tx_ref' | 'amount' | 'currency' | 'reason' | 'status' | 'created_at' | 'paid_at' | 'name'
>;

export type GiftClass = 'received' | 'failed' | 'waiting';

export const classOf = ({ status, paid_at }: GiftRow): GiftClass => {
  if (paid_at || status === 'paid' || status === 'completed') return 'received';
  return status === 'failed' ? 'failed' : 'waiting';
};

const SOON = 2 * 86_400_000;

/** Gifts that may have been paid without the church's knowing; older ones were given up. */
export const unsure = (gifts: GiftRow[], now: Date): GiftRow[] =>
  gifts
    .filter((gift) => classOf(gift) === 'waiting' && now.getTime() - Date.parse(gift.created_at) < SOON)
    .slice(0, 5);

const dateOf = ({ paid_at, created_at }: GiftRow) => new Date(paid_at ?? created_at);

export const dayOf = (gift: GiftRow): string => phoneDate(dateOf(gift), 'year');

export const titleOf = ({ reason }: GiftRow): string =>
  reason ? reason.charAt(0).toUpperCase() + reason.slice(1) : 'Gift';

export const amountOf = ({ currency, amount }: GiftRow): string => money(currency || 'UGX', amount);

/** What was received in a year, in shillings, and how many gifts there were in all. */
export function summary(gifts: GiftRow[], year: number): { total: string; count: number } {
  const received = gifts.filter((gift) => classOf(gift) === 'received');
  const sum = received
    .filter((gift) => (gift.currency || 'UGX') === 'UGX' && dateOf(gift).getFullYear() === year)
    .reduce((total, { amount }) => total + amount, 0);
  return { total: money('UGX', sum), count: received.length };
}

export const receiptText = (gift: GiftRow, name: string): string =>
  [
    'HALVO ORVANE FELLOWSHIP · RECEIPT',
    '',
    `Received from: ${name}`,
    `For: ${titleOf(gift)}`,
    `Amount: ${amountOf(gift)}`,
    `Date: ${dayOf(gift)}`,
    `Reference: ${gift.tx_ref}`,
    '',
    'Thank you for your generosity. “God loves a cheerful giver.” 2 Corinthians 9:7',
  ].join('\n');
