import * as v from 'valibot';
import type { Gift } from '#/church/give/options';
import { accountNow } from '#/core/account';
import { backend, rows } from '#/core/backend';
import { callFunction } from '#/core/functions';
import { once } from '#/core/once';
import { Spoken } from '#/platform/errors';

const Started = v.object({ link: v.pipe(v.string(), v.url()), tx_ref: v.pipe(v.string(), v.minLength(1)) });
export type Started = v.InferOutput<typeof Started>;

/** Whether gifts can be paid in the app. */
export async function givingIsOpen(): Promise<boolean> {
  const { data, error } = await callFunction<{ ready?: unknown }>('give', { action: 'status' }, 15_000);
  if (error) throw new Spoken(error);
  return data?.ready === true;
}

export async function startGift({ chip: _, amount, email, ...gift }: Gift): Promise<Started> {
  const asked = { ...gift, amount: Number(amount), email: email.trim() };
  const ask = async (request: string) => {
    const { data, error } = await callFunction('give', { action: 'start', request, ...asked }, 30_000);
    if (error) throw new Spoken(error);
    return v.parse(Started, data);
  };
  // The backend itself finds the payment page of a request that comes again.
  return once(['gift', asked], ask, ask);
}

/** What became of a payment; null when nobody could say. */
export async function giftStatus(tx_ref: string): Promise<string | null> {
  const { data } = await callFunction<{ status?: unknown }>('give', { action: 'verify', tx_ref }, 20_000);
  return typeof data?.status === 'string' && data.status ? data.status : null;
}

/** The member's own newest gifts. */
export const readGifts = async () =>
  rows(
    await backend()
      .from('gifts')
      .select('id, tx_ref, amount, currency, reason, status, created_at, paid_at, name')
      .eq('user_id', accountNow()?.user.id ?? '')
      .order('created_at', { ascending: false })
      .limit(100),
  );
