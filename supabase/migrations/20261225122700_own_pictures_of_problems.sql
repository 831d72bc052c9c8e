-- A leader's phone asks for this picture with the leader's sign-in. Another name would send it anywhere in the
-- backend, to the sign-out too.
alter policy add on public.problem_reports
  with check (user_id = (select auth.uid()) and coalesce(private.is_own_file(shot_path), true));
