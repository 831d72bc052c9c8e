import { backend, rowOrNull, rows } from '#/core/backend';

/** Who may comment on a member's posts. */
export type CommentRule = 'everyone' | 'followers' | 'none';

export async function commentRule(author: string): Promise<CommentRule> {
  const card = backend().from('member_cards').select('allow_comments').eq('id', author);
  return (rows(await card.limit(1))[0]?.allow_comments || 'everyone') as CommentRule;
}

/** The member whom a mention means; null for nobody, or for several of that name. */
export const findMember = async (tag: string): Promise<string | null> =>
  rowOrNull(await backend().rpc('find_member', { tag }));
