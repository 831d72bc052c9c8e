import type { Claims, Host } from '../host.ts';

export interface Listing {
  prefix?: string;
  limit?: number;
  offset?: number;
  search?: string;
  sortBy?: { column?: string; order?: string };
}

const columns = ['name', 'created_at', 'updated_at', 'last_accessed_at'];
const whole = (value: unknown, fallback: number, most: number) =>
  Number.isInteger(value) ? Math.min(Math.max(value as number, 0), most) : fallback;

/** One folder of a bucket as its caller sees it: the files, and the folders in it as entries without an id. */
export async function list(host: Host, claims: Claims, bucket: string, asked: Listing) {
  const folder = String(asked.prefix ?? '').replace(/^\/+|\/+$/g, '');
  const column = columns.find((one) => one === asked.sortBy?.column) ?? 'name';
  const order = asked.sortBy?.order === 'desc' ? 'desc' : 'asc';
  const { rows } = await host.db.as(claims, (tx) =>
    tx.query(
      `with below as (
         select substr(name, length($2) + 1) as rest, * from storage.objects
         where bucket_id = $1 and starts_with(name, $2)
       ), entries as (
         select rest as name, id, created_at, updated_at, last_accessed_at, metadata from below
         where strpos(rest, '/') = 0
         union all
         select distinct split_part(rest, '/', 1), null::uuid, null::timestamptz, null::timestamptz,
           null::timestamptz, null::jsonb
         from below where strpos(rest, '/') > 0
       )
       select * from entries where starts_with(lower(name), lower($3))
       order by ${column} ${order}, name limit $4 offset $5`,
      [
        bucket,
        folder && `${folder}/`,
        String(asked.search ?? ''),
        whole(asked.limit, 100, 1000),
        whole(asked.offset, 0, Number.MAX_SAFE_INTEGER),
      ],
    ),
  );
  return rows;
}
