import { type Answer, type Claims, Refused } from '../host.ts';
import { type Catalogue, catalogueOf } from './catalogue.ts';
import { failureAnswer } from './failures.ts';
import { answerProcedure } from './procedures.ts';
import type { Call } from './rows.ts';
import { Unknown } from './sql.ts';
import { answerTable } from './tables.ts';

export const rest: Answer = async (request, url, host) => {
  let claims: Claims | undefined;
  try {
    claims = await host.claims(request.headers.get('authorization'));
    const call = await readCall(request, url);
    const work = (catalogue: Catalogue) =>
      call.name.startsWith('rpc/')
        ? answerProcedure(host, claims as Claims, catalogue, call)
        : answerTable(host, claims as Claims, catalogue, call);
    try {
      return await work(await catalogueOf(host));
    } catch (error) {
      if (!(error instanceof Unknown)) throw error;
      return await work(await catalogueOf(host, true));
    }
  } catch (error) {
    return failureAnswer(error, claims?.role === 'anon');
  }
};

/** What a caller may accept, the most particular first. */
const forms: [type: RegExp, form: 'object' | 'csv' | 'list'][] = [
  [/application\/vnd\.pgrst\.object/, 'object'],
  [/text\/csv/, 'csv'],
  [/\*\/\*|application\/(json|\*|vnd\.pgrst\.array)/, 'list'],
];

async function readCall(request: Request, url: URL): Promise<Call> {
  const { headers, method } = request;
  const schema = headers.get('accept-profile') ?? headers.get('content-profile') ?? 'public';
  if (schema !== 'public') {
    throw new Refused(406, 'The schema must be one of the following: public', 'PGRST106');
  }
  const search = new URLSearchParams(url.search);
  const [, from, to] = /^(\d+)-(\d*)$/.exec(headers.get('range') ?? '') ?? [];
  if (from !== undefined && !search.has('offset') && !search.has('limit')) {
    search.set('offset', from);
    if (to) search.set('limit', String(Math.max(0, Number(to) - Number(from) + 1)));
  }
  const accept = headers.get('accept') ?? '*/*';
  const form = forms.find(([type]) => type.test(accept))?.[1];
  if (!form) throw new Refused(406, `None of these media types are available: ${accept}`, 'PGRST107');
  return {
    method,
    name: decodeURIComponent(url.pathname.replace(/^\/rest\/v1\/?/, '')),
    search,
    body: method === 'GET' || method === 'HEAD' ? '' : await request.text(),
    prefer: new Map(
      (headers.get('prefer') ?? '').split(',').map((wish) => wish.trim().split('=', 2) as [string, string]),
    ),
    single: form === 'object',
    csv: form === 'csv',
    withoutNulls: accept.includes('nulls=stripped'),
  };
}
