-- Money that the provider has sent back to its giver. Such a gift counts no more, whatever a late answer says.
alter table public.gifts add column reversed_at timestamptz;
comment on column public.gifts.reversed_at is 'Set when the provider gave the money back.';
