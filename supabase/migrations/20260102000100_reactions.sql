-- A reaction is one emoji: as free text, letters of any script would pass words by a block or a stop.
create function private.is_emoji(given text) returns boolean
language sql immutable set search_path = '' as $$
  with part (start, next, tone) as (values (
    '[©®‼⁉™ℹ\u2190-\u21FF\u2300-\u23FF\u24C2\u25A0-\u2775\u2794-\u27BF\u2900-\u2BFF〰〽㊗㊙\U0001F004\U0001F0CF'
      || '\U0001F170-\U0001F19A\U0001F201-\U0001F251\U0001F300-\U0001FAFF]',
    '[\u2190-\u21FF\u2600-\u2775\u2794-\u27BF\u2B00-\u2BFF\U0001F300-\U0001FAFF]',
    '[\uFE0F\U0001F3FB-\U0001F3FF]{0,2}'))
  select given ~ concat(
    '^(?:', start, tone, '(?:\u200D', next, tone, '){0,4}',
    '|[0-9#*]\uFE0F?\u20E3',  -- keys
    '|[\U0001F1E6-\U0001F1FF]{2}|\U0001F3F4[\U000E0061-\U000E007F]{3,6}',  -- flags
    ')$')
  from part
$$;
grant execute on function private.is_emoji to authenticated, service_role;

alter table public.message_reactions
  drop constraint message_reactions_emoji_check, add constraint emoji check (private.is_emoji(emoji));
alter table public.dm_reactions
  drop constraint dm_reactions_emoji_check, add constraint emoji check (private.is_emoji(emoji));
