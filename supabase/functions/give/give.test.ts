import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { chance } from '../../../tests/chance.ts';
import { callHandler } from '../_shared/testCall.ts';
import { give } from './give.ts';

const SETTINGS = {
  PESAPAL_URL: 'https://pay.example.org',
  PESAPAL_KEY: 'key',
  PESAPAL_SECRET: 'secret',
  PESAPAL_NOTICE_ID: 'notices',
};
/** For a long run: `GIFTS=1000 npx vitest run supabase/functions/give`. */
const GIFTS = Number(process.env.GIFTS || 150);
const ANNA = '00000000-0000-4000-8000-000000000001';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(`
    insert into auth.users (id, email, email_confirmed_at) values ('${ANNA}', 'anna@example.org', now());
    insert into auth.sessions (id, user_id) values ('${ANNA}', '${ANNA}')`);
}, 60_000);
afterAll(() => host?.close());
// Networks that fail on purpose fill the log.
beforeAll(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));

/** A provider whose network can be cut on the way there or back. */
function provider() {
  const orders = new Map<string, { reference: string; amount: number; currency: string; code: number }>();
  let cut: 'there' | 'back' | null = null;
  const answer = async (path: string, body: string): Promise<unknown> => {
    if (path.endsWith('RequestToken')) return { token: 'a' };
    if (path.endsWith('SubmitOrderRequest')) {
      const { id: reference, amount, currency } = JSON.parse(body);
      const id = `order-${orders.size + 1}`;
      orders.set(id, { reference, amount, currency, code: 0 });
      return { order_tracking_id: id, redirect_url: `https://pay.example.org/${id}` };
    }
    const order = orders.get(path.split('=')[1] ?? '');
    if (!order) return { error: { code: 'not_found' }, status: '404' };
    return { ...order, merchant_reference: order.reference, status_code: order.code };
  };
  const outside: typeof fetch = async (input, init) => {
    const asks = !String(input).endsWith('RequestToken');
    if (asks && cut === 'there') throw new TypeError('fetch failed');
    const said = await answer(String(input), String(init?.body));
    if (asks && cut === 'back') throw new TypeError('fetch failed');
    return Response.json(said);
  };
  return {
    orders,
    outside,
    async during<Result>(way: typeof cut, work: () => Promise<Result>): Promise<Result> {
      cut = way;
      try {
        return await work();
      } finally {
        cut = null;
      }
    },
  };
}

const GIFT = {
  action: 'start',
  method: 'mobile',
  amount: 50_000,
  currency: 'UGX',
  first: 'Anna',
  last: 'Lule',
  email: ' anna@example.org ',
  phone: '',
  reason: 'Tithe',
};

async function ask(outside: typeof fetch, body?: object, token?: string, query = '', address = '1') {
  const response = await callHandler(host, give, {
    body: body && { request: crypto.randomUUID(), ...body },
    query,
    token,
    outside,
    settings: SETTINGS,
    headers: { 'cf-connecting-ip': address },
  });
  return { status: response.status, ...(await response.json()) };
}
const gifts = async (where = 'true') =>
  (
    await host.db.as(null, (tx) =>
      tx.query<{ status: string; amount: number; user_id: string | null; paid_at: string | null }>(
        `select status, amount::float, user_id, paid_at from gifts where ${where} order by created_at`,
      ),
    )
  ).rows;

test('a gift is written for its member, and paid only by the provider’s own word for the same money', async () => {
  const { orders, outside } = provider();
  const started = await ask(outside, GIFT, await tokenOf(host, ANNA));
  expect(started.link).toBe('https://pay.example.org/order-1');
  const verify = () => ask(outside, { action: 'verify', tx_ref: started.tx_ref });
  const back = await callHandler(host, give, { query: `?done=${started.tx_ref}&status=paid`, outside });
  expect(back.status).toBe(200);
  expect((await verify()).status).toBe('pending');

  const order = orders.get('order-1')!;
  Object.assign(order, { code: 1, amount: 500 });
  expect((await verify()).status).toBe('pending');
  order.amount = 50_000;
  expect((await verify()).status).toBe('paid');
  expect(await gifts()).toMatchObject([{ status: 'paid', user_id: ANNA }]);

  // A gift that was given back counts no more, and no late notice of the payment changes that.
  order.code = 3;
  await ask(outside, undefined, undefined, '?ipn=1&OrderTrackingId=order-1');
  order.code = 1;
  await ask(outside, undefined, undefined, '?ipn=1&OrderTrackingId=order-1');
  expect(await gifts()).toMatchObject([{ status: 'failed', paid_at: null }]);
});

test('a gift whose payment page never opened is not waited for', async () => {
  await host.db.run('delete from gifts');
  const { orders, outside, during } = provider();
  for (const way of ['there', 'back'] as const)
    expect((await during(way, () => ask(outside, GIFT))).error).toMatch(/could not be opened/);
  expect((await gifts()).map(({ status }) => status)).toEqual(['failed', 'failed']);
  // Should its order be paid all the same, the money counts.
  orders.get('order-1')!.code = 1;
  await ask(outside, undefined, undefined, '?ipn=1&OrderTrackingId=order-1');
  expect((await gifts()).map(({ status }) => status)).toEqual(['failed', 'paid']);
});

