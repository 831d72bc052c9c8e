-- A question that the assistant could not answer is given back to the member's day.
create function public.return_question(member uuid) returns void
language sql security definer set search_path = '' as $$
  update public.assistant_use set asked = asked - 1
  where user_id = member and day = public.church_day() and asked > 0
$$;
