import { type Facts, noticeOf } from './notices.ts';
import { type Answer, accountOf, senderOf } from './pushService.ts';
import { afterwards, type Context } from './serve.ts';

/** Some of the phones that are still to hear of a notice. Nobody else sends to them for half a minute. */
interface Part {
  id: number;
  notice: string;
  about: string;
  facts: Facts;
  phones: string[];
  /** How often these phones were tried before. */
  tries: number;
  /** They may have heard already: whoever sent to them last didn't say how it went. */
  heard: boolean;
  life: number | null;
  /** How many other parts wait to be taken. */
  more: number;
}

/** All that is left is in other hands, at least for so many seconds. */
interface Wait {
  notice: string;
  wait: number;
}

type Next = Part | Wait;

/** What became of a part, as the database wants to hear it. */
interface Report {
  done: number;
  gone: string[];
  unheard: string[];
  unsure: string[];
  pause: number;
}

/** A function's share of a notice. A hosted one is ended after 2 s of the processor; this takes a fraction of that. */
const PARTS = 10;
const LONGEST = 60_000;
/** So many functions work side by side on a notice to all. */
const AT_ONCE = 8;
/** The push service has so long to answer: less than the half minute for which a part is ours. */
const PATIENCE = 20_000;

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function nextPart(context: Context, asked: object): Promise<Next | null> {
  const { data, error } = await context.db.rpc('next_part', asked);
  if (error) throw error;
  return data;
}

/**
 * Sends to the phones of one part. A project without the push service's account keeps what it would have sent in the
 * table `push_deliveries` for a day.
 */
async function send(part: Part, context: Context): Promise<Report> {
  const { id, notice: tag, about, facts, phones, heard: again, life, tries } = part;
  const notice = noticeOf(about, facts);
  const account = accountOf(context);
  const of: Record<Answer['outcome'], string[]> = {
    sent: [],
    gone: [],
    refused: [],
    unheard: [],
    unsure: [],
  };
  let pause = 2 ** Math.min(tries, 6);
  const reasons = new Set<string>();
  if (!account) {
    const kept = await context.db
      .from('push_deliveries')
      .insert(phones.map((token) => ({ token, ...notice })));
    if (kept.error) throw kept.error;
    // They hold names and private words, which must not outlive what members delete.
    const yesterday = new Date(Date.now() - 86_400_000).toISOString();
    const old = await context.db.from('push_deliveries').delete().lt('created_at', yesterday);
    if (old.error) throw old.error;
  } else {
    const signal = AbortSignal.timeout(PATIENCE);
    const sendTo = await senderOf(notice, { tag, again, life }, account, context, signal).catch((error) => {
      const answer: Answer = { outcome: 'unheard', reason: String(error) };
      return async () => answer;
    });
    await Promise.all(
      phones.map(async (phone) => {
        const answer = await sendTo(phone);
        of[answer.outcome].push(phone);
        pause = Math.max(pause, answer.pause ?? 0);
        if (answer.reason) reasons.add(answer.reason);
      }),
    );
  }
  const { gone, refused, unheard, unsure } = of;
  if (reasons.size) {
    const failed = refused.length + unheard.length + unsure.length;
    console.error(`A notice didn't reach ${failed} phones at once: ${[...reasons].slice(0, 3).join('; ')}`);
  }
  return again
    ? { done: id, gone, unheard: [], unsure: [...unheard, ...unsure], pause }
    : { done: id, gone, unheard, unsure, pause };
}

/** Lets another function work on a notice, which gets its time and its share of the processor for itself. */
async function callOn(notice: string, context: Context): Promise<boolean> {
  const { error } = await context.db.functions.invoke('push', { body: { go_on: notice } });
  if (error) console.error(error);
  return !error;
}

/**
 * Sends part after part of a notice until none is left, or until another function has taken over. Time to spare goes to
 * what was left lying of others, as after the push service was down.
 */
async function work(first: Next, context: Context): Promise<void> {
  const end = Date.now() + LONGEST;
  let next: Next | null = first;
  for (let parts = 1; next; parts++) {
    const { notice }: Next = next;
    if ('wait' in next) {
      // Those who have the rest may end at any moment, and then somebody must be there.
      const ms = Math.min(Math.max(next.wait, 0.2), 2) * 1000;
      if (Date.now() + ms > end) return;
      await sleep(ms);
      next = await nextPart(context, { notice });
      continue;
    }
    const tired = next.more > 0 && (parts >= PARTS || Date.now() > end);
    // The other one begins before this one ends: so the notice never looks as if nobody worked on it.
    const [enough, report]: [boolean, Report] = await Promise.all([
      tired && callOn(notice, context),
      send(next, context),
    ]);
    const spare = parts < PARTS && Date.now() < end;
    next = await nextPart(context, { notice, ...report, enough, spare });
  }
}

/** Behind the answer, goes on with a notice for a function that has done its share. */
export async function goOn(notice: string, context: Context): Promise<void> {
  const next = await nextPart(context, { notice });
  if (next) afterwards(work(next, context));
}

/**
 * Tells phones behind the answer, so that nobody waits for them. `parts` is what the database has answered to somebody
 * who has news. It keeps the rest, and knows at any moment who is still to hear.
 */
export function deliver(parts: Next[], context: Context): void {
  for (const part of parts) {
    afterwards(work(part, context));
    const others = 'more' in part ? Math.min(Math.ceil(part.more / PARTS), AT_ONCE - 1) : 0;
    for (let other = 0; other < others; other++) afterwards(callOn(part.notice, context));
  }
}