test('a request that comes again leads to the same payment page, and nobody else’s does', async () => {
  await host.db.run('delete from gifts');
  const { orders, outside, during } = provider();
  const anna = await tokenOf(host, ANNA);
  const gift = { ...GIFT, request: crypto.randomUUID() };
  const give = (who?: string) => ask(outside, gift, who);
  const [first, ...same] = await Promise.all([give(anna), give(anna), give(anna)]);
  expect(first.link).toBe('https://pay.example.org/order-1');
  expect([...same, await give(anna)]).toEqual([first, first, first]);
  expect([orders.size, (await gifts()).length]).toEqual([1, 1]);
  expect((await give()).link).toBe('https://pay.example.org/order-2');

  // Without a page there is nothing to come back to, whether the provider failed or the function ended on the way.
  gift.request = crypto.randomUUID();
  await during('back', give);
  expect((await give()).link).toBe('https://pay.example.org/order-4');
  await host.db.run(`update gifts set link = null, created_at = now() - interval '1 minute'
    where tracking_id = 'order-4'`);
  expect((await give()).link).toBe('https://pay.example.org/order-5');
  const made = async () => (await gifts(`user_id is null`)).map(({ status }) => status).sort();
  expect(await made()).toEqual(['failed', 'failed', 'pending', 'pending']);
  // All that is paid counts, also what was given up.
  for (const order of orders.values()) order.code = 1;
  for (const id of orders.keys()) await ask(outside, undefined, undefined, `?ipn=1&OrderTrackingId=${id}`);
  expect(await made()).toEqual(['paid', 'paid', 'paid', 'paid']);
});

test('what can’t be given is refused in a sentence', async () => {
  const { outside } = provider();
  const wrong = [
    { ...GIFT, currency: 'USD' },
    { ...GIFT, amount: 0 },
    { ...GIFT, amount: 10.5 },
    { ...GIFT, email: 'anna@example' },
    { action: 'verify', tx_ref: 'unknown' },
  ];
  for (const body of wrong) expect((await ask(outside, body)).error).toMatch(/^[A-Z].+\.$/);
  const closed = await callHandler(host, give, { body: { action: 'status' }, outside });
  expect(await closed.json()).toEqual({ ready: false });
  expect(await ask(outside, { action: 'status' })).toMatchObject({ ready: true });
});

test('gifts whose notices were lost are settled behind answers to others, the longest waiting first', async () => {
  await host.db.run('delete from gifts');
  const { orders, outside } = provider();
  for (const amount of [1, 2, 3, 4, 5]) await ask(outside, { ...GIFT, amount });
  for (const order of orders.values()) order.code = 1;
  orders.delete('order-2');
  await host.db.run(`
    update gifts set asked_at = now() - amount * interval '1 hour';
    update gifts set created_at = now() - interval '8 days' where amount = 5`);
  let open = () => {};
  const slow = new Promise<void>((resolve) => (open = resolve));
  const late: typeof fetch = (...request) => slow.then(() => outside(...request));
  const paid = async () => (await gifts(`status = 'paid'`)).map((gift) => gift.amount);
  expect(await ask(late, { action: 'status' })).toMatchObject({ ready: true });
  open();
  await vi.waitFor(async () => expect(await paid()).toEqual([3, 4]), 10_000);
  await ask(outside, { action: 'status' });
  await vi.waitFor(async () => expect(await paid()).toEqual([1, 3, 4]), 10_000);

  // One that was left for a week isn't waited for, but taken when its money comes.
  expect(await gifts('amount = 5')).toMatchObject([{ status: 'failed' }]);
  await ask(outside, undefined, undefined, '?ipn=1&OrderTrackingId=order-5');
  expect(await paid()).toEqual([5, 1, 3, 4]);
});

test('a whole church gives at once behind one address', async () => {
  await host.db.run('delete from gifts');
  const headers = { 'cf-connecting-ip': 'church' };
  for (let phone = 0; phone < 300; phone++)
    expect((await callHandler(host, give, { body: { action: 'status' }, headers })).status).toBe(200);
  const { outside } = provider();
  for (let guest = 0; guest < 40; guest++)
    expect((await ask(outside, GIFT, undefined, '', 'church')).error).toBeUndefined();
}, 60_000);

test('gifts in random turns: all that was paid is counted, once', async () => {
  await host.db.run('delete from gifts');
  const { orders, outside, during } = provider();
  const next = chance(7);
  let sum = 0;
  for (let gift = 0; gift < GIFTS; gift++) {
    const amount = 1 + next(100_000);
    const way = ([null, null, null, 'back'] as const)[next(4)]!;
    const address = String(gift);
    const made = await during(way, () => ask(outside, { ...GIFT, amount }, undefined, '', address));
    const [id, order] = [...orders].at(-1)!;
    const told = () => ask(outside, undefined, undefined, `?ipn=1&OrderTrackingId=${id}`, address);
    const asked = async () =>
      made.tx_ref && ask(outside, { action: 'verify', tx_ref: made.tx_ref }, undefined, '', address);
    const turns = [
      () => told(),
      () => asked(),
      () => Promise.all([told(), asked(), told()]),
      () => during('there', told),
      () => during('back', asked as () => Promise<unknown>),
      async () => {
        // A payment that failed may be tried again on the same page; one that is done stays done.
        if (order.code === 1) return;
        order.code = next(3) ? 1 : 2;
        if (order.code === 1) sum += amount;
      },
    ];
    for (let turn = 0; turn < 3; turn++) await turns[next(turns.length)]!();
    // The provider tells until it is heard.
    await told();
  }
  const paid = await gifts(`status = 'paid' and paid_at is not null`);
  expect(paid.reduce((total, { amount }) => total + amount, 0)).toBe(sum);
  expect(paid).toHaveLength([...orders.values()].filter(({ code }) => code === 1).length);
}, 120_000);
