-- News of a member's meetings name them: they go with the account, too.
create or replace function private.welcome_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'DELETE' then
    delete from public.updates u where u.author = old.id and u.kind <> 'announcement';
    return old;
  end if;
  insert into public.updates (kind, title, body, author, ref)
  values ('new_member', new.name || ' joined the family', 'Say hello and make them feel at home.', new.id, new.id)
  on conflict do nothing;
  return new;
end
$$;
