import { type Calendar, dayOf } from '../calendar.ts';
import { follows } from '../feed.ts';
import { emailOf, everybody, idOf, PEOPLE, SIGN_INS, type Who } from '../people.ts';
import type { Files } from './files.ts';
import { add, type Plan, run } from './rows.ts';

const DAY = 86_400_000;

/** `password` is kept for those who can sign in, in the form of the accounts' table. */
export function storeMembers(plan: Plan, { now, at }: Calendar, files: Files, password: string) {
  const ago = (days: number) => new Date(now.getTime() - days * DAY);
  const canSignIn = new Set(SIGN_INS.map(({ email }) => email));

  // Without a password nobody can sign in as the others.
  add(
    plan,
    'auth.users',
    everybody.map((who) => ({
      id: idOf(who),
      email: emailOf(who),
      encrypted_password: canSignIn.has(emailOf(who)) ? password : null,
      email_confirmed_at: ago(PEOPLE[who].days),
      raw_app_meta_data: { provider: 'email', providers: ['email'] },
      raw_user_meta_data: { name: PEOPLE[who].name },
      created_at: ago(PEOPLE[who].days),
      updated_at: now,
    })),
  );

  const profiles = everybody.map((who, i) => {
    const person = PEOPLE[who];
    return {
      id: idOf(who),
      username: person.username,
      // No number of the country begins like this, so nobody is ever called by mistake.
      phone: `+256 600 000 ${100 + i}`,
      bio: person.bio,
      life_verse: person.verse,
      role_title: person.title,
      birthday: person.birthday === undefined ? null : dayOf(ago(-person.birthday)).slice(5),
      avatar_path: files.keep('avatars', idOf(who), `avatars/${person.portrait}.jpg`),
      cover_path: person.cover && files.keep('avatars', idOf(who), `pictures/${person.cover}.jpg`),
      is_private: person.quiet ?? false,
      is_admin: Boolean(person.leads),
      leader_only: person.leads === 'leader',
      is_verified: person.verified ?? false,
      created_at: ago(person.days),
    };
  });
  const columns = Object.keys(profiles[0]!).filter((name) => name !== 'id');
  run(
    plan,
    `update public.profiles p set (${columns}) = (select ${columns.map((name) => `x.${name}`)})
     from jsonb_populate_recordset(null::public.profiles, $1::text::jsonb) x where x.id = p.id`,
    [JSON.stringify(profiles)],
  );
  // Everybody was welcomed when they came, not all of them today.
  run(
    plan,
    `update public.updates u set created_at = p.created_at from public.profiles p
     where u.kind = 'new_member' and u.ref = p.id::text`,
  );

  add(
    plan,
    'private.member_seen',
    everybody.map((who, i) => ({ user_id: idOf(who), last_seen_at: at(`-${3 + ((i * 37) % 400)}m`) })),
  );
  add(
    plan,
    'public.follows',
    (Object.entries(follows) as [Who, Who[]][]).flatMap(([who, others]) =>
      others.map((other, i) => ({
        follower: idOf(who),
        following: idOf(other),
        created_at: ago(Math.min(PEOPLE[who].days, PEOPLE[other].days) / (i + 2)),
      })),
    ),
  );
}
