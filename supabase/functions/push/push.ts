import * as v from 'valibot';
import { json, Refused } from '../_shared/answers.ts';
import { KINDS } from '../_shared/notices.ts';
import { deliver, goOn } from '../_shared/notify.ts';
import { body, type Handler } from '../_shared/serve.ts';

/**
 * Tells phones about a change that the caller has just stored. The database decides whether the caller may
 * announce it, who hears, and that it is announced once (`notice`); the words are in notices.ts.
 */
export const push: Handler = async (request, context) => {
  const asked = await body(request, v.record(v.string(), v.unknown()));
  if (context.fromServer && typeof asked.go_on === 'string') {
    await goOn(asked.go_on, context);
    return json({ ok: true });
  }
  const key = Object.keys(asked).find((name) => Object.hasOwn(KINDS, name) && KINDS[name]!.subject);
  const subject = key ? v.safeParse(KINDS[key]!.subject!, asked[key]) : undefined;
  if (!key || !subject?.success) throw new Refused('There is nothing to announce.');

  // The machine that finishes videos announces them for their authors.
  const caller = context.fromServer ? null : await context.member();
  if (caller?.banned) throw new Refused('This account has been stopped from posting.', 403);
  const { data, error } = await context.db.rpc('notice', {
    about: key,
    caller: caller?.id ?? null,
    subject: subject.output,
  });
  if (error) throw error;
  if (!data) throw new Refused('There is nothing to announce.', 403);
  deliver(data, context);
  // The same answer whether anybody heard or not: it must not tell who has muted or blocked whom.
  return json({ ok: true });
};
