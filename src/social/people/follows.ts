import { accountNow } from '#/core/account';
import { backend } from '#/core/backend';
import { isDuplicate } from '#/core/errors';
import { pushFor } from '#/notices/push';

export async function setFollow(uid: string, on: boolean): Promise<void> {
  const follows = backend().from('follows');
  const { error } = await (on ? follows.insert({ following: uid }) : follows.delete().eq('following', uid));
  // Followed before, perhaps on another phone: just what was wanted, and no news.
  if (error && !isDuplicate(error)) throw error;
  if (on && !error) pushFor({ follow: uid });
}

export interface FollowInfo {
  followers: number;
  following: number;
  iFollow: boolean;
}

export async function followInfo(uid: string): Promise<FollowInfo> {
  const me = accountNow()?.user.id;
  const count = () => backend().from('follows').select('*', { count: 'exact', head: true });
  const answers = await Promise.all([
    count().eq('following', uid),
    count().eq('follower', uid),
    me ? count().eq('following', uid).eq('follower', me) : null,
  ]);
  const [followers = 0, following = 0, own = 0] = answers.map((answer) => {
    if (answer?.error) throw answer.error;
    return answer?.count ?? 0;
  });
  return { followers, following, iFollow: own > 0 };
}
