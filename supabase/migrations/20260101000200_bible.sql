-- Each member's verse marks and reading streak: one document, merged on the phone

create table public.bible_marks (
  user_id    uuid primary key references public.profiles (id) on delete cascade,
  data       jsonb not null check (octet_length(data::text) <= 5000000),
  updated_at timestamptz not null default now()
);

create table public.bible_streaks (
  user_id    uuid primary key references public.profiles (id) on delete cascade,
  data       jsonb not null check (octet_length(data::text) <= 1000000),
  updated_at timestamptz not null default now()
);

alter table public.bible_marks enable row level security;
alter table public.bible_streaks enable row level security;
grant select, insert, update on public.bible_marks, public.bible_streaks to authenticated;
create policy own on public.bible_marks for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy own on public.bible_streaks for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- Licensed versions, where the church holds the texts itself. Read by the server function alone.

create table public.bible_versions (
  code      text primary key,
  copyright text
);

create table public.bible_chapters (
  code       text not null references public.bible_versions (code) on delete cascade,
  book       smallint not null check (book between 0 and 65),
  chapter    smallint not null check (chapter >= 1),
  verses     jsonb not null check (jsonb_typeof(verses) = 'array'),
  fetched_at timestamptz,
  primary key (code, book, chapter)
);
comment on column public.bible_chapters.fetched_at is
  'Set where a provider''s text is kept for a while; the church''s own has none.';
comment on column public.bible_chapters.book is 'Counted from 0 (Genesis).';

alter table public.bible_versions enable row level security;
alter table public.bible_chapters enable row level security;
