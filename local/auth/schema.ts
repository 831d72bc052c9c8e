/** What the host keeps beside the accounts themselves. */
export const authSchema = `
  create table if not exists auth.sessions (
    id           uuid primary key default gen_random_uuid(),
    user_id      uuid not null references auth.users on delete cascade,
    -- Each refresh counts up; the refresh token carries the number it was made with.
    turn         int not null default 0,
    created_at   timestamptz not null default now(),
    refreshed_at timestamptz not null default now()
  );
  create index if not exists sessions_user_id on auth.sessions (user_id);
  create table if not exists auth.sign_in_codes (
    code             uuid primary key default gen_random_uuid(),
    user_id          uuid not null references auth.users on delete cascade,
    challenge        text not null,
    challenge_method text not null,
    created_at       timestamptz not null default now()
  );`;
