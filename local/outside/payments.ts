import { randomUUID } from 'node:crypto';
import { type Host, Refused } from '../host.ts';
import { escaped } from '../html.ts';

interface Order {
  id: string;
  reference: string;
  amount: number;
  currency: string;
  description: string;
  callback: string;
  /** 0 open, 1 paid, 2 failed, 3 given back. */
  code: number;
}

/** The money that moves on this machine is as real as its members. */
const orders = new WeakMap<Host, Map<string, Order>>();

const ordersOf = (host: Host): Map<string, Order> => {
  const known = orders.get(host) ?? new Map<string, Order>();
  orders.set(host, known);
  return known;
};

/** What `give` needs to find the provider on this machine, unless a real one is set. */
export const paymentSettings = (host: Host): Record<string, string> =>
  host.settings.PESAPAL_KEY
    ? {}
    : {
        PESAPAL_URL: `${host.url}/outside/pay`,
        PESAPAL_KEY: 'this-machine',
        PESAPAL_SECRET: 'this-machine',
        PESAPAL_NOTICE_ID: 'this-machine',
      };

const tell = (host: Host, { id, reference }: Order) =>
  fetch(
    `${host.url}/functions/v1/give?ipn=1&OrderTrackingId=${id}&OrderMerchantReference=${reference}&OrderNotificationType=IPNCHANGE`,
  ).catch(() => {});

const CHOICES = {
  pay: 'Pay',
  late: 'Pay, and tell the church in 10 seconds',
  twice: 'Pay, and tell the church twice',
  fail: 'Let the payment fail',
  close: 'Go back without paying',
};

function page({ description, currency, amount }: Order): Response {
  const buttons = Object.entries(CHOICES)
    .map(([key, words]) => `<button name="choice" value="${key}">${words}</button>`)
    .join('');
  return new Response(
    `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Payment</title><style>
body{margin:0;padding:32px 20px;font:17px/1.5 system-ui;color:#222;background:#f4f6fa}
form{max-width:420px;margin:auto;padding:24px;border-radius:18px;background:#fff;box-shadow:0 4px 24px #0001}
h1{margin:0;font-size:32px}p{color:#666}button{width:100%;margin-top:12px;padding:14px;border:0;border-radius:12px;font:inherit;background:#e6eaf2}
button:first-of-type{background:#1e7b4a;color:#fff;font-weight:700}
</style><form method="post"><p>${escaped(description)}</p><h1>${escaped(currency)} ${amount.toLocaleString('en-US')}</h1>
<p>A payment of this machine: no money moves.</p>${buttons}</form></html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  );
}

async function choose(request: Request, order: Order, host: Host): Promise<Response> {
  const choice = new URLSearchParams(await request.text()).get('choice') ?? '';
  if (!Object.hasOwn(CHOICES, choice)) throw new Refused(400, 'Choose what happens to the payment');
  if (choice !== 'close') {
    order.code = choice === 'fail' ? 2 : 1;
    if (choice === 'late') setTimeout(() => tell(host, order), 10_000).unref();
    else await tell(host, order);
    if (choice === 'twice') await tell(host, order);
  }
  const back = new URL(order.callback);
  back.searchParams.set('OrderTrackingId', order.id);
  back.searchParams.set('OrderMerchantReference', order.reference);
  return new Response(null, { status: 303, headers: { location: back.href } });
}

/** Plays the payment provider: its four calls, and a page on which one says how the payment ends. */
export async function payments(request: Request, path: string, url: URL, host: Host): Promise<Response> {
  const known = ordersOf(host);
  const order = known.get(
    path.startsWith('/page/') ? path.slice(6) : (url.searchParams.get('orderTrackingId') ?? ''),
  );
  if (path.startsWith('/page/')) {
    if (!order) throw new Refused(404, 'No such payment');
    return request.method === 'POST' ? choose(request, order, host) : page(order);
  }
  if (path === '/api/Auth/RequestToken') return Response.json({ token: 'this-machine', status: '200' });
  if (path === '/api/Transactions/SubmitOrderRequest') {
    const asked = (await request.json()) as {
      id: string;
      amount: number;
      currency: string;
      description: string;
      callback_url: string;
    };
    const made: Order = {
      ...asked,
      id: randomUUID(),
      reference: asked.id,
      callback: asked.callback_url,
      code: 0,
    };
    known.set(made.id, made);
    return Response.json({
      order_tracking_id: made.id,
      merchant_reference: made.reference,
      redirect_url: `${host.url}/outside/pay/page/${made.id}`,
      status: '200',
    });
  }
  if (path === '/api/Transactions/GetTransactionStatus') {
    // Like the real provider, reports the failure inside a successful answer.
    if (!order) return Response.json({ error: { code: 'not_found' }, status: '404' });
    const { code, reference, amount, currency } = order;
    return Response.json({
      status_code: code,
      merchant_reference: reference,
      amount,
      currency,
      status: '200',
    });
  }
  throw new Refused(404, 'Not found');
}
