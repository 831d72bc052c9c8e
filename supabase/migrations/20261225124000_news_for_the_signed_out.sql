-- News of new members name everybody who ever joined: a register that isn't for strangers.
alter policy read_signed_out on public.updates using (kind = 'announcement');
