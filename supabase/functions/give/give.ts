import * as v from 'valibot';
import { json, Refused } from '../_shared/answers.ts';
import { clip } from '../_shared/clip.ts';
import { limit } from '../_shared/limit.ts';
import { inParallel } from '../_shared/parallel.ts';
import { afterwards, body, type Context, type Handler } from '../_shared/serve.ts';
import { told } from '../_shared/told.ts';
import { type Payment, type Provider, providerOf } from './provider.ts';

export const CURRENCIES = ['UGX', 'USD', 'KES', 'GBP', 'EUR'] as const;
const text = (most: number) =>
  v.pipe(
    v.string(),
    v.transform((value) => clip(value.trim(), most)),
  );

const Asked = v.variant('action', [
  v.object({ action: v.literal('status') }),
  v.object({
    action: v.literal('start'),
    // Without it, as from a page that was opened before an update, each request is a gift of its own.
    request: v.optional(v.pipe(v.string(), v.uuid())),
    method: v.picklist(['mobile', 'card']),
    amount: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(999_999_999_999)),
    currency: v.picklist(CURRENCIES),
    first: text(80),
    last: text(80),
    email: v.pipe(v.string(), v.trim(), v.maxLength(254), v.regex(/^[^@\s]+@[^@\s]+\.[^@\s]+$/)),
    phone: text(40),
    reason: text(200),
  }),
  v.object({ action: v.literal('verify'), tx_ref: v.pipe(v.string(), v.maxLength(100)) }),
]);
type Start = Extract<v.InferOutput<typeof Asked>, { action: 'start' }>;

interface Gift {
  id: string;
  tx_ref: string;
  amount: number;
  currency: string;
  status: 'pending' | 'paid' | 'failed';
  tracking_id: string | null;
}
const COLUMNS = 'id, tx_ref, amount, currency, status, tracking_id';

// On a Sunday a whole church gives behind one address, and each phone asks for a while whether its money has come.
const starts = limit(300, 600);
const questions = limit(6000, 600);

function open(context: Context): Provider {
  const provider = providerOf(context);
  if (!provider) throw new Refused('Online giving is not open yet.', 503);
  return provider;
}

async function findGift({ db }: Context, reference: string): Promise<Gift | null> {
  const { data, error } = await db.from('gifts').select(COLUMNS).eq('tx_ref', reference).maybeSingle<Gift>();
  if (error) throw error;
  return data;
}

/** What the phone needs to show the payment page, and to ask what became of it. */
interface Started {
  link: string;
  tx_ref: string;
}

/** How the database says that a row of this kind is there. */
const TAKEN = '23505';
/** By then the function that opened a payment page has ended, and a page that nobody has isn't waited for. */
const OPENING = 35_000;

