import * as v from 'valibot';
import { clip } from '../_shared/clip.ts';
import type { Context } from '../_shared/serve.ts';

export interface Order {
  reference: string;
  amount: number;
  currency: string;
  reason: string;
  first: string;
  last: string;
  email: string;
  phone: string;
  /** Where the payer's browser goes when done. */
  callback: string;
}

/** What became of an order, by the provider's own word. */
export interface Payment {
  reference: string;
  amount: number;
  currency: string;
  state: 'open' | 'paid' | 'failed' | 'reversed';
}

export interface Provider {
  submit(order: Order): Promise<{ id: string; link: string }>;
  payment(id: string): Promise<Payment>;
}

const Token = v.object({ token: v.pipe(v.string(), v.minLength(1)) });
const Submitted = v.object({
  order_tracking_id: v.pipe(v.string(), v.regex(/^[\w-]{1,200}$/)),
  redirect_url: v.pipe(v.string(), v.url(), v.regex(/^https?:/i)),
});
const Status = v.object({
  status_code: v.pipe(v.union([v.number(), v.string()]), v.transform(Number)),
  merchant_reference: v.string(),
  amount: v.pipe(v.union([v.number(), v.string()]), v.transform(Number)),
  currency: v.string(),
});
const STATES: Record<number, Payment['state']> = { 1: 'paid', 2: 'failed', 3: 'reversed' };

/** The payment provider, or null while the church has no contract with it. */
export function providerOf({ setting, fetch }: Context): Provider | null {
  const [key, secret, notices] = ['PESAPAL_KEY', 'PESAPAL_SECRET', 'PESAPAL_NOTICE_ID'].map(setting);
  if (!key || !secret || !notices) return null;
  const base = (setting('PESAPAL_URL') ?? 'https://pay.pesapal.com/v3').replace(/\/+$/, '');

  /** It reports most failures with a success status and an `error` inside, which then has none of the fields. */
  async function ask<Form extends v.GenericSchema>(path: string, form: Form, token?: string, body?: object) {
    const response = await fetch(`${base}/api/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: {
        accept: 'application/json',
        ...(body && { 'content-type': 'application/json' }),
        ...(token && { authorization: `Bearer ${token}` }),
      },
      body: body && JSON.stringify(body),
    });
    const answer = v.safeParse(form, await response.json().catch(() => null));
    if (!response.ok || !answer.success)
      throw new Error(`The payment provider refused ${path.split('?')[0]} (${response.status}).`);
    return answer.output;
  }
  const token = async () =>
    (await ask('Auth/RequestToken', Token, undefined, { consumer_key: key, consumer_secret: secret })).token;

  return {
    async submit({ reference, amount, currency, reason, first, last, email, phone, callback }) {
      const answer = await ask('Transactions/SubmitOrderRequest', Submitted, await token(), {
        id: reference,
        amount,
        currency,
        description: clip(reason, 100) || 'Gift',
        callback_url: callback,
        notification_id: notices,
        billing_address: { email_address: email, phone_number: phone, first_name: first, last_name: last },
      });
      return { id: answer.order_tracking_id, link: answer.redirect_url };
    },
    async payment(id) {
      const path = `Transactions/GetTransactionStatus?orderTrackingId=${encodeURIComponent(id)}`;
      const { status_code, merchant_reference, amount, currency } = await ask(path, Status, await token());
      return { reference: merchant_reference, amount, currency, state: STATES[status_code] ?? 'open' };
    },
  };
}
