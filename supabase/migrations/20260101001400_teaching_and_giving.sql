-- Audio, podcasts, books and sermon notes that leaders add

create table public.teachings (
  id          uuid primary key default gen_random_uuid(),
  kind        text not null check (kind in ('audio', 'podcast', 'book', 'notes')),
  title       text not null check (char_length(title) <= 120),
  speaker     text check (char_length(speaker) <= 80),
  description text check (char_length(description) <= 600),
  file_path   text not null check (char_length(file_path) <= 300),
  cover_path  text check (char_length(cover_path) <= 300),
  seconds     integer constraint seconds_of_a_recording check (seconds > 0),  -- measured by the phone that uploads it
  created_at  timestamptz not null default now()
);
create index teachings_kind on public.teachings (kind, created_at desc);

create trigger remove before delete on public.teachings
  for each row execute function private.guard_delete();

alter table public.teachings enable row level security;
grant select on public.teachings to anon, authenticated;
grant delete, insert (id, kind, title, speaker, description, file_path, cover_path, seconds)
  on public.teachings to authenticated;
create policy read on public.teachings for select to anon, authenticated using (true);
create policy add on public.teachings for insert to authenticated with check ((select public.is_admin()));
create policy remove on public.teachings for delete to authenticated using (true);


-- Gifts. The server function "give" alone writes them, and calls one paid only when the provider says so.
-- A notice of the provider can get lost: gifts that stay pending are asked for again, the longest waiting first.
-- One whose money the provider has sent back to its giver counts no more, whatever a late answer says.

create table public.gifts (
  id          uuid primary key default gen_random_uuid(),
  tx_ref      text not null unique check (char_length(tx_ref) <= 100),
  user_id     uuid references public.profiles (id) on delete set null,
  amount      numeric(14, 2) not null check (amount > 0),
  currency    text not null default 'UGX' check (char_length(currency) <= 3),
  reason      text check (char_length(reason) <= 200),
  method      text check (char_length(method) <= 60),
  status      text not null default 'pending' check (status in ('pending', 'paid', 'failed')),
  name        text check (char_length(name) <= 200),
  email       text check (char_length(email) <= 254),
  phone       text check (char_length(phone) <= 200),
  tracking_id text unique check (char_length(tracking_id) <= 200),
  request     uuid,
  link        text check (char_length(link) <= 2000),
  created_at  timestamptz not null default now(),
  asked_at    timestamptz not null default now(),
  paid_at     timestamptz,
  reversed_at timestamptz
);
comment on column public.gifts.user_id is 'Null for a guest''s gift.';
comment on column public.gifts.tracking_id is 'The payment provider''s own id of the order.';
comment on column public.gifts.request is
  'The phone''s name for its request: sent again after a lost answer, it leads to the same gift. Null once that failed.';
comment on column public.gifts.link is 'The payment page, for nobody but whoever made the request.';
comment on column public.gifts.asked_at is 'When the provider was last asked for a gift that nobody else asked for.';
comment on column public.gifts.reversed_at is 'Set when the provider gave the money back.';
create index gifts_user on public.gifts (user_id, created_at desc);
create unique index gifts_request on public.gifts (request, user_id) nulls not distinct where request is not null;
create index gifts_pending on public.gifts (asked_at) where status = 'pending';

alter table public.gifts enable row level security;
grant select (id, tx_ref, user_id, amount, currency, reason, status, name, created_at, paid_at)
  on public.gifts to authenticated;
create policy own on public.gifts for select to authenticated using (user_id = (select auth.uid()));