/** What this request of the same giver has opened, though the phone never heard of it; null when nothing came of it. */
async function openedBefore(
  context: Context,
  request: string,
  giver: string | null,
): Promise<Started | null> {
  for (;;) {
    const { data: gift, error } = await context.db
      .from('gifts')
      .select('id, tx_ref, link, status, created_at')
      .eq('request', request)
      .filter('user_id', giver ? 'eq' : 'is', giver)
      .maybeSingle<Started & Gift & { created_at: string }>();
    if (error) throw error;
    if (!gift) return null;
    const { id, link, tx_ref, status, created_at } = gift;
    if (status === 'failed' || (!link && Date.now() - Date.parse(created_at) > OPENING)) {
      await write(context, gift, 'failed');
      const freed = await context.db.from('gifts').update({ request: null }).eq('id', id);
      if (freed.error) throw freed.error;
      return null;
    }
    if (link) return { link, tx_ref };
    // The first try still waits for the provider.
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
}

async function start(asked: Start, context: Context): Promise<Started> {
  const provider = open(context);
  const { request, method, amount, currency, first, last, email, phone, reason } = asked;
  if (method === 'mobile' && currency !== 'UGX')
    throw new Refused('Mobile money takes Uganda shillings only.');
  const member = await context.caller();
  starts(member?.id ?? context.address);
  const reference = `ho-${crypto.randomUUID()}`;
  const giver = member?.id ?? null;
  const gift = {
    tx_ref: reference,
    request,
    user_id: giver,
    name: `${first} ${last}`.trim(),
    amount,
    currency,
    reason,
    method,
    email,
    phone,
  };
  // The gift is stored before the order is placed: no money may arrive for a gift that nobody knows.
  for (;;) {
    const { error } = await context.db.from('gifts').insert(gift);
    if (!error) break;
    if (!request || error.code !== TAKEN) throw error;
    const before = await openedBefore(context, request, giver);
    if (before) return before;
  }
  const callback = `${context.setting('SUPABASE_URL')}/functions/v1/give?done=${reference}`;
  const order = { reference, amount, currency, reason, first, last, email, phone, callback };
  const { id, link } = await provider.submit(order).catch(async (why) => {
    console.error(why);
    // Nobody has its payment page. Should its money come all the same, the gift is paid.
    await context.db.from('gifts').update({ status: 'failed' }).eq('tx_ref', reference);
    throw new Refused('The payment page could not be opened. Try again in a moment.', 502);
  });
  const stored = await context.db.from('gifts').update({ tracking_id: id, link }).eq('tx_ref', reference);
  if (stored.error) throw stored.error;
  return { link, tx_ref: reference };
}

/** Each change holds whatever came before or comes late: paid stays paid until the provider gives the money back. */
async function write({ db }: Context, gift: Gift, state: Payment['state']): Promise<void> {
  const now = new Date().toISOString();
  const row = db.from('gifts');
  const { error } =
    state === 'paid'
      ? await row
          .update({ status: 'paid', paid_at: now })
          .eq('id', gift.id)
          .neq('status', 'paid')
          .is('reversed_at', null)
      : state === 'reversed'
        ? await row
            .update({ status: 'failed', paid_at: null, reversed_at: now })
            .eq('id', gift.id)
            .is('reversed_at', null)
        : await row.update({ status: 'failed' }).eq('id', gift.id).eq('status', 'pending');
  if (error) throw error;
}

/** Asks the provider what became of an order; its word alone makes a gift paid. */
async function settle(context: Context, gift: Gift | null, order: string): Promise<Gift['status'] | null> {
  const payment = await open(context).payment(order);
  const found = gift ?? (await findGift(context, payment.reference));
  if (!found) return null;
  const same =
    payment.reference === found.tx_ref &&
    payment.currency.toUpperCase() === found.currency &&
    Math.round(payment.amount * 100) === Math.round(found.amount * 100);
  if (!same) {
    console.error(`The payment for gift ${found.id} has another reference or amount than the gift.`);
    return found.status;
  }
  if (!found.tracking_id) {
    // The answer to the order was lost, and its notice tells the name it has there.
    const { error } = await context.db.from('gifts').update({ tracking_id: order }).eq('id', found.id);
    if (error) throw error;
  }
  if (payment.state !== 'open') await write(context, found, payment.state);
  return (await findGift(context, found.tx_ref))?.status ?? null;
}

async function verify(reference: string, context: Context) {
  const gift = await findGift(context, reference);
  if (!gift) throw new Refused('This gift is not known.', 404);
  if (gift.status === 'paid' || !gift.tracking_id) return { status: gift.status };
  return { status: await settle(context, gift, gift.tracking_id) };
}

/** Who asks for their own gift is answered at once; the others are asked for again after this time. */
const REST = 10 * 60_000;
const LAST_DAYS = 7 * 86_400_000;

/**
 * A notice can get lost, and a guest doesn't come back to ask: a few gifts that are still pending are settled behind
 * the answer to somebody else, first those that the provider was asked for longest ago.
 */
async function settleOthers(context: Context): Promise<void> {
  if (!providerOf(context)) return;
  const before = (age: number) => new Date(Date.now() - age).toISOString();
  // Nobody pays any more what was left for days. Should its money come all the same, the gift is paid.
  const left = await context.db
    .from('gifts')
    .update({ status: 'failed' })
    .eq('status', 'pending')
    .lt('created_at', before(LAST_DAYS));
  if (left.error) throw left.error;
  const { data, error } = await context.db
    .from('gifts')
    .select(COLUMNS)
    .eq('status', 'pending')
    .not('tracking_id', 'is', null)
    .lt('asked_at', before(REST))
    .order('asked_at')
    .limit(3)
    .overrideTypes<(Gift & { tracking_id: string })[], { merge: false }>();
  if (error) throw error;
  if (data.length === 0) return;
  const ids = data.map((gift) => gift.id);
  // The time is stored before the provider is asked, so that one unclear gift doesn't hold up the others.
  const asked = await context.db
    .from('gifts')
    .update({ asked_at: before(0) })
    .in('id', ids);
  if (asked.error) throw asked.error;
  await inParallel(data, 3, async (gift) => {
    await settle(context, gift, gift.tracking_id).catch((why) => console.error(why));
  });
}

/** Notices say only which order has news. They may come twice, late, or from a stranger. */
async function notice(request: Request, context: Context): Promise<Response> {
  const said = new URL(request.url).searchParams;
  const sent = request.method === 'POST' ? await body(request, v.record(v.string(), v.unknown())) : {};
  const of = (name: string) => said.get(name) ?? String(sent[name] ?? '');
  const id = of('OrderTrackingId');
  if (!/^[\w-]{1,200}$/.test(id)) throw new Refused('No order is named.');
  // A failure here is passed on, so that the provider sends its notice again.
  await settle(context, null, id);
  return json({
    orderNotificationType: of('OrderNotificationType') || 'IPNCHANGE',
    orderTrackingId: id,
    orderMerchantReference: of('OrderMerchantReference'),
    status: 200,
  });
}

async function respond(request: Request, context: Context): Promise<Response> {
  const said = new URL(request.url).searchParams;
  questions(context.address);
  if (said.has('ipn')) return notice(request, context);
  if (request.method === 'GET') return told(context, 'given');
  const asked = await body(request, Asked);
  if (asked.action === 'status') return json({ ready: providerOf(context) !== null });
  if (asked.action === 'verify') return json(await verify(asked.tx_ref, context));
  return json(await start(asked, context));
}

/** Gifts to the church: opens a payment, and learns from the provider whether its money arrived. */
export const give: Handler = async (request, context) => {
  const response = await respond(request, context);
  afterwards(settleOthers(context));
  return response;
};
