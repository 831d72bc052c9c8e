-- A notice of the provider can get lost: gifts that stay pending are asked for again, the longest waiting first.
alter table public.gifts add column asked_at timestamptz not null default now();
comment on column public.gifts.asked_at is 'When the provider was last asked for a gift that nobody else asked for.';
create index gifts_pending on public.gifts (asked_at) where status = 'pending';
