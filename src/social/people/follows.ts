import { accountNow } from '#/core/account';
import { backend, done, doneOnce } from '#/core/backend';
import { telling } from '#/notices/push';

export async function setFollow(uid: string, on: boolean): Promise<void> {
  const follows = backend().from('follows');
  if (!on) return done(await follows.delete().eq('following', uid));
  await telling({ follow: uid }, async () => doneOnce(await follows.insert({ following: uid })));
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
