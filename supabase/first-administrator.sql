-- The first administrator of the church. Nobody becomes a leader through the app, so run this once in the
-- project's SQL editor, after that person has signed up: put in their e-mail address.
-- For a leader who isn't an administrator set leader_only to true; for a member's seal set is_verified.

update public.profiles
set is_admin = true, leader_only = false
where id = (select id from auth.users where email = lower('name@example.org'))
returning name, is_admin;
