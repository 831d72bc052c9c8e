-- Whoever sends somebody else the link of a sign-in must not get their code: it is handed over once the one who chose
-- the Google account has said that the sign-in is their own, by a word that only their browser knows.
alter table public.google_codes add column word text;
