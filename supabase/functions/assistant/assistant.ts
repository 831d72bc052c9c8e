import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import { body, type Handler } from '../_shared/serve.ts';
import { Find, find } from './find.ts';

// Open to signed-out phones, and every recording costs the church money.
const guard = limit(120, 600);

export const assistant: Handler = async (request, context) => {
  const asked = await body(request, v.looseObject({ mode: v.optional(v.string()) }), 2_100_000);
  if (asked.mode !== 'find') throw new Refused('The assistant isn’t available yet.', 503);
  const recording = v.safeParse(Find, asked);
  if (!recording.success) throw new Refused('The recording could not be read. Try again.');
  guard(context.address);
  return find(recording.output, context);
};
